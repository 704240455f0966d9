#pragma once
// The dungeons of every location: open or not, their money, buildings and areas, and the way on the adventure map.
#include <algorithm>
#include <string>
#include <vector>

#include "gamestate/records/id_store.h"
#include "gamestate/records/partition.h"
#include "gamestate/records/record_list.h"
#include "gamestate/tables/currency_types.h"

namespace morvane::gamestate {

enum class DungeonBuildingType : int32_t { Unknown, CrystalConverter, WispFountain };

struct LocationDungeonArea {
  std::string id;
  int32_t level = 0;
  int32_t battleLevel = 0;
  double crystals = 0;  // lie there until a wisp carries them away

  int32_t InternalLevel() const { return std::max(1, level); }  // an area counts from level 1
  void Serialize(Archive& ar);
};

// How far the player got on a path of the adventure map, and which chests were opened on the way.
struct AdventureProgress {
  int32_t progress = 0;
  std::vector<int32_t> claimedChests;

  bool IsChestClaimed(int32_t point) const { return std::ranges::count(claimedChests, point) > 0; }
  void SetChestClaimed(int32_t point) {
    if (!IsChestClaimed(point)) claimedChests.push_back(point);
  }
};
// The map had one path at first.
struct LocationDungeonAdventure : AdventureProgress {
  void Serialize(Archive& ar);
};
struct LocationDungeonAdventureV2Path : AdventureProgress {
  std::string pathId;
  void Serialize(Archive& ar);
};
struct LocationDungeonAdventureV2 {
  RecordList<LocationDungeonAdventureV2Path, &LocationDungeonAdventureV2Path::pathId> paths;

  const LocationDungeonAdventureV2Path& GetPath(std::string_view id) const { return paths.Get(id); }
  LocationDungeonAdventureV2Path& GetPath(std::string_view id) { return paths.Get(id); }
  void Serialize(Archive& ar);
};

struct LocationDungeon {
  std::string id;
  int32_t leaveTime = 0;  // when the player was last there, in unix seconds; 0 while it is locked
  IdStore<DungeonCurrencyType, double> currencies;
  RecordList<LocationDungeonArea> areas;
  IdStore<DungeonBuildingType, int32_t> buildings;
  LocationDungeonAdventure adventure;
  LocationDungeonAdventureV2 adventureV2;

  bool IsUnlocked() const { return leaveTime > 0; }
  DateTime LeaveTime() const { return FromUnixtime(leaveTime); }
  void SetLeaveTime(int32_t time) { leaveTime = std::max(leaveTime, time); }  // a clock set back changes nothing

  double GetCurrency(DungeonCurrencyType type) const { return currencies.Get(type); }
  void SetCurrency(DungeonCurrencyType type, double amount) { currencies.Set(type, amount); }

  // As stored: 0 until the first upgrade.
  int32_t InternalCrystalLevel() const { return buildings.Get(DungeonBuildingType::CrystalConverter); }
  int32_t InternalWispLevel() const { return buildings.Get(DungeonBuildingType::WispFountain); }

  const LocationDungeonArea& GetArea(std::string_view areaId) const { return areas.Get(areaId); }
  LocationDungeonArea& GetArea(std::string_view areaId) { return areas.Get(areaId); }
  int32_t AreasLeveled() const;  // how many are above level 1
  void Serialize(Archive& ar);
};

struct Location {
  std::string id;
  RecordList<LocationDungeon> dungeons;

  const LocationDungeon& GetDungeon(std::string_view dungeonId) const { return dungeons.Get(dungeonId); }
  LocationDungeon& GetDungeon(std::string_view dungeonId) { return dungeons.Get(dungeonId); }
  int32_t DungeonCount() const;  // the unlocked ones
  void Serialize(Archive& ar);
};

struct Locations : Partition {
  RecordList<Location> locations;

  const Location& GetLocation(std::string_view id) const { return locations.Get(id); }
  Location& GetLocation(std::string_view id) { return locations.Get(id); }
  const LocationDungeon& GetDungeon(std::string_view locationId, std::string_view dungeonId) const {
    return GetLocation(locationId).GetDungeon(dungeonId);
  }
  LocationDungeon& GetDungeon(std::string_view locationId, std::string_view dungeonId) {
    return GetLocation(locationId).GetDungeon(dungeonId);
  }
  const LocationDungeonArea& GetArea(std::string_view locationId, std::string_view dungeonId,
                                     std::string_view areaId) const {
    return GetDungeon(locationId, dungeonId).GetArea(areaId);
  }
  LocationDungeonArea& GetArea(std::string_view locationId, std::string_view dungeonId, std::string_view areaId) {
    return GetDungeon(locationId, dungeonId).GetArea(areaId);
  }
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
