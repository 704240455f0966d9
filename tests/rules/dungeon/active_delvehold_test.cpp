#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/time/session.h"
#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/progress.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

using testing::ElementsAre;
using testing::IsEmpty;

// What was stored about a dungeon since the last question: "save dungeon_01", "enter dungeon_02".
struct Saves {
  explicit Saves(TestGame& g) : game(g), seen(g.db().LatestLiveTransaction()) {}
  std::vector<std::string> operator()() {
    std::vector<std::string> told;
    for (const Transaction& t : game.db().GetTransactions(seen, 1000)) {
      if (const auto* save = t.As<DungeonAutoSaveTransaction_v2>()) told.push_back("save " + save->dungeonId);
      if (const auto* enter = t.As<DungeonEnterTransaction_v2>()) told.push_back("enter " + enter->dungeonId);
      if (const auto* open = t.As<DungeonUnlockTransaction_v2>()) told.push_back("open " + open->dungeonId);
    }
    seen = game.db().LatestLiveTransaction();
    return told;
  }
  TestGame& game;
  uint64_t seen;
};

TEST(ActiveDelvehold, SavesEvery15Seconds) {
  TestGame game;
  game.Enter(game.First());
  Saves saves(game);
  for (int i = 0; i < 15; ++i) game.Frame(1);
  EXPECT_THAT(saves(), IsEmpty());
  game.Frame(1);
  EXPECT_THAT(saves(), ElementsAre("save dungeon_01"));
}

// Else a game that is killed now would earn the same crystals again.
TEST(ActiveDelvehold, SavesWhenEarnedCashWasSpent) {
  TestGame game;
  game.Set(game.First(), 100, 50);
  game.Enter(game.First());
  game.Play(3.2, 0.1f);
  Saves saves(game);
  ASSERT_GT(game.First().Cash(), 100);
  ASSERT_TRUE(game.First().wisps.TriggerUpgrade());
  game.Frame(0.1f);
  EXPECT_THAT(saves(), ElementsAre("save dungeon_01"));
  game.Frame(0.1f);
  EXPECT_THAT(saves(), IsEmpty());
}

// Else a crash would cost the hours for which it doubles the income.
TEST(ActiveDelvehold, SavesWhenABoostBegins) {
  TestGame game;
  game.Enter(game.First());
  Saves saves(game);
  game.clock.Advance(1);
  const int32_t now = ToUnixtime(game.clock.UtcNow());
  ASSERT_TRUE(game.db().ApplyTransaction(GlobalBoostAddTransaction{GlobalBoostType::Boost_Cash, now, now + 7200}));
  game.Frame(0.1f);
  EXPECT_THAT(saves(), ElementsAre("save dungeon_01"));
}

// The scene of the old dungeon takes its time to go, and areas have the same ids everywhere.
TEST(ActiveDelvehold, ASlowSceneMixesNothingUp) {
  TestGame game;
  Dungeon& a = game.First();
  Dungeon& b = game.Second();
  ASSERT_TRUE(b.TriggerUnlock());
  game.Set(b, 7, 9, {{"area_01", 3}});
  game.clock.Advance(7200);
  game.Set(a, 1, 500, {{"area_01", 70}});
  game.Enter(a);
  game.Play(14.9, 0.1f);

  Saves saves(game);
  ASSERT_TRUE(game.delvehold->LoadDungeon(b));
  EXPECT_THAT(saves(), ElementsAre("save dungeon_01"));
  game.Play(30, 0.1f);
  EXPECT_TRUE(game.delvehold->ForceSave());
  EXPECT_THAT(saves(), IsEmpty());
  EXPECT_EQ(b.fountain.Crystals(), 9);
  EXPECT_EQ(b.areas[0].Crystals(), 3);

  game.delvehold->OnSceneLoaded();
  game.Play(30, 0.1f);
  EXPECT_THAT(saves(), IsEmpty());
  EXPECT_EQ(b.Cash(), 7);
  game.delvehold->HandleOfflineTime(false);
  EXPECT_THAT(saves(), ElementsAre("enter dungeon_02"));
  // Two hours, of which the fountain needs every minute.
  EXPECT_NEAR(b.Cash(), 7 + 120 * b.GetRates(true).Income() + 9, 20);
}

