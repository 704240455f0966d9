#include "rules/dungeon/progress/migrations.h"

#include <algorithm>

#include "gamestate/transactions/adventure.h"
#include "rules/dungeon/progress/battle_count.h"
#include "rules/heroes/migrations.h"

namespace morvane::rules {

// ---- the adventure map

namespace {

using Moves = DungeonAdventureV2MigrationTransaction;

// What a step on the old path is worth on a new one. A chest is opened on the new path too.
struct OldStep {
  const char* dungeonId;
  int32_t progress;  // that was reached, or
  int32_t chest;     // whose chest was opened
  const char* pathId;
  int32_t newProgress;
};
constexpr int32_t kNone = -1;
constexpr OldStep kOldSteps[] = {
    {"dungeon_01", 4, kNone, "path_01", 4},  {"dungeon_01", 10, kNone, "path_02", 4},
    {"dungeon_01", kNone, 5, "path_01", 6},  {"dungeon_01", kNone, 11, "path_02", 6},
    {"dungeon_02", 3, kNone, "path_01", 3},  {"dungeon_02", 5, kNone, "path_01", 5},
    {"dungeon_02", 11, kNone, "path_02", 4}, {"dungeon_02", 18, kNone, "path_03", 5},
    {"dungeon_02", kNone, 5, "path_01", 6},  {"dungeon_02", kNone, 12, "path_02", 7},
    {"dungeon_02", kNone, 20, "path_03", 8}, {"dungeon_03", 4, kNone, "path_01", 4},
    {"dungeon_03", 12, kNone, "path_02", 5}, {"dungeon_03", 13, kNone, "path_02", 6},
    {"dungeon_03", 21, kNone, "path_03", 6}, {"dungeon_03", kNone, 6, "path_01", 7},
    {"dungeon_03", kNone, 14, "path_02", 8}, {"dungeon_03", kNone, 23, "path_03", 9},
};

void MoveProgress(const LocationDungeon& dungeon, Moves& moves) {
  for (const OldStep& step : kOldSteps) {
    if (dungeon.id != step.dungeonId) continue;
    const bool isChest = step.chest != kNone;
    if (isChest ? !dungeon.adventure.IsChestClaimed(step.chest) : dungeon.adventure.progress < step.progress) continue;
    moves.migrations.push_back({dungeon.id, step.pathId, step.newProgress});
    if (isChest) moves.migrationChests.push_back({dungeon.id, step.pathId, step.newProgress - 1});
  }
}

// Players who never went the old path won their battles in the areas.
void MoveAreaBattles(Dungeon& dungeon, Moves& moves) {
  for (const DungeonArea& area : dungeon.areas) {
    const int32_t battleLevel = area.Db().battleLevel;
    const auto path = std::ranges::find_if(dungeon.adventure.paths,
                                           [&](const AdventurePath& p) { return p.config.areaId == area.Id(); });
    if (battleLevel < 1 || path == dungeon.adventure.paths.end()) continue;

    const int32_t won = area.Milestones().GetCurrentMilestoneIndex(battleLevel) + IsFirstOfAll(area);
    const int32_t progress = std::min(won, path->config.GetBattleCount());
    if (progress < 1) continue;
    moves.migrations.push_back({dungeon.Id(), path->config.pathId, progress});
    const StatisticsQuests& quests = dungeon.game.db.Live().statistics.quests;
    if (!quests.GetQuest("WinLastAreaBattle/location_01/" + dungeon.Id() + "/" + area.Id()).claimed) continue;
    for (int32_t i = 0; i < progress; ++i) {
      if (path->config.battleConfig[static_cast<size_t>(i)].treasureReward) {
        moves.migrationChests.push_back({dungeon.Id(), path->config.pathId, i});
      }
    }
  }
}

}  // namespace

bool AdventureMigration::ShouldMigrate(const GameDatabase& db) { return IsMigrationDue(db, kMigrationId, {0, 25, 0}); }

bool AdventureMigration::DoMigration(GameRules& game) {
  Moves moves{.migrationId = kMigrationId};
  for (const LocationDungeon& stored : game.db.Live().locations.GetLocation("location_01").dungeons) {
    Dungeon* dungeon = game.Find("location_01", stored.id);
    if (!dungeon) continue;
    if (stored.adventure.progress < 1) {
      MoveAreaBattles(*dungeon, moves);
    } else {
      MoveProgress(stored, moves);
    }
  }
  return game.db.ApplyTransaction(std::move(moves));
}

// ---- upgrade material of quests

bool GearMigration_v0_24_1::ShouldMigrate(const GameDatabase& db) {
  return IsMigrationDue(db, kGearMigrationId, {0, 24, 1});
}

int32_t GearMigration_v0_24_1::GetMigrationMaterialReward(const GameRules& game) {
  int32_t material = 0;
  for (const DungeonLocation& location : game.locations) {
    if (location.Id() != "location_01") continue;
    for (const Dungeon& dungeon : location.dungeons) {
      if (!dungeon.IsUnlocked()) continue;
      for (const Quest& quest : dungeon.quests.all) {
        if (!quest.IsClaimed() || !quest.kind.rewardConfig) continue;
        for (const ItemReward& item : quest.kind.rewardConfig->itemRewards) {
          if (item.itemType == InventoryItemType::UpgradeMaterial) material += item.amount;
        }
      }
    }
  }
  return material;
}

RewardsContainer GearMigration_v0_24_1::GetMigrationReward(const GameRules& game) {
  RewardsContainer rewards;
  rewards.AddReward(ItemAmount{InventoryItemType::UpgradeMaterial, GetMigrationMaterialReward(game)});
  return rewards;
}

}  // namespace morvane::rules
