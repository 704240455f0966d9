#include "rules/dungeon/economy/area.h"

#include <algorithm>

#include "foundation/remote_numbers.h"
#include "gamestate/transactions/dungeon.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "rules/dungeon/economy/next_level.h"
#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battle_count.h"

namespace morvane::rules {

DungeonArea::DungeonArea(Dungeon& owner, const DungeonAreaBalancing& balancing, int32_t position)
    : Upgradable(owner), config(balancing), index(position) {}

std::string DungeonArea::Name() const { return dungeon.game.Section<DungeonGlobalConfig>().GetAreaName(index + 1); }
const LocationDungeonArea& DungeonArea::Db() const { return dungeon.Db().GetArea(config.id); }
bool DungeonArea::IsUnlocked() const { return dungeon.adventure.GetUnlockedKeys() >= index; }

double DungeonArea::Crystals() const {
  const LiveArea* here = dungeon.live ? dungeon.live->FindArea(config.id) : nullptr;
  return here ? here->crystals : Db().crystals;
}

// ---- income

double DungeonArea::GetIntervalInSeconds() const {
  return GetIntervalInSeconds(dungeon.game.boosts.GetSessionFactors().battles);
}
double DungeonArea::GetIncomePerInterval(int32_t level, int32_t battleLevel) const {
  if (!config.costAndProductionBalancing) return 0;
  return config.costAndProductionBalancing->GetIncome(level, battleLevel) * dungeon.config.ascensionBoostMultiplier;
}
double CrystalsPerMinute(const DungeonArea& area, int32_t level) {
  return area.GetIncomePerInterval(level, area.BattleLevel()) * 60 / area.GetIntervalInSeconds();
}
double DungeonArea::GetNextIncomeMultiplier() const {
  if (!config.costAndProductionBalancing) return 1;
  return config.costAndProductionBalancing->GetNextIncomeMultiplier(Level());
}
double DungeonArea::GetNextBattleMultiplier() const {
  if (!config.costAndProductionBalancing) return 1;
  return config.costAndProductionBalancing->GetNextBattleMultiplier(BattleLevel());
}

// ---- battles

int32_t DungeonArea::BattleLevel() const { return std::max(-1, std::min(Db().battleLevel, config.maxLevel)); }
std::string DungeonArea::StageName() const {
  return dungeon.game.Section<DungeonGlobalConfig>().GetStageName(CountBattles(*this).won + 1);
}
bool DungeonArea::HasFight() const { return BattleLevel() < Milestones().GetCurrentMilestone(Level()); }

static bool Brings(bool has, int32_t atLevel, const DungeonArea& area) {
  return has && area.BattleLevel() < atLevel && area.NextBattle() >= atLevel;
}
bool DungeonArea::NextBattleHasKey() const { return Brings(config.hasKey, config.keyAtLevel, *this); }
bool DungeonArea::NextBattleHasMapPiece() const { return Brings(config.hasMapPiece, config.mapPieceAtLevel, *this); }

Waves DungeonArea::GetMilestoneWaves(int32_t level) const {
  const int32_t stage = Milestones().GetCurrentStage(level);
  const auto& battles = config.sequentialEncounterConfig;
  if (stage < 0 || !battles || stage >= battles->ConfiguredEncounterCount()) return {};
  return battles->GetWaves(stage, dungeon.game.characters.enemyConfigList);
}

// ---- upgrades

int32_t DungeonArea::StoredLevel() const { return Db().InternalLevel(); }
Transaction DungeonArea::Store(const Taps& taps, double balance) const {
  return DungeonAreaUpgradeTransaction{.locationId = dungeon.location.Id(),
                                       .dungeonId = dungeon.Id(),
                                       .areaId = config.id,
                                       .cost = taps.cost,
                                       .balance = balance,
                                       .level = taps.level,
                                       .upgradeCount = taps.count};
}
std::string DungeonArea::MilestoneEvent() const {
  return "areaUpgradeMilestone_v3/" + dungeon.location.Id() + "/" + dungeon.Id() + "/" + config.id + "/";
}
const BalancingBaseFn& DungeonArea::CostFn() const {
  static const BalancingBaseFn free;
  return config.costAndProductionBalancing ? config.costAndProductionBalancing->costFn : free;
}
double DungeonArea::CostFactor() const {
  return RemoteAmount(dungeon.location.Id() + "." + dungeon.Id() + "." + config.id + ".costFactor",
                      config.costMultiplier);
}

}  // namespace morvane::rules