TEST(ActiveDelvehold, OpensALockedDungeonWithItsStartingCash) {
  TestGame game;
  Saves saves(game);
  game.Enter(game.Second());
  EXPECT_THAT(saves(), ElementsAre("open dungeon_02"));
  EXPECT_EQ(game.Second().Cash(), 3000);
}

TEST(ActiveDelvehold, StaysWhenNothingCanBeStored) {
  TestGame game;
  game.Enter(game.First());
  game.files.failAt = game.files.steps;
  EXPECT_FALSE(game.delvehold->LoadDungeon(game.Second()));
  EXPECT_EQ(game.delvehold->Current(), &game.First());
  EXPECT_NE(game.delvehold->Live(), nullptr);
  game.files.failAt = -1;
}

struct Absence {
  double seconds;
  const char* stored;  // "" for nothing
  bool isAsked;
};
TEST(OfflineIncome, IsPaidFromTenSecondsOn) {
  for (const Absence& away : {Absence{9.9, "", false},
                              {10, "enter dungeon_01", false},
                              {60, "enter dungeon_01", false},
                              {61, "", true},
                              {-3600, "", false}}) {
    SCOPED_TRACE(away.seconds);
    TestGame game;
    game.Enter(game.First());
    game.delvehold->ForceSave();
    Saves saves(game);
    game.clock.Advance(away.seconds);
    EXPECT_EQ(game.delvehold->OnResume(true) != nullptr, away.isAsked);
    const std::vector<std::string> stored = saves();
    EXPECT_EQ(stored.empty() ? "" : stored[0], away.stored);
  }
}

// The game was played once while the clock ran ten years ahead.
TEST(OfflineIncome, SurvivesAWrongClock) {
  for (const bool isRunning : {false, true}) {
    TestGame game;
    const double decade = 10 * 365 * 86400.0;
    game.clock.Advance(decade);
    game.Enter(game.First());
    game.delvehold->ForceSave();
    game.clock.SetUtc(game.clock.UtcNow() - TimeSpan::FromSeconds(decade));
    if (!isRunning) {
      game.Kill();
      game.Start();
      game.Enter(game.First());
    }
    game.Frame(1);
    const double before = game.First().Cash();
    game.clock.Advance(3600);
    game.delvehold->OnResume(false);
    EXPECT_GT(game.First().Cash(), before + 59 * game.First().GetRates(true).Income());
  }
}

TEST(OfflineIncome, IsPaidOnceHoweverThePlayerAnswers) {
  for (const bool isDoubled : {false, true}) {
    TestGame game;
    Dungeon& dungeon = game.First();
    game.Enter(dungeon);
    game.delvehold->ForceSave();
    const double before = dungeon.Cash();
    game.clock.Advance(4 * 3600);
    const ActiveDelvehold::OfflineIncome* income = game.delvehold->OnResume(true);
    ASSERT_TRUE(income);
    EXPECT_EQ(income->idleTime, TimeSpan::FromMinutes(120));
    EXPECT_EQ(income->maxIdleTime, TimeSpan::FromMinutes(120));
    const double reward = income->reward;
    EXPECT_GT(reward, 119 * dungeon.GetRates(true).Income());

    Saves saves(game);
    for (int i = 0; i < 20; ++i) game.Frame(1);
    EXPECT_THAT(saves(), IsEmpty());
    const double meanwhile = dungeon.Cash() - before;
    // A pause while he is asked is paid too, and does not ask again.
    game.clock.Advance(60);
    EXPECT_FALSE(game.delvehold->OnResume(true));
    const double longer = income->reward;
    EXPECT_GT(longer, reward);
    game.delvehold->GrantOfflineIncome(isDoubled);
    game.delvehold->GrantOfflineIncome(true);
    EXPECT_THAT(saves(), ElementsAre("enter dungeon_01"));
    EXPECT_DOUBLE_EQ(dungeon.Cash(), before + meanwhile + (isDoubled ? 2 : 1) * longer);
  }
}

