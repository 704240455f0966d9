#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "test_game.h"

namespace morvane::rules {
namespace {

// How much of the income that is promised a dungeon earns in ten minutes.
double EarnedShare(TestGame& game) {
  Dungeon& dungeon = game.First();
  game.Play(60);  // until all wisps are there and something lies at the fountain
  const double before = dungeon.Cash();
  game.Play(600);
  return (dungeon.Cash() - before) / (10 * dungeon.GetIdleRewardPerMinute());
}

// A hero has to walk, wisps come when nothing is there yet, and the fountain loses a frame now and then.
TEST(LiveDungeon, EarnsWhatThePlayerIsPromised) {
  struct Row {
    int32_t area, wisps, fountain;
    BottleneckType slowest;
  };
  for (const Row& row : {Row{5, 20, 20, BottleneckType::Battles}, Row{30, 11, 30, BottleneckType::Wisps},
                         Row{30, 30, 10, BottleneckType::Crystal}}) {
    SCOPED_TRACE(NameOf(row.slowest));
    TestGame game;
    Dungeon& dungeon = game.First();
    game.SetLevel(dungeon.areas[0], row.area);
    game.SetLevel(dungeon.wisps, row.wisps);
    game.SetLevel(dungeon.fountain, row.fountain);
    game.Set(dungeon, 0);
    game.Enter(dungeon);
    EXPECT_EQ(dungeon.GetRates().GetBottleneckType(), row.slowest);
    const double share = EarnedShare(game);
    EXPECT_GT(share, 0.8);
    EXPECT_LT(share, 1.05);
  }
}

// An enemy has as much health as the interval has seconds, and every hit takes exactly one.
TEST(IdleBattle, AnEnemyLastsForTheInterval) {
  TestGame game;
  game.Enter(game.First());
  IdleBattle& battle = game.delvehold->Live()->areas[0].battle;
  std::vector<double> damage;
  for (int frame = 0; frame < 60 * 60; ++frame) {
    battle.Update(1 / 60.0f);
    for (const BattleMessage& message : battle.Messages()) {
      if (const auto* hit = std::get_if<DamageMessage::Result>(&message)) damage.push_back(hit->actualDamage);
    }
  }
  EXPECT_GT(damage.size(), 50u);
  EXPECT_THAT(damage, testing::Each(1.0));
}

TEST(IdleBattle, NeedsAHero) {
  TestGame game;
  LiveDungeon live(game.First(), [] { return nullptr; });
  for (int i = 0; i < 600; ++i) live.Update(0.1f);
  EXPECT_FALSE(live.areas[0].battle.IsRunning());
  EXPECT_EQ(live.areas[0].crystals, 0);
}

TEST(IdleBattle, IsTwiceAsFastWithItsBoost) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Enter(dungeon);
  LiveArea& area = game.delvehold->Live()->areas[0];
  const auto kills = [&] {
    int count = 0;
    for (int i = 0; i < 60 * 120; ++i) count += area.battle.Update(1 / 60.0f);
    return count;
  };
  const int before = kills();
  const int round = area.battle.Round();
  game.rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_FastBattle, 1000);
  EXPECT_NE(area.battle.Round(), round);
  EXPECT_NEAR(kills(), 2 * before, 4);
}

TEST(Wisps, CarryWhatOthersHaveNotReserved) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.SetLevel(dungeon.wisps, 10);
  game.Set(dungeon, 0, 0, {{"area_01", 40}});
  game.Enter(dungeon);
  LiveDungeon& live = *game.delvehold->Live();
  live.StopBattles();
  const double capacity = dungeon.wisps.config.GetInventoryCapacity(10);
  ASSERT_GT(capacity, 40);

  game.Play(1.8);
  ASSERT_EQ(live.wisps.size(), 1u);
  EXPECT_EQ(live.wisps[0].doing, Wisp::Doing::FlyingToFountain);  // cannot carry anything when it comes
  game.Play(5.1);
  EXPECT_EQ(live.wisps[0].doing, Wisp::Doing::FlyingToArea);
  EXPECT_EQ(live.areas[0].reserved, capacity);
  game.Play(4.5);
  EXPECT_EQ(live.wisps[0].crystals, 40);
  EXPECT_EQ(live.wisps[1].doing, Wisp::Doing::FlyingToFountain);  // nothing is left for it
  game.Play(6);
  EXPECT_EQ(live.areas[0].reserved, 0);
  EXPECT_EQ(live.fountain.crystals + dungeon.Cash(), 40);
}

TEST(Wisps, ComeAndGoWithTheirBoost) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.SetLevel(dungeon.wisps, 25);
  game.Enter(dungeon);
  const LiveDungeon& live = *game.delvehold->Live();
  game.Play(5.5);
  EXPECT_EQ(live.wisps.size(), 3u);
  game.rules->boosts.session.AddSessionBoost(SessionBoostType::Boost_MoreWisps, 20);
  game.Play(6);
  EXPECT_EQ(live.wisps.size(), 6u);
  EXPECT_TRUE(live.wisps.back().isAdView);
  game.Play(30);
  EXPECT_EQ(live.wisps.size(), 3u);
  EXPECT_EQ(std::ranges::count(live.wisps, true, &Wisp::isAdView), 0);
}

TEST(LiveFountain, ConvertsAsMuchAsThereIs) {
  TestGame game;
  Dungeon& dungeon = game.First();
  game.Set(dungeon, 0, 7);
  game.Enter(dungeon);
  LiveDungeon& live = *game.delvehold->Live();
  live.StopBattles();
  std::vector<double> made;
  const Connection c = live.CashMade.Connect([&](double cash) { made.push_back(cash); });
  game.Play(3.1);
  game.Play(3.1);
  EXPECT_THAT(made, testing::ElementsAre(5, 2));
  EXPECT_FALSE(live.fountain.isConverting);

  live.fountain.crystals = 7;
  game.Play(1);
  live.SetCrystals({});  // all of it was converted while the player was away
  game.Play(3.1);
  EXPECT_EQ(made.size(), 2u);
}

TEST(LiveArea, ThePileGrowsWithTheTimeToCarryItAway) {
  TestGame game;
  game.Enter(game.First());  // 90 crystals a minute
  LiveArea& area = game.delvehold->Live()->areas[0];
  for (const auto& [crystals, size] : {std::pair(0.0, 0), {44.0, 0}, {46.0, 1}, {135.0, 2}, {1e300, 3}}) {
    area.crystals = crystals;
    EXPECT_EQ(area.GetPileSize(4), size) << crystals;
  }
}

}  // namespace
}  // namespace morvane::rules
