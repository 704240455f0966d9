#pragma once
// How far the player has come in a dungeon. What does not exist has no progress.
//
//   - AdventureProgressCondition: {locationId: location_01, dungeonId: dungeon_01, pathId: path_01, comparator: equals}
#include <string>

#include "foundation/flow/plain_condition.h"
#include "gamestate/database/remembered.h"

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

class KeyCondition final : public ICondition {
 public:
  std::string locationId, dungeonId;
  NumericComparator comparator = NumericComparator::less;
  int32_t keys = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class MapPieceCondition final : public ICondition {
 public:
  std::string locationId;
  NumericComparator comparator = NumericComparator::less;
  int32_t mapPieces = 0;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

class UnlockedDungeonCondition final : public ICondition {
 public:
  std::string locationId, dungeonId;
  BooleanComparator comparator = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The map pieces suffice for a dungeon that the player has not opened yet.
class CanUnlockDungeonCondition final : public PlainCondition {
 public:
  bool Evaluate() override;
};

// Outside the main scene it does not hold, whatever the comparator says.
class CurrentlyInDungeonCondition final : public ICondition {
 public:
  std::string locationId, dungeonId;
  BooleanComparator comparator = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// All of the dungeon in which the player is.
class DungeonFinishedCondition final : public ICondition {
 public:
  BooleanComparator comparator = BooleanComparator::isTrue;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// The game is older than the upgrade material of quests, and has not been paid for that yet.
class GearMigrationCondition final : public PlainCondition {
 public:
  bool Evaluate() override;

 private:
  Remembered<bool> isDue_;
};
class GearMigrationHasReward final : public PlainCondition {
 public:
  bool Evaluate() override;
};

}  // namespace morvane::rules
