// A run from its start to its chest.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <ctime>

#include "foundation/storage/binary_archive.h"
#include "labyrinth_game.h"
#include "rules/modes/labyrinth/run/support.h"
#include "rules/modes/labyrinth/run/treasures.h"
#include "rules/modes/local_day.h"

namespace morvane::rules {
namespace {

using Access = LabyrinthRun::Access;
using testing::ElementsAre;

// Gives each test a LabyrinthGame of its own; tests that need one set up differently, or two of
// them, build theirs locally.
struct LabyrinthRunTest : testing::Test, LabyrinthGame {};

// TZ belongs to the whole process, and tzset makes the C library read it again. The destructor
// removes TZ and does not put an earlier value back, so these must not be nested.
struct InTimeZone {
  explicit InTimeZone(const char* zone) { setenv("TZ", zone, 1), tzset(); }
  ~InTimeZone() { unsetenv("TZ"), tzset(); }
};

DateTime Utc(int month, int day, double hours) {
  return DateTime::FromDate(2024, month, day, DateTime::Kind::Utc) + TimeSpan::FromMinutes(hours * 60);
}

// ---- time

TEST_F(LabyrinthRunTest, LastsTwoDaysFromTheLocalMidnight) {
  // In POSIX notation CET-1 is one hour ahead of UTC. The local day of 1 March therefore began at
  // 23:00 UTC on 29 February, and two days from there end at 23:00 UTC on 2 March, 25 hours after
  // the time set below.
  const InTimeZone zone("CET-1");
  clock.SetUtc(Utc(3, 1, 22));
  EXPECT_FALSE(TheRun().config.IsUnlocked(process->db.Live()));
  EXPECT_EQ(TheRun().GetRemainingTimeSpan(), TimeSpan::FromMinutes(25 * 60));
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_TRUE(TheRun().config.IsUnlocked(process->db.Live()));
  Win("a1");

  // Exactly the end, which no longer belongs to the run. The old run stays stored with its one win
  // until Begin replaces it.
  clock.SetUtc(Utc(3, 2, 23));
  EXPECT_FALSE(TheRun().CanBeContinued());
  EXPECT_EQ(TheRun().GetRemainingTimeSpan(), TimeSpan());
  EXPECT_FLOAT_EQ(TheRun().Progress(), 0.1f);
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_THAT(TheRun().Stored().floor.visitedNodes, ElementsAre("start"));
}

TEST(LabyrinthTime, ANewRunIsNeverOverAtOnce) {
  LabyrinthInstanceConfig labyrinth;
  labyrinth.labyrinthDuration.days = 1;
  {
    const InTimeZone zone("CET-1CEST,M3.5.0,M10.5.0/3");
    // Summer time ends on this day, which lasts 25 hours, from 22:00 UTC on the 26th to 23:00 UTC
    // on the 27th. A run of 24 hours dated from midnight would have ended half an hour ago, so it
    // starts now instead. At noon there is still time left, and midnight is used.
    const DateTime lateOnTheLongDay = Utc(10, 27, 22.5);
    EXPECT_EQ(labyrinth.StartOfNewRun(lateOnTheLongDay), lateOnTheLongDay);
    EXPECT_EQ(labyrinth.StartOfNewRun(Utc(10, 27, 12)), Utc(10, 26, 22));
  }
  // Clocks here jump from 00:00 to 01:00 on 10 March, so the day has no midnight. The expected
  // time is midnight reckoned with the summer offset of five hours.
  const InTimeZone skipsMidnight("CST5CDT,M3.2.0/0,M11.1.0/1");
  EXPECT_EQ(StartOfLocalDay(Utc(3, 10, 15)), Utc(3, 10, 5));
}

TEST_F(LabyrinthRunTest, AStartThatBrokeOffIsCompleted) {
  const int32_t start = ToUnixtime(clock.UtcNow()) - 100;
  // Stands for a game that stopped after the first transaction of a start. Begin has to keep its
  // timestamp and add what is missing, the first node and the hero rating.
  Apply(LabyrinthInitializeTransaction{TheRun().Id(), start});
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(TheRun().Stored().startTimestamp, start);
  EXPECT_EQ(TheRun().Stored().floor.CurrentNodeId(), "start");
  const auto [level, baseRarity, fusionRarity] = TheRun().Stored().heroRating;
  EXPECT_THAT((std::array{level, baseRarity, fusionRarity}), ElementsAre(20, 1.4f, 3));  // the best five

  const uint64_t before = Transactions();
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(Transactions(), before);
}

TEST_F(LabyrinthRunTest, EndsWhenItsTimeIsOverButNotBeforeItsChestIsOpened) {
  ASSERT_TRUE(TheRun().Begin());
  StandOn("i1");
  Win("boss");
  // Longer than a run lasts, yet Begin keeps this one because the chest behind the beaten boss is
  // still owed. Only after the claim does Begin start another.
  clock.Advance(3 * 86400);
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(TheRun().NextStep(), LabyrinthStep::FloorReward);
  ASSERT_TRUE(ClaimChest(TheRun(), DrawChestRewards(TheRun())));
  EXPECT_FALSE(TheRun().CanBeContinued());
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(TheRun().CurrentNode().id, "start");
}

TEST_F(LabyrinthRunTest, IsNotDatedYearsAheadByAWrongClock) {
  const DateTime now = clock.UtcNow();
  // Once the clock is right again, the start lies ten years ahead. The remaining time must not be
  // counted up to there, but stay within the two days of a run.
  clock.SetUtc(now.AddDays(3650));
  ASSERT_TRUE(TheRun().Begin());
  clock.SetUtc(now);
  EXPECT_TRUE(TheRun().CanBeContinued());
  EXPECT_LE(TheRun().GetRemainingTimeSpan(), TimeSpan::FromDays(2));
  StandOn("i1");
  Win("boss");
  ASSERT_TRUE(ClaimChest(TheRun(), DrawChestRewards(TheRun())));
  EXPECT_FALSE(TheRun().CanBeContinued());  // or the next one would not begin for ten years
}

// Nothing could be done in it any more, and the next one would not begin for ten years.
TEST_F(LabyrinthRunTest, ThatAWrongClockHasDatedEndsWhenAllHaveFallen) {
  const std::vector<HeroStateData> fallen = {{"warrior"}, {"guardian"}, {"archer"}, {"mage"}, {"baker"}, {"thief"}};
  const DateTime now = clock.UtcNow();
  clock.SetUtc(now.AddDays(3650));
  ASSERT_TRUE(TheRun().Begin());
  SetHealth(fallen);
  EXPECT_TRUE(TheRun().CanBeContinued());  // as any other, until its time is over
  // Now the start lies in the future, and the fallen heroes do end the run. A single phoenix ash
  // in the wallet keeps it open, since it can still be used.
  clock.SetUtc(now);
  EXPECT_FALSE(TheRun().CanBeContinued());
  Give({.itemRewards = {{InventoryItemType::PhoenixAsh, 1}}});
  EXPECT_TRUE(TheRun().CanBeContinued());
  ASSERT_TRUE(UsePhoenixAsh(TheRun()));
  EXPECT_TRUE(TheRun().CanBeContinued());

  // The ash is spent, so this time Begin replaces the run with one that is not dated ahead of the
  // clock.
  SetHealth(fallen);
  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(Health("warrior"), 1);
  EXPECT_LE(TheRun().Stored().StartDate(), now);
}

TEST(LabyrinthStart, NeedsNoHeroButADisk) {
  LabyrinthGame game(false);
  ASSERT_TRUE(game.TheRun().Begin());
  EXPECT_EQ(game.TheRun().Stored().heroRating.averageLevel, 1);
  // The first run is over by then, so Begin must store a new one and has to report that the disk
  // refuses it.
  game.clock.Advance(3 * 86400);
  game.BreakDisk();
  EXPECT_FALSE(game.TheRun().Begin());
}

// ---- the way

TEST_F(LabyrinthRunTest, OnlyTheNextStepCanBeTaken) {
  ASSERT_TRUE(TheRun().Begin());
  const auto access = [this] {
    return std::array{TheRun().GetAccess(Node("a1")), TheRun().GetAccess(Node("a2")), TheRun().GetAccess(Node("b1"))};
  };
  EXPECT_THAT(access(), ElementsAre(Access::Enter, Access::Enter, Access::Preview));
  EXPECT_FALSE(Recruit(TheRun(), Node("b1"), {}));

  // Selecting binds the player before the battle is won: a2 drops to a preview and a1 can still be
  // entered, but the player keeps standing at the start.
  ASSERT_TRUE(TheRun().Select(Node("a1")));
  EXPECT_EQ(TheRun().NextStep(), LabyrinthStep::ClearCurrent);
  EXPECT_EQ(TheRun().StandingNode().id, "start");
  EXPECT_THAT(access(), ElementsAre(Access::Enter, Access::Preview, Access::Preview));
  EXPECT_FALSE(TheRun().Select(Node("a2")));  // from a screen that was still open

  Win("a1");
  EXPECT_EQ(TheRun().StandingNode().id, "a1");
  EXPECT_THAT(access(), ElementsAre(Access::None, Access::Preview, Access::Enter));
  EXPECT_FALSE(TheRun().Select(Node("a1")));
  EXPECT_FALSE(ClaimChest(TheRun(), {}));

  TheRun().mayEnterAnyNode = true;
  EXPECT_TRUE(TheRun().Select(Node("boss")));
}

TEST_F(LabyrinthRunTest, FogHidesBattlesMoreThanTwoStepsAway) {
  ASSERT_TRUE(TheRun().Begin());
  for (const char* seen : {"a1", "b3", "f1", "boss", "chest"}) EXPECT_FALSE(TheRun().HasFog(Node(seen))) << seen;
  Win("a1");
  EXPECT_TRUE(TheRun().HasFog(Node("c1")));  // the scene lifts it before the player's eyes
  // Fog clears one win late. c1 came within two steps with a1 but is uncovered here, and d2 is now
  // the one that waits.
  Win("b2");
  EXPECT_FALSE(TheRun().HasFog(Node("c1")));
  EXPECT_TRUE(TheRun().HasFog(Node("d2")));

  EXPECT_FALSE(UseSpyGlass(TheRun()));
  Give({.itemRewards = {{InventoryItemType::SpyGlass, 2}}});
  EXPECT_TRUE(UseSpyGlass(TheRun()));
  EXPECT_FALSE(TheRun().HasFog(Node("h1")));
  EXPECT_FALSE(UseSpyGlass(TheRun()));
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::SpyGlass), 1);
}

