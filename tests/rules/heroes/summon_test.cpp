#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/ports.h"
#include "hero_game.h"
#include "rules/heroes/summon/summoning.h"

namespace morvane::rules {

struct SummonTest : testing::Test {
  SummonTest() {
    commons.heroList = {{&game.squire, 3}, {&game.drummer, 1}};
    rares.heroList = {{&game.witch, 1}};
    epics.heroList = {{&game.dragon, 1}};
    pool.id = "main";
    pool.shardCostX1 = 1;
    pool.gemCostX1 = 100;
    pool.heroDustX1 = 50;
    pool.commonPool = &commons;
    pool.rarePool = &rares;
    pool.epicPool = &epics;
    pool.rareOrHigherFn = {0, 0};
    pool.epicFn = {0, 0};
  }
  HeroRef Summon(SummonType type) { return SummonHeroX1(game.heroes, pool, type, game.random); }

  HeroGame game;
  SummonPoolHeroListAsset commons, rares, epics;
  SummoningPoolConfig pool;
};

TEST_F(SummonTest, EachWayToPay) {
  struct Events : Telemetry {
    std::vector<std::string> names;
    void TrackEvent(std::string_view name, float) override { names.emplace_back(name); }
  } events;
  EXPECT_EQ(game.Item(InventoryItemType::SummoningScroll), 1);
  game.GiveGems(150);
  game.GiveItem(InventoryItemType::HeroDust, 60);
  for (const SummonType type : {SummonType::Scroll, SummonType::Gems, SummonType::HeroDust}) {
    EXPECT_TRUE(Summon(type));
    EXPECT_FALSE(Summon(type));
  }
  EXPECT_EQ(game.Item(InventoryItemType::SummoningScroll), 0);
  EXPECT_EQ(game.Gems(), 50);
  EXPECT_EQ(game.Item(InventoryItemType::HeroDust), 10);
  EXPECT_EQ(game.Live().inventory.heroes.heroes.size(), 3u);
  EXPECT_THAT(events.names, testing::ElementsAre("summon/scrolls/1", "summon/gems/1", "summon/heroDust/1"));
}

TEST_F(SummonTest, TheServerMayChangeThePrice) {
  RemoteValues prices;
  prices.Set("summoning.pool.main.cost.gems", 0);
  EXPECT_EQ(pool.GetCostX1(SummonType::HeroDust), 50);
  EXPECT_TRUE(Summon(SummonType::Gems));
  EXPECT_EQ(game.Gems(), 0);
}

TEST_F(SummonTest, NewPlayersGetWhomTheyNeed) {
  pool.forcedHeroes = {&game.drummer, &game.witch};
  game.GiveItem(InventoryItemType::SummoningScroll, 9);
  const HeroRef first = Summon(SummonType::Scroll);
  EXPECT_EQ(first->heroId, "drummer");
  EXPECT_EQ(first->level, 1);
  EXPECT_TRUE(game.heroes.IsNewHeroType("drummer"));
  EXPECT_EQ(Summon(SummonType::Scroll)->heroId, "witch");
  EXPECT_EQ(Summon(SummonType::Scroll)->rarity, Rarity::Common);
  game.heroes.RemoveNewHeroType("drummer");
  while (Summon(SummonType::Scroll)) {}
  EXPECT_FALSE(game.heroes.IsNewHeroType("drummer"));
}

TEST_F(SummonTest, NothingIsPaidForNobody) {
  commons.heroList.clear();
  EXPECT_FALSE(Summon(SummonType::Scroll));
  commons.heroList = {{&game.squire, 1}};
  game.BreakDisk();
  EXPECT_FALSE(Summon(SummonType::Scroll));
  EXPECT_EQ(game.Item(InventoryItemType::SummoningScroll), 1);
  EXPECT_EQ(game.Live().statistics.random.GetState("main_Common").lastSuccess, 1);
  EXPECT_FALSE(game.heroes.AnyNewHeroType());
}

TEST_F(SummonTest, FocusLists) {
  const RandomStateManager streaks;
  pool.focusFn = {1, 1};
  EXPECT_EQ(pool.RollDraft(streaks, game.random), &commons);
  pool.focusRarePool = &rares;
  pool.focusEpicFn = {1, 1};
  EXPECT_EQ(pool.RollDraft(streaks, game.random), &rares);  // for want of an epic list
  pool.focusEpicPool = &epics;
  EXPECT_EQ(pool.RollDraft(streaks, game.random), &epics);
  pool.focusEpicFn = {0, 0};
  EXPECT_EQ(pool.RollDraft(streaks, game.random), &rares);
  pool.focusRarePool = {};
  EXPECT_EQ(pool.RollDraft(streaks, game.random), &epics);
}

TEST_F(SummonTest, OddsWithAndWithoutLuck) {
  pool.rareOrHigherFn = {0.1, 0.05};  // certain after 17 common heroes
  GameDatabase db;
  std::map<std::string, int> drawn;
  int streak = 0;
  int longest = 0;
  constexpr int kCount = 100'000;
  for (int i = 0; i < kCount; ++i) {
    const HeroConfig& hero = *pool.RollDraft(db.statistics.random, game.random)->RollRandom(game.random);
    ++drawn[hero.heroId];
    streak = hero.baseRarity == Rarity::Common ? streak + 1 : 0;
    longest = std::max(longest, streak);
    HeroSummonTransaction_v4 summon;
    summon.poolId = pool.id;
    summon.heroes = {HeroData("always the same", hero.heroId, 1, hero.baseRarity)};
    summon.Apply(db);
  }
  EXPECT_NEAR(drawn["witch"], kCount * NominalChance(pool.rareOrHigherFn), 500);
  EXPECT_NEAR(drawn["squire"], 3 * drawn["drummer"], 1500);
  EXPECT_LE(longest, 17);
}

}  // namespace morvane::rules
