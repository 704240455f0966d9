/*
 * Checks the village siege: experience that piles up with time and is collected for free or for
 * gems, and the ladder of campaigns whose battles raise its rate. Reach writes the progress
 * straight into the database, so a test can stand on any rung without fighting. The siege works
 * out its pile from the clock and the stored state whenever it is asked.
 */
#include <gmock/gmock.h>

#include "gamestate/transactions/purchases.h"
#include "village_game.h"

namespace morvane::rules {
namespace {

struct SiegeTest : VillageGame {
  void Reach(int32_t campaign, int32_t level) { Apply(VillageSiegeTransaction_v2{campaign, level}); }
  const VillageSiege siege{*game};
};

TEST_F(SiegeTest, ExperienceIsCollectedInWholePointsAndNotTooOften) {
  clock.Advance(119);
  EXPECT_FALSE(siege.TriggerCollect());
  // At half a point a minute, the first whole point is there after 120 seconds.
  clock.Advance(1);
  EXPECT_TRUE(siege.TriggerCollect());
  EXPECT_EQ(Xp(), 1);

  Reach(2, 1);  // six wins: 6.5 a minute
  clock.Advance(30);
  // 30 seconds at 6.5 a minute make 3.25 points, so it is the short time since the last collection
  // that forbids this one. A second later three whole points are paid, on top of the first.
  EXPECT_FALSE(siege.TriggerCollect());
  clock.Advance(1);
  EXPECT_TRUE(siege.TriggerCollect());
  EXPECT_EQ(Xp(), 4);

  clock.Advance(-3600);
  EXPECT_FALSE(siege.TriggerCollect());
  EXPECT_EQ(siege.XpFill(), 0);
}

TEST_F(SiegeTest, ItPilesUpForEightHoursOrTwelveWithTheManager) {
  clock.Advance(8 * 3600);
  EXPECT_FALSE(siege.IsXpFull());
  clock.Advance(3600);
  EXPECT_TRUE(siege.IsXpFull());
  // Eight hours at half a point a minute. With the manager bought below, the same uncollected pile
  // counts all nine hours, 270 points, and fills nine twelfths of the longer limit.
  EXPECT_EQ(siege.GetXpToClaim(), 240);
  EXPECT_EQ(siege.XpFill(), 1);

  PremiumPurchaseTransaction_v3 purchase;
  purchase.AddPurchase("1", "xp_manager", "xp_manager", true, {});
  Apply(purchase);
  EXPECT_FALSE(siege.IsXpFull());
  EXPECT_EQ(siege.GetXpToClaim(), 270);
  EXPECT_EQ(siege.XpFill(), 0.75f);
}

TEST_F(SiegeTest, GemsBringMoreAndLeaveThePileAlone) {
  clock.Advance(3600);
  GiveGems(99);
  EXPECT_TRUE(siege.TriggerPremiumCollect());
  EXPECT_FALSE(siege.TriggerPremiumCollect());
  // One collection costs 50 gems, so the 49 left do not pay for a second. It brings 60 points, as
  // much as two hours, while the 30 of the past hour stay to be claimed.
  EXPECT_EQ(Gems(), 49);
  EXPECT_EQ(Xp(), 60);
  EXPECT_EQ(siege.GetXpToClaim(), 30);
}

TEST_F(SiegeTest, TheLadderGoesThroughAllCampaignsAndEnds) {
  const std::pair<SiegeRung, std::optional<SiegeRung>> steps[] = {
      {{1, 0}, SiegeRung{1, 1}}, {{1, 4}, SiegeRung{1, 5}},
      {{1, 5}, SiegeRung{2, 1}}, {{1, 9}, SiegeRung{2, 1}},  // the campaign was longer once
      {{2, 5}, std::nullopt},    {{7, 1}, std::nullopt},
  };
  for (const auto& [reached, next] : steps) {
    Reach(reached.campaign, reached.level);
    EXPECT_EQ(siege.GetNextLevel(), next) << TrackingString(reached);
  }
  EXPECT_FALSE(siege.PrepareNextBattle());
  EXPECT_EQ(TrackingString({10, 12}), "c_10/b_12");
}

TEST_F(SiegeTest, AWinGrantsAllItShowsOnTopOfWhatCameMeanwhile) {
  Reach(1, 5);
  const BattleRef battle = siege.PrepareNextBattle();
  ASSERT_TRUE(battle);
  ASSERT_TRUE(battle->OnStart());
  battle->OnLost();
  EXPECT_EQ(siege.Reached(), (SiegeRung{1, 5}));

  // Read after the battle was prepared, and followed by a gift, so that a win which wrote back an
  // older wallet would show.
  const int32_t scrolls = Wallet().GetItem(InventoryItemType::SummoningScroll);
  Give({.currencyRewards = {{InventoryCurrencyType::XP, 30, 30}}});
  ASSERT_TRUE(battle->OnWon());
  EXPECT_EQ(siege.Reached(), (SiegeRung{2, 1}));
  EXPECT_EQ(Xp(), 30 + GetXpReward(*game, 1, true));
  EXPECT_EQ(Wallet().GetCurrency(InventoryCurrencyType::Valor), 1);
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::SummoningScroll), scrolls + 2);
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::Gold), 6);
  const std::string event = "villageSiegeBattle_v3/c_02/b_01/";
  EXPECT_THAT(events.names, testing::IsSupersetOf({event + "Start", event + "Lost", event + "Won"}));
}

}  // namespace
}  // namespace morvane::rules
