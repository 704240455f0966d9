#include "rules/dungeon/config/adventure_config.h"

#include "foundation/content/problems.h"

namespace morvane::rules {

void DungeonAdventurePathConfig::Point::Serialize(Archive& ar) {
  ar("starRequirement", starRequirement);
  ar("isBonus", isBonus);
  ar("hasKey", hasKey);
  ar("hasMapPiece", hasMapPiece);
  ar.Optional("treasureReward", treasureReward);
  ar.Optional("instantReward", instantReward);
}

int32_t DungeonAdventurePathConfig::Count(bool Point::*what, int32_t end) const {
  int32_t count = 0;
  for (int32_t i = 0; i < std::min(end, GetBattleCount()); ++i) count += battleConfig[static_cast<size_t>(i)].*what;
  return count;
}
int32_t DungeonAdventurePathConfig::GetTreasures() const {
  return static_cast<int32_t>(
      std::ranges::count_if(battleConfig, [](const Point& p) { return bool(p.treasureReward); }));
}
int32_t DungeonAdventurePathConfig::GetFirstKeyIndex() const {
  const auto found = std::ranges::find_if(battleConfig, &Point::hasKey);
  return found == battleConfig.end() ? -1 : static_cast<int32_t>(found - battleConfig.begin());
}

void DungeonAdventurePathConfig::Serialize(Archive& ar) {
  ar.Id("pathId", pathId);
  ar("areaId", areaId);
  ar("battles", battles);
  ar("battleConfig", battleConfig);
}

void DungeonAdventurePathConfig::Check(Problems& problems) const {
  if (battles && battles->ConfiguredEncounterCount() < GetBattleCount()) {
    problems.Add("battles", battles->name + " has fewer battles than there are points");
  }
  for (const Point& point : battleConfig) {
    CheckReward(problems, "battleConfig", point.treasureReward, 5);
    CheckReward(problems, "battleConfig", point.instantReward, 5);
  }
}

template <class Number>
static int32_t Sum(const DungeonAdventureConfig& adventure, Number number) {
  int32_t sum = 0;
  for (const auto& path : adventure.dungeonAdventurePathConfig) sum += (*path.*number)();
  return sum;
}
int32_t DungeonAdventureConfig::GetTotalKeys() const { return Sum(*this, &DungeonAdventurePathConfig::GetKeys); }
int32_t DungeonAdventureConfig::GetTotalMapPieces() const {
  return Sum(*this, &DungeonAdventurePathConfig::GetMapPieces);
}
int32_t DungeonAdventureConfig::GetBattleCount() const {
  return Sum(*this, &DungeonAdventurePathConfig::GetBattleCount);
}

void DungeonAdventureConfig::Serialize(Archive& ar) {
  ar("adventureMapReference", adventureMapReference);
  ar("dungeonAdventurePathConfig", dungeonAdventurePathConfig);
}

void DungeonAdventureConfig::Check(Problems& problems) const {
  for (const auto& path : dungeonAdventurePathConfig) {
    if (path != dungeonAdventurePathConfig.back() && path->GetKeys() == 0) {
      problems.Add("dungeonAdventurePathConfig", path->name + " has no key, so the path behind it never opens");
    }
    for (const auto& earlier : dungeonAdventurePathConfig) {
      if (earlier == path) break;
      if (earlier->pathId == path->pathId) {
        problems.Add("dungeonAdventurePathConfig", earlier->name + " and " + path->name + " have the same pathId");
      }
    }
  }
}

void DungeonAdventureMainConfig::Serialize(Archive& ar) {
  ar("mapPointBattleLoca", mapPointBattleLoca);
  ar("mapPointBonusLoca", mapPointBonusLoca);
}

}  // namespace morvane::rules
