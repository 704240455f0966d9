#pragma once
// When a modifier acts. Triggers are asked whether they hold, and give notice when something has happened; a modifier
// acts at a notice, if all its triggers hold then.
#include <string>

#include "foundation/base/signal.h"
#include "foundation/storage/archive.h"

namespace morvane::rules {

class BattleModifier;

// What a trigger of one modifier remembers in one battle.
struct TriggerState {
  bool isFinished = false;
  bool isWaiting = false;
  int32_t count = 0;
  Connection connection;
};

struct AbstractTrigger : Asset {
  virtual void Start(BattleModifier&, TriggerState&) const {}
  virtual bool CheckCondition(const TriggerState& state) const { return state.isFinished; }
  virtual void OnTriggered(BattleModifier&, TriggerState&) const {}
  virtual void FillPlaceholders(std::string&) const {}
};

struct BattleStartedTrigger final : AbstractTrigger {
  void Start(BattleModifier& modifier, TriggerState& state) const override;
};
struct BattleFinishedTrigger final : AbstractTrigger {
  void Start(BattleModifier& modifier, TriggerState& state) const override;
};

// At each death from the given number on.
struct HeroDiedTrigger final : AbstractTrigger {
  enum class ConditionType : int32_t { AlliedHero, EnemyHero };
  ConditionType conditionType = ConditionType::AlliedHero;
  int32_t numberOfHeroes = 0;
  void Start(BattleModifier& modifier, TriggerState& state) const override;
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(HeroDiedTrigger::ConditionType);

// Only limits how often the others let the modifier act.
struct MaxCountTrigger final : AbstractTrigger {
  int32_t maxCount = 0;
  bool CheckCondition(const TriggerState& state) const override { return state.count < maxCount; }
  void OnTriggered(BattleModifier&, TriggerState& state) const override { ++state.count; }
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};

// Again and again, as long as the modifier acts each time.
struct RepeatTrigger final : AbstractTrigger {
  float everyXSeconds = 0;
  void Start(BattleModifier& modifier, TriggerState& state) const override;
  bool CheckCondition(const TriggerState&) const override { return true; }
  void OnTriggered(BattleModifier& modifier, TriggerState& state) const override;
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct TimedAfterSecondsTrigger final : AbstractTrigger {
  float afterSeconds = 0;
  void Start(BattleModifier& modifier, TriggerState& state) const override;
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};

// Holds from the start, but gives notice only when it ends.
struct TimedFirstSecondsTrigger final : AbstractTrigger {
  float firstSeconds = 0;
  void Start(BattleModifier& modifier, TriggerState& state) const override;
  bool CheckCondition(const TriggerState& state) const override { return !state.isFinished; }
  void FillPlaceholders(std::string& text) const override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::rules