// The box stands open for hours, and then the window is closed, or minimised at once.
TEST(OfflineIncome, IsPaidToAPlayerWhoDoesNotAnswer) {
  for (const bool leavesAtOnce : {false, true}) {
    TestGame game;
    Dungeon& dungeon = game.First();
    game.Enter(dungeon);
    game.delvehold->ForceSave();
    game.clock.Advance(4 * 3600);
    const double before = dungeon.Cash();
    const double reward = game.delvehold->OnResume(true)->reward;
    if (!leavesAtOnce) game.Play(3600, 1);
    EXPECT_TRUE(game.delvehold->ForceSave());
    const auto stored = [&dungeon] { return dungeon.Db().GetCurrency(DungeonCurrencyType::MainCurrency); };
    const double paid = stored();
    EXPECT_GE(paid, before + reward);
    EXPECT_EQ(dungeon.Db().LeaveTime(), FromUnixtime(ToUnixtime(game.clock.UtcNow())));

    game.delvehold->GrantOfflineIncome(true);  // he comes back and watches the video
    EXPECT_NEAR(stored(), paid + reward, 1);
    game.delvehold->GrantOfflineIncome(true);
    EXPECT_NEAR(stored(), paid + reward, 1);
  }
}

// He leaves again while he is asked, and what was offered until then is paid at once.
TEST(OfflineIncome, IsSeenToComeWithTheAnswer) {
  for (const bool isDoubled : {false, true}) {
    TestGame game;
    game.Enter(game.First());
    const double before = game.delvehold->ShownCash();
    for (int i = 0; i < 2; ++i) {
      game.delvehold->ForceSave();
      game.clock.Advance(4 * 3600);
      game.delvehold->OnResume(true);
    }
    const double offered = game.delvehold->AskedIncome()->reward;
    EXPECT_DOUBLE_EQ(game.delvehold->ShownCash(), before);
    game.delvehold->GrantOfflineIncome(isDoubled);
    EXPECT_DOUBLE_EQ(game.delvehold->ShownCash(), before + (isDoubled ? 2 : 1) * offered);
  }
}

TEST(OfflineIncome, IsStillOwedWhenItCouldNotBeStored) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Enter(dungeon);
  game.delvehold->ForceSave();
  game.clock.Advance(30);
  const double before = dungeon.Cash();
  game.files.failAt = game.files.steps;
  game.delvehold->OnResume(true);
  EXPECT_EQ(dungeon.Cash(), before);
  game.files.failAt = -1;
  EXPECT_TRUE(game.delvehold->ForceSave());
  EXPECT_GT(dungeon.Cash(), before);
}

// On waking the game is told to save first, and only then that the player is back.
TEST(OfflineIncome, IsNotStampedAwayByALateSave) {
  TestGame game;
  game.Enter(game.First());
  game.delvehold->ForceSave();
  const DateTime left = game.First().Db().LeaveTime();
  game.clock.Advance(7200);
  EXPECT_TRUE(game.delvehold->ForceSave());
  EXPECT_EQ(game.First().Db().LeaveTime(), left);
}

TEST(OfflineIncome, IsNotGainedByTurningTheClock) {
  TestGame game;
  game.Enter(game.First());
  const DateTime now = game.clock.UtcNow();
  const double before = game.First().Cash();
  const DateTime in2040 = DateTime::FromDate(2040, 1, 1, DateTime::Kind::Utc);
  for (const DateTime time : {now - TimeSpan::FromMinutes(120), now, in2040}) {
    game.clock.SetUtc(time);
    game.Frame(0.01f);
  }
  EXPECT_EQ(game.First().Cash(), before);
}

TEST(OfflineIncome, GoesOnAfterAStartIn2040) {
  TestGame game;
  const DateTime now = game.clock.UtcNow();
  game.Enter(game.First());
  game.delvehold->ForceSave();
  game.clock.SetUtc(DateTime::FromDate(2040, 1, 1, DateTime::Kind::Utc));
  game.Enter(game.Second());
  game.Enter(game.First());
  ASSERT_TRUE(game.delvehold->ForceSave());

  game.clock.SetUtc(now + TimeSpan::FromMinutes(60));
  for (const char* id : {"dungeon_01", "dungeon_02"}) {
    game.Kill();
    game.Start();
    Dungeon& dungeon = *game.rules->Find("location_01", id);
    const double before = dungeon.Cash();
    EXPECT_TRUE(dungeon.IsUnlocked());
    game.Enter(dungeon);
    EXPECT_GT(dungeon.Cash(), before) << id;
  }
}

TEST(OfflineIncome, IsPaidWhenTheComputerSlept) {
  TestGame game;
  game.Enter(game.First());
  game.Frame(0.1f);
  Saves saves(game);
  game.clock.Advance(3600);
  game.delvehold->Update(0.1f);
  EXPECT_THAT(saves(), ElementsAre("enter dungeon_01"));
  EXPECT_GT(game.First().Cash(), 59 * game.First().GetRates(true).Income());
}

