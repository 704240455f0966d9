#include "rules/dungeon/progress/progress_conditions.h"

#include "rules/dungeon/dungeons.h"

namespace morvane::rules {

static Dungeon* FindDungeon(const std::string& locationId, const std::string& dungeonId) {
  Dungeons* game = Dungeons::Instance();
  return game ? game->Find(locationId, dungeonId) : nullptr;
}

bool AdventureProgressCondition::Evaluate() {
  Dungeon* dungeon = FindDungeon(locationId, dungeonId);
  const AdventurePath* path = dungeon ? dungeon->adventure.FindPath(pathId) : nullptr;
  return path && Eval(comparator, path->Progress(), progress);
}

void AdventureProgressCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("pathId", pathId);
  ar("comparator", comparator);
  ar("progress", progress);
}

bool LocationDungeonAreaProgressCondition::Evaluate() {
  Dungeon* dungeon = FindDungeon(locationId, dungeonId);
  const DungeonArea* area = dungeon ? dungeon->FindArea(areaId) : nullptr;
  return area && Eval(comparator, compareType == CompareType::Level ? area->Level() : area->BattleLevel(), level);
}

void LocationDungeonAreaProgressCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("areaId", areaId);
  ar("compareType", compareType);
  ar("comparator", comparator);
  ar("level", level);
}

EnumNames NamesOf(LocationDungeonAreaProgressCondition::CompareType) {
  static constexpr const char* names[] = {"Level", "LevelOvercome"};
  return MakeNames(names);
}

}  // namespace morvane::rules
