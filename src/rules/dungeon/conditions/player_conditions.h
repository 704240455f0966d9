#pragma once
// Who is playing: his test group and balancing, since when he plays, what he has done, and which boosts he has.
//
//   - ABGroupCondition: [v2_highlights]
//   - BoostActiveCondition: {boostType: Boost_Cash, shouldBe: isFalse}
//   - HasDoneCondition: {deed: EquipGear, comp: isFalse}
#include <string>
#include <vector>

#include "foundation/content/main_config.h"
#include "foundation/flow/plain_condition.h"
#include "gamestate/database/remembered.h"
#include "gamestate/tables/premium_products.h"

namespace morvane::rules {

// The player belongs to one of these test groups.
class ABGroupCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::vector<std::string> values;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class ConfigCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  AssetRef<MainConfig> config;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The version with which his game began.
class InstallVersionCondition final : public ICondition {
 public:
  enum class VersionCheck : int32_t { HigherEqual, Lower };
  VersionCheck check = VersionCheck::HigherEqual;
  int32_t majorVersion = 0, minorVersion = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;

 private:
  Remembered<std::pair<int32_t, int32_t>> installed_;
};
EnumNames NamesOf(InstallVersionCondition::VersionCheck);

class BoostActiveCondition final : public ICondition {
 public:
  GlobalBoostType boostType{};
  BooleanComparator shouldBe = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The player has bought all of these boosts.
class PremiumBoostCondition final : public ICondition {
 public:
  BooleanComparator comp = BooleanComparator::isTrue;
  std::vector<PremiumBoostType> premiumBoosts;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class VillageSiegeProgressCondition final : public ICondition {
 public:
  enum class CheckType : int32_t { Reached, NotReached };
  int32_t campaign = 0, level = 0;
  CheckType checkType = CheckType::Reached;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(VillageSiegeProgressCondition::CheckType);

// What the guide would teach him, and he has found out by himself.
class HasDoneCondition final : public ICondition {
 public:
  enum class Deed : int32_t { UpgradeWisps, UpgradeFountain, LevelHero, EquipGear, FuseHero, VisitGearShop, WinHunt };
  Deed deed = Deed::UpgradeWisps;
  BooleanComparator comp = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;

 private:
  Remembered<bool> hasDone_;
};
EnumNames NamesOf(HasDoneCondition::Deed);

}  // namespace morvane::rules
