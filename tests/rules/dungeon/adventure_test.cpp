#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/old.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/dungeon/progress/migrations.h"
#include "rules/dungeon/progress/quest_estimates.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;
using testing::SizeIs;
using LockReason = AdventurePath::LockReason;
using Chest = AdventurePath::TreasureCollectResults;

// ---- the map

TEST(Adventure, KeysOpenAreasAndPaths) {
  TestGame game;
  Dungeon& dungeon = game.First();
  Adventure& adventure = dungeon.adventure;
  EXPECT_TRUE(dungeon.areas[0].IsUnlocked());
  EXPECT_FALSE(dungeon.areas[1].IsUnlocked());
  EXPECT_FALSE(adventure.paths[1].IsUnlocked());
  EXPECT_EQ(dungeon.GetNewestArea(), &dungeon.areas[0]);
  game.SetProgress(dungeon, 0, 4);
  EXPECT_TRUE(dungeon.areas[1].IsUnlocked());
  EXPECT_TRUE(adventure.paths[1].IsUnlocked());
  EXPECT_EQ(dungeon.GetNewestArea(), &dungeon.areas[1]);

  EXPECT_FALSE(game.Second().HasMapPieces());
  EXPECT_EQ(game.rules->GetDungeonToUnlock(), nullptr);
  game.SetProgress(dungeon, 1, 3);
  EXPECT_TRUE(game.Second().HasMapPieces());
  EXPECT_EQ(game.rules->GetDungeonToUnlock(), &game.Second());
  game.remote.Set("location_01.dungeon_02.enabled", false);
  EXPECT_EQ(game.rules->GetDungeonToUnlock(), nullptr);
  EXPECT_TRUE(adventure.IsFinished());
}

TEST(Adventure, AnOldGameThatWasFurtherOnOnePathHasNotWonTheOthers) {
  TestGame game;
  game.SetProgress(game.First(), 0, 8);
  EXPECT_TRUE(game.First().adventure.paths[0].IsFinished());
  EXPECT_FALSE(game.First().adventure.IsFinished());
}

TEST(Adventure, StarsAreMilestonesOfAllUpgrades) {
  TestGame game;
  Dungeon& dungeon = game.First();
  AdventurePath& path = dungeon.adventure.paths[0];
  EXPECT_EQ(dungeon.adventure.GetStarCount(), 0);
  EXPECT_EQ(path.IsLocked(0), LockReason::OK);
  EXPECT_EQ(path.IsLocked(1), LockReason::CompletePrevious);
  EXPECT_EQ(path.IsLocked(2), LockReason::RequiresMoreStars);
  game.SetLevel(dungeon.areas[0], 10);
  game.SetLevel(dungeon.wisps, 10);
  game.SetLevel(dungeon.areas[1], 25);  // locked: does not count
  EXPECT_EQ(dungeon.adventure.GetStarCount(), 2);
  game.SetProgress(dungeon, 0, 2);
  EXPECT_EQ(path.IsLocked(1), LockReason::AlreadyCleared);
  EXPECT_EQ(path.IsLocked(2), LockReason::OK);
  EXPECT_EQ(dungeon.adventure.GetMaxStarCount(), 3 * 4 + 4 + 4);
}

TEST(Adventure, FindsTheNextBattleAndTheKeys) {
  TestGame game;
  Adventure& adventure = game.First().adventure;
  const auto next = [&] {
    const Adventure::Place place = adventure.FindNextPoint();
    return place ? place.path->config.pathId + "/" + std::to_string(place.point) : "";
  };
  EXPECT_EQ(next(), "path_01/0");
  game.SetProgress(game.First(), 0, 4);
  EXPECT_EQ(next(), "path_02/0");
  game.SetProgress(game.First(), 1, 3);
  EXPECT_EQ(next(), "");
  for (const auto& [number, path, point] : {std::tuple(0, 0, 3), {1, 0, 3}, {2, 1, 2}}) {
    const Adventure::Place key = adventure.FindKey(number);
    ASSERT_TRUE(key);
    EXPECT_EQ(key.path, &adventure.paths[static_cast<size_t>(path)]);
    EXPECT_EQ(key.point, point);
  }
  EXPECT_FALSE(adventure.FindKey(3));
}