TEST_F(LabyrinthRunTest, WhatTheContentHasLostIsPassedOver) {
  ASSERT_TRUE(TheRun().Begin());
  StandOn("a1", {"gone", "rolling_pin_artifact"});
  Apply(LabyrinthNodeSelectTransaction{TheRun().Id(), "gone"});
  const BattleEnemyData gone{"x", "gone", Rarity::Common, 1}, rat{"y", "rat", Rarity::Common, 1};
  // The first wave loses its unknown enemy and keeps the rat. The second has nothing left and is
  // filled with three enemies again, while the third stays as stored.
  Apply(LabyrinthNodeInfoSetBattleTransaction{TheRun().Id(), "b3", {{{gone, rat}}, {{gone}}, {{rat}}}});
  Apply(LabyrinthNodeInfoSetArtifactsTransaction{TheRun().Id(), "d2", {"gone"}});

  ASSERT_TRUE(TheRun().Begin());
  EXPECT_EQ(TheRun().StandingNode().id, "a1");
  EXPECT_EQ(TheRun().NextStep(), LabyrinthStep::ChooseNext);  // its battle does not pay twice
  const auto battle = PrepareBattle(TheRun(), Node("b3"));
  EXPECT_THAT(battle->waves, ElementsAre(testing::SizeIs(1), testing::SizeIs(3), testing::SizeIs(1)));
  EXPECT_EQ(battle->Modifiers().size(), 1u);
  EXPECT_EQ(GetOrRollArtifacts(TheRun(), Node("d2"))->size(), 3u);
  EXPECT_THAT(errors, testing::IsEmpty());
}