TEST(OfflineIncome, IsNotPaidForAVideo) {
  TestGame game;
  IdleRewardManager videos(game.clock);
  game.Enter(game.First());
  game.delvehold->ForceSave();
  Saves saves(game);
  videos.BlockIdleReward();
  game.clock.Advance(30);
  EXPECT_FALSE(game.delvehold->OnResume(true));
  EXPECT_THAT(saves(), IsEmpty());
}

TEST(ActiveDelvehold, TellsOnceThatADungeonIsFinished) {
  TestGame game;
  Dungeon& dungeon = game.Second();
  ASSERT_TRUE(dungeon.TriggerUnlock());
  game.SetLevel(dungeon.wisps, 60);
  game.SetLevel(dungeon.fountain, 59);
  game.SetProgress(dungeon, 0, 2);
  ASSERT_TRUE(dungeon.quests.all[0].ClaimQuest());
  game.Enter(dungeon);
  std::vector<std::string> told;
  const Connection a = game.delvehold->Finished.Connect([&] { told.emplace_back("finished"); });
  const Connection b = game.delvehold->FinishedDuringRuntime.Connect([&] { told.emplace_back("while playing"); });
  EXPECT_FALSE(game.delvehold->IsFinished());
  EXPECT_TRUE(dungeon.fountain.TriggerUpgrade());
  EXPECT_THAT(told, ElementsAre("finished", "while playing"));
  EXPECT_DOUBLE_EQ(dungeon.GetCashBoost(), 1 + double{0.05f});
  EXPECT_FALSE(game.delvehold->Live()->areas[0].battle.IsRunning());

  game.Enter(dungeon);
  EXPECT_TRUE(game.delvehold->IsFinished());
  EXPECT_THAT(told, ElementsAre("finished", "while playing", "finished"));
}

// A player who taps, leaves, comes back and changes dungeons, and whose game is killed at any moment.
TEST(ActiveDelvehold, NothingIsLostOrPaidTwice) {
  for (uint32_t seed = 0; seed < 40; ++seed) {
    SCOPED_TRACE(seed);
    TestGame game;
    Random choice(seed);
    ASSERT_TRUE(game.Second().TriggerUnlock());
    game.Enter(game.First());
    const int end = choice.Between(20, 400);
    for (int i = 0; i < end; ++i) {
      Dungeon& here = *game.delvehold->Current();
      switch (choice.Below(12)) {
        case 0: here.areas[0].TriggerUpgrade(); break;
        case 1: here.wisps.TriggerUpgrade(); break;
        case 2: here.fountain.TriggerUpgrade(); break;
        case 3: here.areas[0].ForceApply(); break;
        case 4:
          if (choice.Below(10) == 0) {
            game.delvehold->ForceSave();
            game.clock.Advance(choice.Below(5000));
            if (game.delvehold->OnResume(true))
              game.Play(choice.Below(5), 0.1f), game.delvehold->GrantOfflineIncome(false);
          }
          break;
        case 5:
          if (choice.Below(20) == 0) game.Enter(&here == &game.First() ? game.Second() : game.First());
          break;
        default: game.Play(0.5, 0.1f); break;
      }
    }
    // Everything that was ever in a dungeon: cash, and what its levels cost.
    const auto worth = [](Dungeon& d) {
      return d.Cash() + d.areas[0].GetAccumulatedCost(d.areas[0].Level()) +
             d.wisps.GetAccumulatedCost(d.wisps.Level()) + d.fountain.GetAccumulatedCost(d.fountain.Level());
    };
    const std::array before = {worth(game.First()), worth(game.Second())};
    const double rate = game.delvehold->Current()->GetIdleRewardPerMinute();
    game.Kill();
    game.Start();
    const std::array after = {worth(game.First()), worth(game.Second())};
    for (size_t i = 0; i < 2; ++i) {
      // At most the income of the last seconds is not stored, and then the time away begins earlier.
      EXPECT_LE(after[i], before[i] * (1 + 1e-9));
      EXPECT_GE(after[i], before[i] - rate * 0.6 - 100);
    }
  }
}

}  // namespace
}  // namespace morvane::rules