TEST(Adventure, MainBattlesAreCountedThroughAllPaths) {
  TestGame game;
  const std::deque<AdventurePath>& paths = game.First().adventure.paths;
  EXPECT_EQ(paths[0].GetPointName(0), "Battle 1");
  EXPECT_EQ(paths[0].GetPointName(2), "Bonus 1");
  EXPECT_EQ(paths[0].GetPointName(3), "Battle 4");
  EXPECT_EQ(paths[1].GetPointName(0), "Battle 5");
}

TEST(Adventure, AChestIsOpenedOnce) {
  TestGame game;
  AdventurePath& path = game.First().adventure.paths[0];
  EXPECT_EQ(path.CanClaimChest(0), Chest::ERR_PointHasNoTreasure);
  EXPECT_EQ(path.TriggerTreasureCollect(1).result, Chest::ERR_NotUnlocked);
  game.SetProgress(game.First(), 0, 2);
  EXPECT_TRUE(game.First().adventure.CanClaimTreasures());
  game.files.failAt = game.files.steps;
  EXPECT_EQ(path.TriggerTreasureCollect(1).result, Chest::ERR_Refused);
  game.files.failAt = -1;
  const AdventurePath::Treasure treasure = path.TriggerTreasureCollect(1);
  EXPECT_EQ(treasure.result, Chest::OK);
  EXPECT_THAT(treasure.rewards->hardCurrencyRewards, SizeIs(1));
  EXPECT_EQ(game.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 1);
  EXPECT_EQ(path.TriggerTreasureCollect(1).result, Chest::ERR_AlreadyClaimed);
}

// ---- battles

TEST(MilestoneFight, StoresWhatItShowed) {
  TestGame game;
  Dungeon& dungeon = game.First();
  DungeonArea& area = dungeon.areas[0];
  EXPECT_TRUE(area.HasFight());  // the very first battle of a new game
  EXPECT_EQ(area.StageName(), "Stage 1");
  const BattleRef battle = PrepareMilestoneFight(area, false);
  ASSERT_TRUE(battle);
  EXPECT_THAT(battle->waves, SizeIs(1));
  EXPECT_DOUBLE_EQ(battle->rewards->currencyRewards.at(0).amount, std::floor((60 + 10) / 10.0 + 1));
  EXPECT_DOUBLE_EQ(battle->rewards->dungeonCurrencyRewards.at(0).amount, 2 * dungeon.GetRates(true).Income());
  EXPECT_EQ(battle->rewards->itemRewards.at(0).amount, 6);
  EXPECT_THAT(battle->rewards->gearRewards, IsEmpty());

  dungeon.AddCash(3);  // while the battle scene loads
  ASSERT_TRUE(dungeon.Save());
  const double before = dungeon.Cash();
  ASSERT_TRUE(battle->OnWon());
  EXPECT_DOUBLE_EQ(dungeon.Cash(), before + 2 * dungeon.GetRates(true).Income());
  EXPECT_EQ(area.BattleLevel(), 0);
  EXPECT_FALSE(area.HasFight());
  game.SetLevel(area, 10);
  EXPECT_TRUE(area.HasFight());
  EXPECT_EQ(area.NextBattle(), 10);
}

// The first dungeon of the small world drops an item with every second battle.
TEST(MilestoneFight, BadLuckEnds) {
  TestGame game;
  Dungeon& dungeon = game.First();
  const auto streak = [&] {
    return game.Live().statistics.random.GetState("location_01-dungeon_01-gearRandomness").lastSuccess;
  };
  const auto fight = [&](bool tutorial) { return PrepareAdventureFight(dungeon.adventure.paths[0], 0, tutorial); };
  EXPECT_THAT(fight(false)->rewards->gearRewards, IsEmpty());
  EXPECT_EQ(streak(), 1);  // a lost battle changes nothing
  ASSERT_TRUE(fight(false)->OnWon());
  EXPECT_EQ(streak(), 2);
  ASSERT_TRUE(fight(true)->OnWon());
  EXPECT_EQ(streak(), 2);
  const BattleRef lucky = fight(false);
  EXPECT_THAT(lucky->rewards->gearRewards, SizeIs(1));
  ASSERT_TRUE(lucky->OnWon());
  EXPECT_EQ(streak(), 1);
  EXPECT_THAT(game.Live().inventory.gear.gearDataList, SizeIs(1));
}

