#pragma once
// Actions that the game no longer makes. Old logs hold them, and they still do what they did then.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

// ---- dungeons

struct DungeonEnterTransaction {
  std::string locationId;
  std::string dungeonId;
  double reward = 0;
  double balance = 0;
  int32_t time = 0;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("rew", reward);
    ar("ba", balance);
    ar("time", time);
  }
  void Apply(GameDatabase& db) const {
    LocationDungeon& dungeon = db.locations.GetDungeon(locationId, dungeonId);
    dungeon.SetCurrency(DungeonCurrencyType::MainCurrency, balance);
    dungeon.SetLeaveTime(time);
  }
};

struct DungeonUnlockTransaction {
  std::string locationId;
  std::string dungeonId;
  int32_t time = 0;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("time", time);
  }
  void Apply(GameDatabase& db) const { db.locations.GetDungeon(locationId, dungeonId).SetLeaveTime(time); }
};

struct DungeonAreaBattleTransaction {
  std::string locationId;
  std::string dungeonId;
  std::string areaId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("aid", areaId);
    ar("lv", level);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetArea(locationId, dungeonId, areaId).battleLevel = level;
    rewards->ApplyRewards(db, 1);
  }
};
using DungeonAreaBattleTransaction_v2 = DungeonAreaBattleTransaction;

// ---- the adventure map when it had one path

struct DungeonAdventureBattleTransaction {
  std::string locationId;
  std::string dungeonId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("lv", level);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventure.progress = level;
    rewards->ApplyRewards(db, 4);
  }
};

struct DungeonAdventureBattleTransaction_v2 {
  std::string locationId;
  std::string dungeonId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;
  std::vector<std::string> randomResIds;  // neither list is stored
  std::vector<std::string> randomIncIds;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("lv", level);
    ar("rew", rewards);
    if (!ar.IsJson()) return;
    ar("randomResIds", randomResIds);
    ar("randomIncIds", randomIncIds);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventure.progress = level;
    rewards->ApplyRewards(db, 5);
    UpdateRandomStates(db, randomResIds, randomIncIds);
  }
};

struct DungeonAdventureChestClaimTransaction {
  std::string locationId;
  std::string dungeonId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("lv", level);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventure.SetChestClaimed(level);
    rewards->ApplyRewards(db, 4);
  }
};

// ---- summoning

struct HeroSummonTransaction {
  std::string poolId;
  int32_t scrollCost = 0;
  std::vector<HeroData> heroData;
  std::string tutorialId;
  bool resetsRarityChance = false;

  void Serialize(Archive& ar) {
    ar("id", poolId);
    if (ar.IsJson()) ar("heroes", heroData);
    ar("co", scrollCost);
    if (ar.IsJson()) ar("reset", resetsRarityChance);
    if (!ar.IsJson()) ar("heroes", heroData);
    ar("tut", tutorialId);
    if (!ar.IsJson()) ar("reset", resetsRarityChance);
  }
  void Apply(GameDatabase& db) const {
    db.inventory.currencies.UseItem(InventoryItemType::SummoningScroll, scrollCost);
    for (const HeroData& hero : heroData) db.inventory.heroes.SetHero(hero);
    RandomState& luck = db.statistics.random.GetState(poolId);
    resetsRarityChance ? luck.Reset() : luck.Increase();
    if (!tutorialId.empty()) db.statistics.tutorial.SetId(tutorialId);
  }
};

// An epic hero ended both streaks then.
inline void UpdateSummonLuck(GameDatabase& db, const std::string& poolId, Rarity rarity) {
  const std::string common = poolId + "_Common";
  const std::string rare = poolId + "_Rare";
  if (rarity == Rarity::Common) UpdateRandomStates(db, {}, {common});
  if (rarity == Rarity::Rare) UpdateRandomStates(db, {common}, {rare});
  if (rarity == Rarity::Epic) UpdateRandomStates(db, {common, rare}, {});
}

struct HeroSummonTransaction_v2 {
  std::string poolId;
  int32_t scrollCost = 0;
  HeroData heroData;
  std::string tutorialId;

