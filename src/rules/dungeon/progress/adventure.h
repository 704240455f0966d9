#pragma once
// The adventure map of a dungeon with the player's progress on it. The keys that are won there open the areas of the
// dungeon, the pieces of the map open the next dungeons. Stars, which battles ask for, are the milestones of all
// upgrades.
#include <deque>
#include <string>
#include <string_view>

#include "gamestate/database/remembered.h"
#include "gamestate/transactions/action.h"
#include "rules/dungeon/config/adventure_config.h"

namespace morvane::rules {

class Adventure;
class Dungeon;

class AdventurePath {
 public:
  using Point = DungeonAdventurePathConfig::Point;
  enum class LockReason : int32_t { OK, RequiresMoreStars, CompletePrevious, AlreadyCleared };
  enum class TreasureCollectResults : int32_t {
    OK,
    ERR_PointHasNoTreasure,
    ERR_NotUnlocked,
    ERR_AlreadyClaimed,
    ERR_Refused,  // could not be stored: try again later
  };

  AdventurePath(Adventure& owner, const DungeonAdventurePathConfig& path, int32_t position);

  Adventure& adventure;
  const DungeonAdventurePathConfig& config;
  const int32_t index;

  int32_t Progress() const;  // battles won, which is also the next point
  bool IsUnlocked() const;   // the first path is open, the others open with a key of the one before
  bool IsFinished() const { return Progress() >= config.GetBattleCount(); }
  const Point* NextPoint() const;  // null when it is finished
  int32_t GetUnlockedKeys() const { return config.Count(&Point::hasKey, Progress()); }
  int32_t GetUnlockedMapPieces() const { return config.Count(&Point::hasMapPiece, Progress()); }
  int32_t GetUnlockedTreasures() const;

  std::string GetPointName(int32_t point) const;
  LockReason IsLocked(int32_t point) const;  // whether the path itself is open is another question
  bool CanTriggerFight() const { return !IsFinished() && IsLocked(Progress()) == LockReason::OK; }
  Waves GetBattleWaves(int32_t point) const;

  TreasureCollectResults CanClaimChest(int32_t point) const;
  bool CanClaimChest() const;  // any
  struct Treasure {
    TreasureCollectResults result;
    Shared<RewardsContainer> rewards;  // what was granted, to be shown
  };
  Treasure TriggerTreasureCollect(int32_t point);

 private:
  const LocationDungeonAdventureV2Path& Db() const;
};

class Adventure {
 public:
  Adventure(Dungeon& owner, const DungeonAdventureConfig& adventure);
  Adventure(const Adventure&) = delete;
  Adventure& operator=(const Adventure&) = delete;

  Dungeon& dungeon;
  const DungeonAdventureConfig& config;
  std::deque<AdventurePath> paths;

  // All of these are asked in every frame, and computed only when the game has changed.
  int32_t GetUnlockedKeys() const { return GetTotals().keys; }
  int32_t GetUnlockedMapPieces() const { return GetTotals().mapPieces; }
  int32_t GetBattleProgress() const { return GetTotals().battles; }
  int32_t GetStarCount() const;
  int32_t GetMaxStarCount() const;
  int32_t GetUnlockedTreasures() const;
  int32_t GetTotalTreasures() const;

  bool IsFinished() const { return GetBattleProgress() >= config.GetBattleCount(); }
  bool CanTriggerFight() const;
  bool CanClaimTreasures() const;

  AdventurePath* FindPath(std::string_view pathId);  // null when there is none
  struct Place {
    AdventurePath* path = nullptr;
    int32_t point = 0;
    explicit operator bool() const { return path; }
  };
  Place FindNextPoint();          // the one that asks for the fewest stars
  Place FindKey(int32_t number);  // counted from 1

 private:
  struct Totals {
    int32_t keys = 0;
    int32_t mapPieces = 0;
    int32_t battles = 0;
  };
  const Totals& GetTotals() const;
  Remembered<Totals> totals_;
  Remembered<int32_t> stars_;
};

}  // namespace morvane::rules