TEST(AdventureFight, BringsKeysAndMovesOn) {
  TestGame game;
  Dungeon& dungeon = game.First();
  AdventurePath& path = dungeon.adventure.paths[0];
  game.SetProgress(dungeon, 0, 2);
  const BattleRef bonus = PrepareAdventureFight(path, 2, false);
  ASSERT_TRUE(bonus);
  EXPECT_THAT(bonus->rewards->gearRewards, SizeIs(1));  // authored, so none is drawn
  ASSERT_TRUE(bonus->OnWon());
  EXPECT_EQ(path.Progress(), 3);
  const BattleRef last = PrepareAdventureFight(path, 3, false);
  EXPECT_TRUE(last->dungeonReward.hasKey);
  game.files.failAt = game.files.steps;
  EXPECT_FALSE(last->OnWon());
  game.files.failAt = -1;
  EXPECT_EQ(path.Progress(), 3);
  ASSERT_TRUE(last->OnWon());
  EXPECT_TRUE(dungeon.areas[1].IsUnlocked());
}

// ---- quests

std::vector<std::string> Ids(const std::vector<Quest*>& quests) {
  std::vector<std::string> ids;
  for (const Quest* quest : quests) ids.push_back(quest->id);
  return ids;
}

TEST(Quests, AreKnownByTheirIds) {
  TestGame game;
  std::vector<std::string> ids;
  for (const Quest& quest : game.First().quests.all) ids.push_back(quest.id);
  EXPECT_THAT(ids,
              ElementsAre("Upgrade/location_01/dungeon_01/area_01/Key", "Unlock/location_01/dungeon_01/K1",
                          "WinBattle/location_01/dungeon_01/B3", "WinLastAreaBattle/location_01/dungeon_01/area_01",
                          "UpgradeWisp/location_01/dungeon_01/m_1", "UpgradeCrystal/location_01/dungeon_01/m_1",
                          "UnlockDungeon/location_01/dungeon_02", "FinishDungeon/location_01/dungeon_01"));
}

TEST(Quests, ThoseOfDifferentPlacesAreShownFirst) {
  TestGame game;
  Quests& quests = game.First().quests;
  EXPECT_THAT(Ids(quests.GetActiveQuests(4)),
              ElementsAre(quests.all[0].id, quests.all[1].id, quests.all[2].id, quests.all[4].id));
  EXPECT_THAT(quests.GetActiveQuests(100), SizeIs(8));
}

TEST(Quests, TellWhatTheyTake) {
  TestGame game;
  const Dungeon& dungeon = game.First();
  const auto of = [&](size_t quest) {
    const QuestEstimate estimate = Estimate(dungeon.quests.all[quest]);
    return std::tuple(estimate.costRequired, estimate.upgradesRequired, estimate.battlesRequired);
  };
  const DungeonArea& first = dungeon.areas[0];
  const auto firstKey = std::tuple(first.GetAccumulatedCost(10), 10, first.Milestones().GetCurrentStage(10));
  EXPECT_EQ(of(0), firstKey);
  EXPECT_EQ(of(1), firstKey);  // the second area opens with it
  EXPECT_EQ(of(2), std::tuple(0.0, 150, 3));
  EXPECT_EQ(of(3), std::tuple(first.GetAccumulatedCost(first.MaxLevel()), first.MaxLevel(), 4));
  EXPECT_EQ(of(4), std::tuple(dungeon.wisps.GetAccumulatedCost(10), 0, 0));
  EXPECT_EQ(GetSortValue(dungeon.quests.all[0]), 10);
  EXPECT_EQ(GetSortValue(dungeon.quests.all[4]), 0);
}

TEST(Quests, AreClaimedOnce) {
  TestGame game;
  Dungeon& dungeon = game.First();
  Quest& quest = dungeon.quests.all[0];
  EXPECT_EQ(quest.GetLongQuestText(), "Bring Area 1 to level 10.");
  EXPECT_FALSE(quest.ClaimQuest());
  game.SetLevel(dungeon.areas[0], 10);
  int told = 0;
  const Connection c = game.bus.Listen<QuestClaimedEvent>([&](const auto&) { ++told; });
  game.files.failAt = game.files.steps;
  EXPECT_FALSE(quest.ClaimQuest());
  game.files.failAt = -1;
  EXPECT_TRUE(quest.CanClaim());
  EXPECT_EQ(told, 0);
  EXPECT_TRUE(quest.ClaimQuest());
  EXPECT_FALSE(quest.ClaimQuest());
  EXPECT_EQ(told, 1);
  EXPECT_EQ(dungeon.quests.ClaimedCount(), 1);
  EXPECT_EQ(game.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 1);
}