  void Serialize(Archive& ar) {
    ar("id", poolId);
    if (ar.IsJson()) ar("hero", heroData);
    ar("co", scrollCost);
    if (!ar.IsJson()) ar("hero", heroData);
    ar("tut", tutorialId);
  }
  void Apply(GameDatabase& db) const {
    db.inventory.currencies.UseItem(InventoryItemType::SummoningScroll, scrollCost);
    db.inventory.heroes.SetHero(heroData);
    UpdateSummonLuck(db, poolId, heroData.rarity);
    if (!tutorialId.empty()) db.statistics.tutorial.SetId(tutorialId);
  }
};

struct HeroSummonTransaction_v3 {
  std::string poolId;
  int32_t scrollCost = 0;
  int32_t gemCost = 0;
  std::vector<HeroData> heroes;
  std::vector<std::string> tutorialIds;

  void Serialize(Archive& ar) {
    ar("id", poolId);
    if (ar.IsJson()) ar("heroes", heroes);
    ar("sco", scrollCost);
    ar("gco", gemCost);
    if (!ar.IsJson()) ar("heroes", heroes);
    ar("tut", tutorialIds);
  }
  void Apply(GameDatabase& db) const {
    if (scrollCost > 0) db.inventory.currencies.UseItem(InventoryItemType::SummoningScroll, scrollCost);
    if (gemCost > 0) UseGems(db, gemCost);
    for (const HeroData& hero : heroes) {
      db.inventory.heroes.SetHero(hero);
      UpdateSummonLuck(db, poolId, hero.rarity);
    }
    for (const std::string& id : tutorialIds) db.statistics.tutorial.SetId(id);
  }
};

// ---- rewards

template <int32_t RewardRule>
struct CheatReward {
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) { ar("rew", rewards); }
  void Apply(GameDatabase& db) const { rewards->ApplyRewards(db, RewardRule); }
};
using CheatRewardTransaction = CheatReward<1>;
using CheatRewardTransaction_v2 = CheatReward<4>;
using CheatRewardTransaction_v3 = CheatReward<5>;

struct TutorialSetIdWithRewardTransaction {
  std::string tutorialId;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("id", tutorialId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.statistics.tutorial.SetId(tutorialId);
    rewards->ApplyRewards(db, 1);
  }
};

struct AdminMessageTransaction {
  std::string messageId;
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("mid", messageId);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    if (db.statistics.messageIds.ContainsId(messageId)) return;
    db.statistics.messageIds.SetId(messageId);
    rewards->ApplyRewards(db, 1);
  }
};

// ---- the labyrinth

struct LabyrinthNodeSelectAndClaimRewardTransaction {
  std::string labyrinthId;
  std::string nodeId;
  std::vector<HeroStateData> healthInfo;
  Shared<LabyrinthRewardsContainer> labyrinthRewardContainer;
  Shared<RewardsContainer> rewardContainer;

  void Serialize(Archive& ar) {
    ar("lid", labyrinthId);
    ar("nid", nodeId);
    ar("hi", healthInfo);
    ar("lrew", labyrinthRewardContainer);
    ar("rew", rewardContainer);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance& run = db.labyrinth.GetLabyrinth(labyrinthId);
    run.floor.SetVisited(nodeId);
    run.floor.currentNodeState = LabyrinthFloor::NodeState::RewardClaimed;
    for (const HeroStateData& hero : healthInfo) run.SetHealthInfo(hero);
    labyrinthRewardContainer->ApplyRewards(db);
    rewardContainer->ApplyRewards(db, 4);
  }
};

struct CheatLabyrinthArtifactsTransaction {
  std::string labyrinthId;
  std::vector<std::string> artifacts;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("ar", artifacts);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInventory& inventory = db.labyrinth.GetLabyrinth(labyrinthId).inventory;
    for (const std::string& id : artifacts) inventory.AddArtifact(id);
  }
};

}  // namespace morvane::gamestate