// ---- all of it

// One step of a player who keeps to the left, loses each battle once, and takes whatever comes first.
void TakeAStep(const LabyrinthRun& run) {
  const auto must = LabyrinthGame::Must;
  const FloorNode& here = run.CurrentNode();
  switch (run.NextStep()) {
    case LabyrinthStep::FloorReward: return must(ClaimChest(run, DrawChestRewards(run)));
    case LabyrinthStep::OfferArtifacts: return must(TakeArtifact(run, here, GetOrRollArtifacts(run, here)->front()));
    // A battle that was lost leaves its node selected, so the next call arrives here and wins it.
    case LabyrinthStep::ClearCurrent: return must(PrepareBattle(run, here)->OnWon());
    case LabyrinthStep::ChooseNext: break;
  }
  const FloorNode& next = *run.Floor().GetTargets(here).front();
  if (run.KindOf<LabyrinthHealNodeConfig>(next)) return must(Heal(run, next));
  if (run.KindOf<LabyrinthResurrectNodeConfig>(next)) return must(Resurrect(run, next, GetDeadHeroes(run)));
  if (run.KindOf<LabyrinthSupportHeroConfig>(next)) {
    return must(Recruit(run, next, {GenerateHeroesToSelect(run, next)->front()}));
  }
  const auto battle = PrepareBattle(run, next);
  must(run.Select(next));
  if (!battle) return;  // nothing waits there
  const std::string& enemy = battle->waves[0][0].id;
  must(battle->OnHealthResult({{"mage", 0, 0}, {"archer", 0.3f, 2}, {enemy, 0.5f, 0}}));
}

TEST(LabyrinthWholeRun, IsTheSameWhenTheGameRestartsAfterEachStep) {
  const auto play = [](bool restarts) {
    LabyrinthGame game;
    // Begin runs before every step and must leave a run in progress alone. The run is fetched anew
    // each time because Restart may come in between.
    while (game.TheRun().Begin() && !game.TheRun().IsFinished()) {
      TakeAStep(game.TheRun());
      if (restarts) game.Restart();
    }
    const LabyrinthInstance& run = game.TheRun().Stored();
    EXPECT_EQ(run.floor.visitedNodes.size(), 12u);
    EXPECT_EQ(run.inventory.artifacts.size(), 1u);
    EXPECT_EQ(run.inventory.heroes.heroes.size(), 1u);
    EXPECT_EQ(game.Wallet().GetItem(InventoryItemType::AncientCoin), 10 + 20 + 10 + 5 + 10 + 40 + 20);
    EXPECT_EQ(game.TheRun().Progress(), 1);
    EXPECT_FALSE(ClaimChest(game.TheRun(), DrawChestRewards(game.TheRun())));
    EXPECT_THAT(game.errors, testing::IsEmpty());
    // Comparing bytes also covers the fields not checked above. It requires that both games roll
    // the same, restarted or not.
    return ToBytes(run) + ToBytes(game.Wallet());
  };
  EXPECT_EQ(play(false), play(true));
}

}  // namespace
}  // namespace morvane::rules