TEST(Quests, FinishingADungeonCountsAllThatThereIs) {
  TestGame game;
  Dungeon& dungeon = game.First();
  const Quest& quest = dungeon.quests.all[7];
  EXPECT_EQ(quest.GetProgress(), 0);
  game.SetProgress(dungeon, 0, 3);
  game.SetLevel(dungeon.wisps, 25);
  // Of 4 steps of the fountain, 4 of the wisps, 7 battles and 3 areas of 4.
  EXPECT_EQ(quest.GetProgress(), double{5.0f / 27.0f * 100.0f});
  EXPECT_EQ(quest.GetFraction(), 5.0f / 27.0f * 100.0f / 100);
}

// ---- games of older versions

TEST(Migrations, AreForOldGames) {
  struct Case {
    const char* installed;
    bool ofQuests;
    bool ofPaths;
  };
  GameDatabase old;
  for (const Case& c :
       {Case{"0.9", true, true}, Case{"0.24.1", true, true}, Case{"0.24.2", false, true}, Case{"0.25.0", false, true},
        Case{"0.25.1", false, false}, Case{"1.0.0", false, false}, Case{"dev", false, false}, Case{"", false, false}}) {
    old.statistics.meta.installVersion = c.installed;
    EXPECT_EQ(GearMigration_v0_24_1::ShouldMigrate(old), c.ofQuests) << c.installed;
    EXPECT_EQ(AdventureMigration::ShouldMigrate(old), c.ofPaths) << c.installed;
  }
  old.statistics.meta.installVersion = "0.1.0";
  old.statistics.tutorial.SetId("AdventureMigrationV2");
  EXPECT_FALSE(AdventureMigration::ShouldMigrate(old));
}

TEST(AdventureMigration, MovesTheOldPath) {
  TestGame game;
  ASSERT_TRUE(game.db().ApplyTransaction(DungeonAdventureBattleTransaction_v2{"location_01", "dungeon_01", 12}));
  ASSERT_TRUE(game.db().ApplyTransaction(DungeonAdventureChestClaimTransaction{"location_01", "dungeon_01", 5}));
  ASSERT_TRUE(AdventureMigration::DoMigration(*game.rules));
  const LocationDungeonAdventureV2& moved = game.First().Db().adventureV2;
  EXPECT_EQ(moved.GetPath("path_01").progress, 6);
  EXPECT_THAT(moved.GetPath("path_01").claimedChests, ElementsAre(5));
  EXPECT_EQ(moved.GetPath("path_02").progress, 4);
  EXPECT_FALSE(AdventureMigration::ShouldMigrate(game.Live()));
}

TEST(AdventureMigration, BattlesOfAreasCountWithoutIt) {
  TestGame game;
  const auto winArea = [&](const char* area, int32_t level) {
    DungeonAreaBattleTransaction_v3 won{.locationId = "location_01", .dungeonId = "dungeon_01", .areaId = area};
    won.level = level;
    ASSERT_TRUE(game.db().ApplyTransaction(won));
  };
  winArea("area_01", 10);
  winArea("area_02", 100);  // past the last milestone
  ASSERT_TRUE(game.db().ApplyTransaction(
      ClaimQuestRewardTransaction_v3{.id = "WinLastAreaBattle/location_01/dungeon_01/area_01"}));
  ASSERT_TRUE(AdventureMigration::DoMigration(*game.rules));
  const std::deque<AdventurePath>& paths = game.First().adventure.paths;
  EXPECT_EQ(paths[0].Progress(), 2);
  EXPECT_EQ(paths[0].CanClaimChest(1), Chest::ERR_AlreadyClaimed);
  EXPECT_EQ(paths[1].Progress(), 3);
}

TEST(GearMigration, PaysTheMaterialOfClaimedQuests) {
  TestGame game;
  EXPECT_EQ(GearMigration_v0_24_1::GetMigrationMaterialReward(*game.rules), 0);
  game.SetProgress(game.First(), 0, 3);
  ASSERT_TRUE(game.First().quests.all[2].ClaimQuest());
  EXPECT_EQ(GearMigration_v0_24_1::GetMigrationMaterialReward(*game.rules), 5);
}

}  // namespace
}  // namespace morvane::rules
