// How the village calls the player, and where its doors lead when things have changed.
#include <gmock/gmock.h>

#include "app/notification_plan.h"
#include "game_test.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/village.h"
#include "rules/dungeon/cheat_state.h"
#include "rules/modes/village/siege/siege.h"
#include "ui/screens/screen_controller.h"

namespace morvane::app {
namespace {

struct VillageTest : GameTest {
  VillageTest() {
    clock.SetUtc((DateTime::FromDate(2024, 3, 1, DateTime::Kind::Local) + TimeSpan::FromMinutes(9 * 60)).ToUtc());
    Start();
    Play(3);
  }
  int32_t Now() const { return ToUnixtime(clock.UtcNow()); }
  void OpenThirdDungeon() {
    ASSERT_TRUE(game->database.ApplyTransaction(DungeonUnlockTransaction_v2{"location_01", "dungeon_03", 0, Now()}));
  }
  std::map<std::string, int32_t> MinutesUntilNotices() const {
    std::map<std::string, int32_t> minutes;
    for (const Notification& notice : PlanNotifications(*game->rules)) {
      minutes[notice.name] = (notice.seconds + 30) / 60;
    }
    return minutes;
  }
  bool IsLit(const char* context) const { return game->views.highlights.HasHighlight(context); }
};

TEST_F(VillageTest, CallsWhenExperienceOrStaminaIsFull) {
  EXPECT_EQ(MinutesUntilNotices()["idle_xp_full"], 8 * 60);
  EXPECT_FALSE(IsLit("villageSiege") || IsLit("royalHunt"));
  OpenThirdDungeon();
  EXPECT_TRUE(IsLit("royalHunt"));
  EXPECT_FALSE(MinutesUntilNotices().contains("village_stamina_full"));

  ASSERT_TRUE(game->database.ApplyTransaction(
      VillageSiegeHuntBattleStartTransaction{.staminaBalance = 7, .staminaTimestamp = Now()}));
  EXPECT_FALSE(IsLit("royalHunt"));
  EXPECT_EQ(MinutesUntilNotices()["village_stamina_full"], 3 * 60);
  clock.Advance(8 * 3600);
  EXPECT_TRUE(IsLit("villageSiege") && IsLit("royalHunt"));
}

TEST_F(VillageTest, CallsToTheLabyrinthAndItsShopOnceItIsOpen) {
  EXPECT_FALSE(IsLit("labyrinth") || IsLit("labyrinthShop"));
  ASSERT_TRUE(game->database.ApplyTransaction(DungeonUnlockTransaction_v2{"location_01", "dungeon_02", 0, Now()}));
  EXPECT_TRUE(IsLit("labyrinth") && IsLit("labyrinthShop"));
  Open(ScreenLink::LabyrinthShop);
  Play(1);
  EXPECT_FALSE(IsLit("labyrinthShop"));
}

TEST_F(VillageTest, AtMidnightOneHuntClosesAndTheNextOpens) {
  OpenThirdDungeon();
  Open(ScreenLink::VillageHunt);
  Play(1);
  EXPECT_TRUE(IsShown("hunt_preview.enterBtn") && !IsShown("hunt_preview.enterBtn#2"));
  clock.Advance(15.5 * 3600);
  Play(0.1f);
  EXPECT_FALSE(IsShown("hunt_preview.enterBtn"));
  EXPECT_TRUE(IsShown("hunt_preview.enterBtn#2"));
}

TEST_F(VillageTest, AShopThatCannotBeRestockedWaitsAMinute) {
  int refusals = 0;
  const Connection heard = game->database.Refused.Connect([&refusals] { ++refusals; });
  files.failAt = files.steps;
  Open(ScreenLink::LabyrinthShop);
  Play(5);
  EXPECT_EQ(refusals, 1);
  files.failAt = -1;
  Play(60);
  EXPECT_TRUE(game->database.Live().labyrinth.shop.initialized);
}

TEST_F(VillageTest, AHuntThatLastsBeyondMidnightBeginsNoNewBattle) {
  OpenThirdDungeon();
  Open(ScreenLink::HuntSelection, {.id = "vermin_hunt"});
  Play(1);
  EXPECT_EQ(Menu().ScreenCount(), 1);
  clock.Advance(15 * 3600);
  Tap("hunt_levels.battleBtn");
  Play(2);
  EXPECT_EQ(Menu().ScreenCount(), 0);
  EXPECT_FALSE(IsShown("battle_selection"));
}

TEST_F(VillageTest, AHuntThatIsGoneOrClosedTodayOpensNothing) {
  OpenThirdDungeon();
  for (const char* id : {"gone", "greens_hunt"}) Open(ScreenLink::HuntSelection, {.id = id});
  Play(1);
  EXPECT_EQ(Menu().ScreenCount(), 0);
}

TEST_F(VillageTest, ABattleThatIsSkippedIsWonAndLeadsBack) {
  game->cheats.skipAndWinBattle = true;
  Open(ScreenLink::VillageSiege);
  Play(1);
  Tap("siege_screen.battleBtn");
  Play(1);
  Tap("battle_info.fightBtn");
  Play(3);
  EXPECT_EQ(VillageSiege(*game->rules).Reached(), (SiegeRung{1, 1}));
  EXPECT_TRUE(IsShown("village_screen") && IsShown("siege_screen"));
}

}  // namespace
}  // namespace morvane::app
