#include "rules/dungeon/progress/adventure.h"

#include <algorithm>
#include <tuple>

#include "foundation/ports.h"
#include "gamestate/transactions/adventure.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

// ---- a path

AdventurePath::AdventurePath(Adventure& owner, const DungeonAdventurePathConfig& path, int32_t position)
    : adventure(owner), config(path), index(position) {}

const LocationDungeonAdventureV2Path& AdventurePath::Db() const {
  return adventure.dungeon.Db().adventureV2.GetPath(config.pathId);
}
// An old game may have been further than the path is long now.
int32_t AdventurePath::Progress() const { return std::min(Db().progress, config.GetBattleCount()); }
bool AdventurePath::IsUnlocked() const {
  return index == 0 || adventure.paths[static_cast<size_t>(index - 1)].GetUnlockedKeys() > 0;
}
const AdventurePath::Point* AdventurePath::NextPoint() const {
  return IsFinished() ? nullptr : &config.battleConfig.at(static_cast<size_t>(Progress()));
}
int32_t AdventurePath::GetUnlockedTreasures() const {
  int32_t count = 0;
  for (int32_t i = 0; i < config.GetBattleCount(); ++i) {
    count += config.battleConfig[static_cast<size_t>(i)].treasureReward && Db().IsChestClaimed(i);
  }
  return count;
}

// Main points are numbered from path to path. A path goes on where the one before it has its first key.
std::string AdventurePath::GetPointName(int32_t point) const {
  const DungeonAdventureMainConfig& names = adventure.dungeon.game.Section<DungeonAdventureMainConfig>();
  const bool isBonus = config.battleConfig.at(static_cast<size_t>(point)).isBonus;
  int32_t number = 1;
  if (isBonus) {
    number += config.Count(&Point::isBonus, point);
  } else {
    number += point;
    for (int32_t i = 0; i < index; ++i) number += adventure.paths[static_cast<size_t>(i)].config.GetFirstKeyIndex() + 1;
  }
  return (isBonus ? names.mapPointBonusLoca : names.mapPointBattleLoca).Filled({std::to_string(number)});
}

AdventurePath::LockReason AdventurePath::IsLocked(int32_t point) const {
  if (adventure.GetStarCount() < config.battleConfig.at(static_cast<size_t>(point)).starRequirement) {
    return LockReason::RequiresMoreStars;
  }
  if (Progress() < point) return LockReason::CompletePrevious;
  return point < Progress() ? LockReason::AlreadyCleared : LockReason::OK;
}

Waves AdventurePath::GetBattleWaves(int32_t point) const {
  if (!config.battles || point >= config.battles->ConfiguredEncounterCount()) return {};
  return config.battles->GetWaves(point, adventure.dungeon.game.characters.enemyConfigList);
}

// ---- chests

AdventurePath::TreasureCollectResults AdventurePath::CanClaimChest(int32_t point) const {
  if (!config.battleConfig.at(static_cast<size_t>(point)).treasureReward) {
    return TreasureCollectResults::ERR_PointHasNoTreasure;
  }
  if (point >= Progress()) return TreasureCollectResults::ERR_NotUnlocked;
  return Db().IsChestClaimed(point) ? TreasureCollectResults::ERR_AlreadyClaimed : TreasureCollectResults::OK;
}
bool AdventurePath::CanClaimChest() const {
  for (int32_t i = 0; i < config.GetBattleCount(); ++i) {
    if (CanClaimChest(i) == TreasureCollectResults::OK) return true;
  }
  return false;
}

