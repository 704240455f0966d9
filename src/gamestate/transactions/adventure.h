#pragma once
// The adventure map of a dungeon: battles won and chests opened on its paths.
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

// Made before the battle, applied when it is won.
struct DungeonAdventureBattleTransaction_v3 {
  std::string locationId;
  std::string dungeonId;
  std::string pathId;
  int32_t point = 0;  // the progress afterwards: the index of the point that was won, plus 1
  Shared<RewardsContainer> rewards;
  // Draws that were lucky, and those that were not. They are not stored: a replay knows none.
  std::vector<std::string> randomResIds;
  std::vector<std::string> randomIncIds;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("pid", pathId);
    ar("poi", point);
    ar("rew", rewards);
    if (!ar.IsJson()) return;
    ar("rngResIds", randomResIds);
    ar("rngIncIds", randomIncIds);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventureV2.GetPath(pathId).progress = point;
    rewards->ApplyRewards(db, 5);
    UpdateRandomStates(db, randomResIds, randomIncIds);
  }
};

struct DungeonAdventureChestClaimTransaction_v2 {
  std::string locationId;
  std::string dungeonId;
  std::string pathId;
  int32_t point = 0;  // the index of the chest's point
  Shared<RewardsContainer> rewards;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("pid", pathId);
    ar("poi", point);
    ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetDungeon(locationId, dungeonId).adventureV2.GetPath(pathId).SetChestClaimed(point);
    rewards->ApplyRewards(db, 5);
  }
};

// Moves what was reached on the one path of the first adventure map to the paths of the new one.
struct DungeonAdventureV2MigrationTransaction {
  struct Migration {
    std::string dungeonId;
    std::string pathId;
    int32_t progress = 0;
    void Serialize(Archive& ar) {
      ar("dungeonId", dungeonId);
      ar("pathId", pathId);
      ar("progress", progress);
    }
  };
  struct MigrationChest {
    std::string dungeonId;
    std::string pathId;
    int32_t chestProgress = 0;  // the index of the chest's point
    void Serialize(Archive& ar) {
      ar("dungeonId", dungeonId);
      ar("pathId", pathId);
      ar("chestProgress", chestProgress);
    }
  };

  std::string migrationId;  // noted as done
  std::vector<Migration> migrations;
  std::vector<MigrationChest> migrationChests;

  void Serialize(Archive& ar) {
    ar("mid", migrationId);
    ar("mig", migrations);
    ar("cmig", migrationChests);
  }
  void Apply(GameDatabase& db) const {
    Location& location = db.locations.GetLocation("location_01");
    const auto path = [&](const auto& entry) -> LocationDungeonAdventureV2Path& {
      return location.GetDungeon(entry.dungeonId).adventureV2.GetPath(entry.pathId);
    };
    for (const Migration& entry : migrations) path(entry).progress = entry.progress;
    for (const MigrationChest& entry : migrationChests) path(entry).SetChestClaimed(entry.chestProgress);
    db.statistics.tutorial.SetId(migrationId);
  }
};

}  // namespace morvane::gamestate
