#include "rules/dungeon/progress/battles.h"

#include <cmath>

#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "gamestate/tables/gear_config.h"
#include "gamestate/transactions/adventure.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/roster/hero_management_config.h"

namespace morvane::rules {

// ---- what battles pay

double GetXpReward(const GameRules& game, int32_t averageLevel, bool withBoosts) {
  const double cost = game.Section<HeroManagementConfig>().GetUpgradeXpCost(averageLevel);
  const double xp = std::floor(game.Section<BattleRewardCalculationConfig>().xpDivisorFn(cost));
  return withBoosts ? xp * game.boosts.GetBoost(GlobalBoostType::Boost_XP) : xp;
}
double GetValorReward(const GameRules& game, int32_t averageLevel) {
  const double cost = game.Section<HeroManagementConfig>().GetUpgradeValorCost(averageLevel);
  return std::floor(game.Section<BattleRewardCalculationConfig>().valorDivisorFn(cost));
}

static void AddXp(const GameRules& game, const Waves& waves, RewardsContainer& rewards) {
  rewards.AddCurrency(game.db.Live(), InventoryCurrencyType::XP, GetXpReward(game, AverageLevel(waves), true));
}
static void AddCash(const Dungeon& dungeon, RewardsContainer& rewards) {
  const TimeSpan time = dungeon.game.Section<BattleRewardCalculationConfig>().battleGoldReward.Timespan();
  rewards.AddReward(DungeonCurrencyReward::FromReward(dungeon.game.db.Live(), dungeon.location.Id(), dungeon.Id(),
                                                      DungeonCurrencyType::MainCurrency,
                                                      dungeon.GetRates(true).Income() * time.TotalMinutes()));
}
static void AddGold(const GameRules& game, const Waves& waves, RewardsContainer& rewards) {
  rewards.AddReward(ItemAmount{InventoryItemType::Gold, game.Section<GearDropConfig>().GetGoldDrop(waves)});
}

// The chance grows with every won battle of the dungeon that dropped nothing. During a tutorial nothing is dropped, and
// the chance stays.
template <class Battle>
static void AddGearDrop(const Dungeon& dungeon, bool tutorialIsActive, Battle& battle) {
  const GameRules& game = dungeon.game;
  const std::string streak = GearDropStreakId(dungeon.location.Id(), dungeon.Id());
  const auto drop = game.Section<GearDropConfig>().RollRandomDungeonAreaBattleReward(
      game.Section<GearMainConfig>(), game.db.Live(), dungeon.number - 1, streak, game.random);
  if (!drop) {
    battle.randomIncIds.push_back(streak);
  } else if (!tutorialIsActive) {
    for (const GearData& gear : *drop) battle.rewards->AddReward(gear);
    battle.randomResIds.push_back(streak);
  }
}

// ---- the battles

BattleRef PrepareMilestoneFight(DungeonArea& area, bool tutorialIsActive) {
  const int32_t level = area.NextBattle();
  Waves waves = area.GetMilestoneWaves(level);
  if (waves.empty()) {
    Logger("Battles").Error("There is no battle at level " + std::to_string(level) + " of " + area.Id());
    return nullptr;
  }
  const Dungeon& dungeon = area.dungeon;
  const GameRules& game = dungeon.game;
  DungeonAreaBattleTransaction_v3 battle{
      .locationId = dungeon.location.Id(), .dungeonId = dungeon.Id(), .areaId = area.Id(), .level = level};
  RewardsContainer& rewards = *battle.rewards;
  AddXp(game, waves, rewards);
  const DungeonAreaBalancing::RewardEntry* extra = area.config.GetRewardEntry(level);
  if (extra) {
    for (const ItemReward& item : extra->itemRewards) rewards.AddReward(ItemAmount{item.itemType, item.amount});
  }
  AddCash(dungeon, rewards);
  if (extra && extra->hasForcedGearRewards) {
    for (const AssetRef<GearItemConfig>& gear : extra->gearRewards) {
      rewards.AddReward(gear->GenerateGearData(game.random));
    }
  } else {
    AddGearDrop(dungeon, tutorialIsActive, battle);
  }
  AddGold(game, waves, rewards);

  const DungeonAreaBalancing& config = area.config;
  const std::string event = "areaBattleMilestone_v3/" + dungeon.location.Id() + "/" + dungeon.Id() + "/" + area.Id() +
                            "/" + std::to_string(level) + "/";
  auto prepared = std::make_shared<ProgressBattle>(game);
  prepared->waves = std::move(waves);
  prepared->rewards = battle.rewards;
  prepared->dungeonReward = {config.hasKey && config.keyAtLevel == level,
                             config.hasMapPiece && config.mapPieceAtLevel == level};
  prepared->transaction = battle;
  prepared->startEvent = prepared->endEvent = event;
  return prepared;
}

BattleRef PrepareAdventureFight(AdventurePath& path, int32_t point, bool tutorialIsActive) {
  Waves waves = path.GetBattleWaves(point);
  if (waves.empty()) {
    Logger("Battles").Error("There is no battle " + std::to_string(point) + " on " + path.config.name);
    return nullptr;
  }
  const Dungeon& dungeon = path.adventure.dungeon;
  const GameRules& game = dungeon.game;
  const AdventurePath::Point& config = path.config.battleConfig.at(static_cast<size_t>(point));
  DungeonAdventureBattleTransaction_v3 battle{
      .locationId = dungeon.location.Id(), .dungeonId = dungeon.Id(), .pathId = path.config.pathId, .point = point + 1};
  RewardsContainer& rewards = *battle.rewards;
  if (config.instantReward) rewards = game.CreateRewards(*config.instantReward);
  AddXp(game, waves, rewards);
  AddCash(dungeon, rewards);
  if (rewards.gearRewards.empty()) AddGearDrop(dungeon, tutorialIsActive, battle);
  AddGold(game, waves, rewards);

  const std::string where =
      dungeon.location.Id() + "/" + dungeon.Id() + "/" + path.config.pathId + "/" + std::to_string(point) + "/";
  auto prepared = std::make_shared<ProgressBattle>(game);
  prepared->waves = std::move(waves);
  prepared->rewards = battle.rewards;
  prepared->dungeonReward = {config.hasKey, config.hasMapPiece};
  prepared->transaction = battle;
  prepared->startEvent = "adventureBattle/" + where;
  prepared->endEvent = "adventureBattle_v2/" + where;
  return prepared;
}

// ---- what is stored of them

std::vector<const AbstractBattleModifierConfig*> ProgressBattle::Modifiers() const {
  const AdShieldModifierConfig* shield = game.boosts.TryGetShieldModifier();
  if (!shield) return {};
  return {shield};
}

void ProgressBattle::OnFormationSelected(const std::vector<std::string>& formation) const {
  (void)game.db.ApplyTransaction(HeroFormationSet(formation));
}

bool ProgressBattle::OnStart() const {
  TrackEvent(startEvent + "Start");
  return true;
}

bool ProgressBattle::OnWon() const {
  // The player may have earned something since the battle was prepared.
  rewards->ReapplyBalance(game.db.Live());
  for (DungeonCurrencyReward& cash : rewards->dungeonCurrencyRewards) {
    cash = DungeonCurrencyReward::FromReward(game.db.Live(), cash.locationId, cash.dungeonId, cash.type, cash.amount);
  }
  if (!game.db.ApplyTransaction(transaction)) return false;
  TrackEvent(endEvent + "Won");
  return true;
}

void ProgressBattle::OnLost() const { TrackEvent(endEvent + "Lost"); }

}  // namespace morvane::rules
