#include "gamestate/records/locations.h"

namespace morvane::gamestate {

void LocationDungeonArea::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "LocationDungeonArea");
  ar("id", id);
  ar("level", level);
  ar("battleLevel", battleLevel);
  if (version >= 2) ar("crystals", crystals);
}

void LocationDungeonAdventure::Serialize(Archive& ar) {
  ar.Version(1, "LocationDungeonAdventure");
  ar("progress", progress);
  ar("claimedChests", claimedChests);
}
void LocationDungeonAdventureV2Path::Serialize(Archive& ar) {
  ar.Version(1, "LocationDungeonAdventurePath");
  ar("pathId", pathId);
  ar("progress", progress);
  ar("claimedChests", claimedChests);
}
void LocationDungeonAdventureV2::Serialize(Archive& ar) {
  ar.Version(1, "LocationDungeonAdventureV2");
  ar("paths", paths.Stored());
}

int32_t LocationDungeon::AreasLeveled() const {
  return static_cast<int32_t>(std::ranges::count_if(areas, [](const auto& area) { return area.level > 1; }));
}
void LocationDungeon::Serialize(Archive& ar) {
  const int32_t version = ar.Version(4, "LocationDungeon");
  ar("id", id);
  ar("leaveTime", leaveTime);
  ar("currencies", currencies);
  ar("areas", areas.Stored());
  if (version >= 2) ar("buildings", buildings);
  if (version >= 3) ar("adventure", adventure);
  if (version >= 4) ar("adventureV2", adventureV2);
}

int32_t Location::DungeonCount() const {
  return static_cast<int32_t>(std::ranges::count_if(dungeons, &LocationDungeon::IsUnlocked));
}
void Location::Serialize(Archive& ar) {
  ar.Version(1, "LocationDungeon");
  ar("id", id);
  ar("dungeons", dungeons.Stored());
}

void Locations::Serialize(Archive& ar) {
  ar.Version(1, "locations");
  SerializeHeader(ar);
  ar("locations", locations.Stored());
}

}  // namespace morvane::gamestate