AdventurePath::Treasure AdventurePath::TriggerTreasureCollect(int32_t point) {
  Treasure treasure{CanClaimChest(point), {}};
  if (treasure.result != TreasureCollectResults::OK) return treasure;
  Dungeon& dungeon = adventure.dungeon;
  treasure.rewards = dungeon.game.CreateRewards(*config.battleConfig[static_cast<size_t>(point)].treasureReward);
  const DungeonAdventureChestClaimTransaction_v2 claim{.locationId = dungeon.location.Id(),
                                                       .dungeonId = dungeon.Id(),
                                                       .pathId = config.pathId,
                                                       .point = point,
                                                       .rewards = treasure.rewards};
  if (!dungeon.game.db.ApplyTransaction(claim)) return {TreasureCollectResults::ERR_Refused, {}};
  TrackEvent("adventureChestClaim_v2/" + dungeon.location.Id() + "/" + dungeon.Id() + "/" + config.pathId + "/" +
             std::to_string(point));
  return treasure;
}

// ---- the map

Adventure::Adventure(Dungeon& owner, const DungeonAdventureConfig& adventure) : dungeon(owner), config(adventure) {
  for (const AssetRef<DungeonAdventurePathConfig>& path : adventure.dungeonAdventurePathConfig) {
    paths.emplace_back(*this, *path, static_cast<int32_t>(paths.size()));
  }
}

const Adventure::Totals& Adventure::GetTotals() const {
  return totals_.Get(dungeon.game, [this] {
    Totals totals;
    for (const AdventurePath& path : paths) {
      totals.keys += path.GetUnlockedKeys();
      totals.mapPieces += path.GetUnlockedMapPieces();
      totals.battles += path.Progress();
    }
    return totals;
  });
}

int32_t Adventure::GetStarCount() const {
  return stars_.Get(dungeon.game, [this] {
    int32_t stars = dungeon.wisps.Milestones().GetCurrentMilestoneIndex(dungeon.wisps.Level()) +
                    dungeon.fountain.Milestones().GetCurrentMilestoneIndex(dungeon.fountain.Level());
    for (const DungeonArea& area : dungeon.areas) {
      if (area.IsUnlocked()) stars += area.Milestones().GetCurrentStage(area.Level());
    }
    return stars;
  });
}
int32_t Adventure::GetMaxStarCount() const {
  int32_t stars = dungeon.wisps.Milestones().GetCurrentMilestoneIndex(dungeon.wisps.MaxLevel()) +
                  dungeon.fountain.Milestones().GetCurrentMilestoneIndex(dungeon.fountain.MaxLevel());
  for (const DungeonArea& area : dungeon.areas) stars += area.config.GetMaximumStages();
  return stars;
}

int32_t Adventure::GetUnlockedTreasures() const {
  int32_t count = 0;
  for (const AdventurePath& path : paths) count += path.GetUnlockedTreasures();
  return count;
}
int32_t Adventure::GetTotalTreasures() const {
  int32_t count = 0;
  for (const AdventurePath& path : paths) count += path.config.GetTreasures();
  return count;
}
bool Adventure::CanTriggerFight() const {
  return std::ranges::any_of(paths,
                             [](const AdventurePath& path) { return path.IsUnlocked() && path.CanTriggerFight(); });
}
bool Adventure::CanClaimTreasures() const {
  return std::ranges::any_of(paths,
                             [](const AdventurePath& path) { return path.IsUnlocked() && path.CanClaimChest(); });
}

AdventurePath* Adventure::FindPath(std::string_view pathId) {
  for (AdventurePath& path : paths) {
    if (path.config.pathId == pathId) return &path;
  }
  return nullptr;
}

Adventure::Place Adventure::FindNextPoint() {
  Place next;
  const AdventurePath::Point* best = nullptr;
  for (AdventurePath& path : paths) {
    const AdventurePath::Point* point = path.NextPoint();
    if (!point) continue;
    if (best && std::tie(best->starRequirement, best->isBonus) <= std::tie(point->starRequirement, point->isBonus)) {
      continue;
    }
    best = point;
    next = {&path, path.Progress()};
  }
  return next;
}
Adventure::Place Adventure::FindKey(int32_t number) {
  for (AdventurePath& path : paths) {
    for (int32_t i = 0; i < path.config.GetBattleCount(); ++i) {
      if (path.config.battleConfig[static_cast<size_t>(i)].hasKey && --number <= 0) return {&path, i};
    }
  }
  return {};
}

}  // namespace morvane::rules
