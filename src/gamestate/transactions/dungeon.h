#pragma once
// Dungeons: how they open, their upgrades, the crystals that lie in them, and the battles of their areas.
#include "foundation/base/log.h"
#include "gamestate/transactions/action.h"

namespace morvane::gamestate {

struct DungeonUnlockTransaction_v2 {
  std::string locationId;
  std::string dungeonId;
  double startingCash = 0;
  int32_t time = 0;  // unix seconds

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("sc", startingCash);
    ar("time", time);
  }
  void Apply(GameDatabase& db) const {
    LocationDungeon& dungeon = db.locations.GetDungeon(locationId, dungeonId);
    dungeon.SetLeaveTime(time);
    dungeon.SetCurrency(DungeonCurrencyType::MainCurrency, startingCash);
  }
};

// Taps that follow each other quickly are one transaction. `Unknown` stands for an area.
template <DungeonBuildingType Building>
struct DungeonUpgradeTransaction {
  std::string locationId;
  std::string dungeonId;
  std::string areaId;  // only of an area
  double cost = 0;     // of all taps
  double balance = 0;  // the dungeon's cash after the last one
  int32_t level = 0;   // after the last one
  int32_t upgradeCount = 0;

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    // The server expects the key for the converter too.
    if (kIsArea || (Building == DungeonBuildingType::CrystalConverter && ar.IsJson())) ar("aid", areaId);
    ar("co", cost);
    ar("ba", balance);
    ar("lv", level);
    ar("uc", upgradeCount);
  }
  void Apply(GameDatabase& db) const {
    LocationDungeon& dungeon = db.locations.GetDungeon(locationId, dungeonId);
    dungeon.SetCurrency(DungeonCurrencyType::MainCurrency, balance);
    if (kIsArea) {
      dungeon.GetArea(areaId).level = level;
    } else {
      dungeon.buildings.Set(Building, level);
    }
  }

 private:
  static constexpr bool kIsArea = Building == DungeonBuildingType::Unknown;
};
using DungeonAreaUpgradeTransaction = DungeonUpgradeTransaction<DungeonBuildingType::Unknown>;
using DungeonWispUpgradeTransaction = DungeonUpgradeTransaction<DungeonBuildingType::WispFountain>;
using DungeonCrystalUpgradeTransaction = DungeonUpgradeTransaction<DungeonBuildingType::CrystalConverter>;

struct AreaSnapshot {
  std::string id;
  double crystals = 0;  // that lie there

  void Serialize(Archive& ar) {
    ar("id", id);
    ar("bal", crystals);
  }
};

// What the dungeon holds at this moment. The first version knew no crystals.
template <int32_t Version, bool Entering>
struct DungeonSaveTransaction {
  std::string locationId;
  std::string dungeonId;
  double reward = 0;            // only when entering: what was earned while the player was away. `balance` contains it
  double balance = 0;           // the cash
  double converterBalance = 0;  // the crystals that wait at the fountain
  int32_t time = 0;             // unix seconds
  std::vector<AreaSnapshot> areaSnapshots;

  void SetAreaSnapshot(const std::string& areaId, double crystals) {
    if (std::ranges::count(areaSnapshots, areaId, &AreaSnapshot::id) > 0) {
      LogPlain(LogSeverity::Error, "Area added multiple times!");
    }
    areaSnapshots.push_back({areaId, crystals});
  }
  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    if (Entering) ar("rew", reward);
    ar("ba", balance);
    if (Version >= 2) ar("coba", converterBalance);
    ar("time", time);
    if (Version >= 2) ar("sn", areaSnapshots);
  }
  void Apply(GameDatabase& db) const {
    LocationDungeon& dungeon = db.locations.GetDungeon(locationId, dungeonId);
    for (const AreaSnapshot& area : areaSnapshots) dungeon.GetArea(area.id).crystals = area.crystals;
    dungeon.SetCurrency(DungeonCurrencyType::MainCurrency, balance);
    if (Version >= 2) dungeon.SetCurrency(DungeonCurrencyType::CurrencyToConvert, converterBalance);
    dungeon.SetLeaveTime(time);
  }
};
using DungeonAutoSaveTransaction = DungeonSaveTransaction<1, false>;  // the balancing bot still saves this way
using DungeonAutoSaveTransaction_v2 = DungeonSaveTransaction<2, false>;
using DungeonEnterTransaction = DungeonSaveTransaction<1, true>;
using DungeonEnterTransaction_v2 = DungeonSaveTransaction<2, true>;

// Made before the battle, applied when it is won.
struct DungeonAreaBattleTransaction_v3 {
  std::string locationId;
  std::string dungeonId;
  std::string areaId;
  int32_t level = 0;
  Shared<RewardsContainer> rewards;
  std::vector<std::string> randomResIds;  // draws that were lucky
  std::vector<std::string> randomIncIds;  // and those that were not

  void Serialize(Archive& ar) {
    ar("lid", locationId);
    ar("did", dungeonId);
    ar("aid", areaId);
    ar("lv", level);
    if (ar.IsJson()) ar("rew", rewards);
    ar("rngRes", randomResIds);
    ar("rngInc", randomIncIds);
    if (!ar.IsJson()) ar("rew", rewards);
  }
  void Apply(GameDatabase& db) const {
    db.locations.GetArea(locationId, dungeonId, areaId).battleLevel = level;
    rewards->ApplyRewards(db, 5);
    UpdateRandomStates(db, randomResIds, randomIncIds);
  }
};

}  // namespace morvane::gamestate
