#pragma once
// Whom a modifier affects: each condition narrows the fighters that the one before it let through. All enter, the dead
// too.
#include <string>
#include <vector>

#include "foundation/flow/comparator.h"
#include "rules/battle/simulation/battle_entity.h"

namespace morvane::rules {

struct AbstractTargetingCondition : Asset {
  virtual void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const = 0;
  virtual void FillPlaceholders(std::string&) const {}
};

struct FormationTargetingCondition final : AbstractTargetingCondition {
  BattleEntityFormationType formationType = BattleEntityFormationType::Unknown;
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
  void Serialize(Archive& ar) override;
};

// 0.3 is less than a third of the maximum.
struct HealthCondition final : AbstractTargetingCondition {
  float percentage = 0;
  NumericComparator comparator = NumericComparator::less;
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};

// Those with the least health, among all who can be hurt.
struct LowestHealthCondition final : AbstractTargetingCondition {
  int32_t count = 0;
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
  void Serialize(Archive& ar) override;
};

// Who bears the status effect.
struct OwnerTargetingCondition final : AbstractTargetingCondition {
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
};

struct SelectRandomCondition final : AbstractTargetingCondition {
  int32_t count = 0;
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};

struct TeamTargetingCondition final : AbstractTargetingCondition {
  enum class ConditionType : int32_t { AlliedHeroes, EnemyHeroes };
  ConditionType conditionType = ConditionType::AlliedHeroes;
  void ApplyTargeting(std::vector<BattleEntity*>& entities, const BattleModifier& modifier) const override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(TeamTargetingCondition::ConditionType);

}  // namespace morvane::rules
