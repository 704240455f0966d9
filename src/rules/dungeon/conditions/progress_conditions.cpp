#include "rules/dungeon/conditions/progress_conditions.h"

#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/progress/migrations.h"

namespace morvane::rules {

static Dungeon* FindDungeon(const std::string& locationId, const std::string& dungeonId) {
  GameRules* game = GameRules::Instance();
  return game ? game->Find(locationId, dungeonId) : nullptr;
}

bool AdventureProgressCondition::Evaluate() {
  Dungeon* dungeon = FindDungeon(locationId, dungeonId);
  const AdventurePath* path = dungeon ? dungeon->adventure.FindPath(pathId) : nullptr;
  return path && Eval(comparator, path->Progress(), progress);
}

void AdventureProgressCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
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
  if (StoredVersion(ar, 1) != 1) return;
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

bool KeyCondition::Evaluate() {
  const Dungeon* dungeon = FindDungeon(locationId, dungeonId);
  return dungeon && Eval(comparator, dungeon->adventure.GetUnlockedKeys(), keys);
}

void KeyCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("comparator", comparator);
  ar("keys", keys);
}

bool MapPieceCondition::Evaluate() {
  const DungeonLocation* location = GameRules::Instance() ? Rules().Find(locationId) : nullptr;
  return location && Eval(comparator, location->GetUnlockedMapPieces(), mapPieces);
}

void MapPieceCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("locationId", locationId);
  ar("comparator", comparator);
  ar("mapPieces", mapPieces);
}

bool UnlockedDungeonCondition::Evaluate() {
  const Dungeon* dungeon = FindDungeon(locationId, dungeonId);
  return Eval(comparator, dungeon && dungeon->IsUnlocked());
}

void UnlockedDungeonCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("comparator", comparator);
}

bool CanUnlockDungeonCondition::Evaluate() { return GameRules::Instance() && Rules().GetDungeonToUnlock(); }

bool CurrentlyInDungeonCondition::Evaluate() {
  const Dungeon* here = CurrentDungeon();
  return here && Eval(comparator, here->location.Id() == locationId && here->Id() == dungeonId);
}

void CurrentlyInDungeonCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("comparator", comparator);
}

bool DungeonFinishedCondition::Evaluate() {
  return Eval(comparator, ActiveDelvehold::Instance() && ActiveDelvehold::Instance()->IsFinished());
}

void DungeonFinishedCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("comparator", comparator);
}

bool GearMigrationCondition::Evaluate() {
  const TransactionDBManager& db = *TransactionDBManager::Instance();
  return isDue_.Get(db, [&db] { return GearMigration_v0_24_1::ShouldMigrate(db.Live()); });
}

bool GearMigrationHasReward::Evaluate() {
  return GameRules::Instance() && GearMigration_v0_24_1::GetMigrationMaterialReward(Rules()) > 0;
}

}  // namespace morvane::rules
