#pragma once
// How far the player has come in a dungeon. What does not exist has no progress.
//
//   - AdventureProgressCondition: {locationId: location_01, dungeonId: dungeon_01, pathId: path_01, comparator: equals}
#include <string>

#include "foundation/flow/condition.h"

namespace morvane::rules {

// The battles that are won on a path of the adventure map.
class AdventureProgressCondition final : public ICondition {
 public:
  std::string locationId, dungeonId, pathId;
  NumericComparator comparator = NumericComparator::less;
  int32_t progress = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The level of an area, or the one up to which its battles are won.
class LocationDungeonAreaProgressCondition final : public ICondition {
 public:
  enum class CompareType : int32_t { Level, LevelOvercome };
  std::string locationId, dungeonId, areaId;
  CompareType compareType = CompareType::Level;
  NumericComparator comparator = NumericComparator::less;
  int32_t level = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(LocationDungeonAreaProgressCondition::CompareType);

}  // namespace morvane::rules
