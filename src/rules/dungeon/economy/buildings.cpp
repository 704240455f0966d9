#include "rules/dungeon/economy/buildings.h"

#include "foundation/remote_numbers.h"
#include "gamestate/transactions/dungeon.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "rules/dungeon/economy/next_level.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

template <DungeonBuildingType Building>
static Transaction MakeUpgrade(const Dungeon& dungeon, double cost, double balance, int32_t level, int32_t count) {
  return DungeonUpgradeTransaction<Building>{.locationId = dungeon.location.Id(),
                                             .dungeonId = dungeon.Id(),
                                             .cost = cost,
                                             .balance = balance,
                                             .level = level,
                                             .upgradeCount = count};
}
// "wispUpgradeMilestone_v3/location_01/dungeon_01/"
static std::string EventFor(const char* name, const Dungeon& dungeon) {
  return name + dungeon.location.Id() + "/" + dungeon.Id() + "/";
}
static double RemoteCostFactor(const Dungeon& dungeon, const char* what, double fallback) {
  return RemoteAmount(dungeon.location.Id() + "." + dungeon.Id() + what, fallback);
}

// ---- wisps

Wisps::Wisps(Dungeon& owner) : Upgradable(owner), config(owner.game.Section<WispConfig>()) {}

int32_t Wisps::MaxLevel() const { return config.GetMaxLevel(dungeon.location.Id(), dungeon.Id()); }

static int32_t Boosted(int32_t count, double boost) { return boost > 1 ? ToInt(boost * count) : count; }
static double CarryPerMinute(const WispConfig& config, int32_t level, double boost) {
  return config.GetSingleWispCarryPerMinute(level) * Boosted(config.GetCount(level), boost);
}

int32_t Wisps::GetBoostCount(double boost) const { return Boosted(GetCount(), boost) - GetCount(); }
int32_t Wisps::GetBoostCount() const { return GetBoostCount(dungeon.game.boosts.GetSessionFactors().wisps); }
double Wisps::GetCarryPerMinute(double boost) const { return CarryPerMinute(config, Level(), boost); }
double CrystalsPerMinute(const Wisps& wisps, int32_t level) {
  return CarryPerMinute(wisps.config, level, wisps.dungeon.game.boosts.GetSessionFactors().wisps);
}
double Wisps::GetNextCapacityMultiplier() const {
  return config.capacityFn.multipliers.GetMultiplier(Milestones().GetNextMilestone(Level()));
}
bool Wisps::NextMilestoneHasNewWisp() const {
  return config.countFn.GetValue(Milestones().GetNextMilestone(Level())) > config.countFn.GetValue(Level());
}

int32_t Wisps::StoredLevel() const { return dungeon.Db().InternalWispLevel(); }
Transaction Wisps::Store(const Taps& taps, double balance) const {
  return MakeUpgrade<DungeonBuildingType::WispFountain>(dungeon, taps.cost, balance, taps.level, taps.count);
}
std::string Wisps::MilestoneEvent() const { return EventFor("wispUpgradeMilestone_v3/", dungeon); }
const BalancingBaseFn& Wisps::CostFn() const {
  return RemoteValue("dungeon.wisp.upgradeCostFnV2.enabled", false) ? config.costFnV2 : config.costFn;
}
double Wisps::CostFactor() const {
  return RemoteCostFactor(dungeon, ".wisp.costFactor", dungeon.config.wispCostMultiplier);
}

// ---- fountain

Fountain::Fountain(Dungeon& owner) : Upgradable(owner), config(owner.game.Section<CrystalConfig>()) {}

double Fountain::Crystals() const {
  return dungeon.live ? dungeon.live->fountain.crystals
                      : std::max(0.0, dungeon.Db().GetCurrency(DungeonCurrencyType::CurrencyToConvert));
}
int32_t Fountain::MaxLevel() const { return config.GetMaxLevel(dungeon.location.Id(), dungeon.Id()); }

double Fountain::GetConversionDuration(int32_t level, double boost) const {
  return config.conversionTimeSecondsFn.GetValue(level) / boost;
}
double Fountain::GetConversionDuration() const {
  return GetConversionDuration(dungeon.game.boosts.GetSessionFactors().conversion);
}
double Fountain::GetConversionAmount(int32_t level) const {
  const double amount = config.conversionAmountFn.GetValue(level);
  // An experiment: only these players get the dungeon's factor here too.
  const bool isReworked = dungeon.game.db.Live().statistics.meta.abGroup == "v9_dungeon_rework";
  return isReworked ? amount * dungeon.config.ascensionBoostMultiplier : amount;
}
double Fountain::GetConversionAmountPerMinute(int32_t level, double boost) const {
  return 60 / GetConversionDuration(level, boost) * GetConversionAmount(level);
}
double CrystalsPerMinute(const Fountain& fountain, int32_t level) {
  return fountain.GetConversionAmountPerMinute(level, fountain.dungeon.game.boosts.GetSessionFactors().conversion);
}
double Fountain::GetNextConversionMultiplier() const {
  const FnMultiplierList& steps = config.conversionAmountFn.multipliers;
  return steps.GetMultiplier(steps.GetNextMultiplierLevel(Level()));
}

int32_t Fountain::StoredLevel() const { return dungeon.Db().InternalCrystalLevel(); }
Transaction Fountain::Store(const Taps& taps, double balance) const {
  return MakeUpgrade<DungeonBuildingType::CrystalConverter>(dungeon, taps.cost, balance, taps.level, taps.count);
}
std::string Fountain::MilestoneEvent() const { return EventFor("crystalUpgradeMilestone_v3/", dungeon); }
const BalancingBaseFn& Fountain::CostFn() const {
  return RemoteValue("dungeon.crystal.upgradeCostFnV2.enabled", false) ? config.costFnV2 : config.costFn;
}
double Fountain::CostFactor() const {
  return RemoteCostFactor(dungeon, ".crystal.costFactor", dungeon.config.crystalCostMultiplier);
}

}  // namespace morvane::rules
