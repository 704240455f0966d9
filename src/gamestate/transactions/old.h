#pragma once
// Actions that the game no longer makes. Old logs hold them, and they still do what they did then.
#include "gamestate/transactions/heroes.h"

namespace morvane::gamestate {

// ---- dungeons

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

template <int kVersion>  // both do the same, under two numbers
struct DungeonAreaBattle {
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
using DungeonAreaBattleTransaction = DungeonAreaBattle<1>;
using DungeonAreaBattleTransaction_v2 = DungeonAreaBattle<2>;

// ---- the adventure map when it had one path

template <int32_t Version>
struct DungeonAdventureBattle {
  std::string locationId;
  std::string dungeonId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;
  std::vector<std::string> randomResIds;  // since the second version, and not stored
  std::vector<std::string> randomIncIds;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("lv", level);
    ar("rew", rewards);
    if (Version < 2 || !ar.IsJson()) return;
    ar("randomResIds", randomResIds);
    ar("randomIncIds", randomIncIds);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventure.progress = level;
    rewards->ApplyRewards(db, Version >= 2 ? 5 : 4);
    UpdateRandomStates(db, randomResIds, randomIncIds);
  }
};
using DungeonAdventureBattleTransaction = DungeonAdventureBattle<1>;
using DungeonAdventureBattleTransaction_v2 = DungeonAdventureBattle<2>;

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
    UpdateSummonLuck(db, poolId, heroData.rarity, 2);
    if (!tutorialId.empty()) db.statistics.tutorial.SetId(tutorialId);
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

// ---- the labyrinth

struct CheatLabyrinthArtifactsTransaction {
  std::string labyrinthId;
  std::vector<std::string> artifacts;

  void Serialize(Archive& ar) {
    ar("id", labyrinthId);
    ar("ar", artifacts);
  }
  void Apply(GameDatabase& db) const {
    LabyrinthInstance* run = db.labyrinth.ChangeLabyrinth(labyrinthId);
    if (!run) return;
    for (const std::string& id : artifacts) run->inventory.AddArtifact(id);
  }
};

}  // namespace morvane::gamestate
