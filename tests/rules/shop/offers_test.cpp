// Offers begin and end, and what is bought once stays.
#include "gamestate/transactions/purchases.h"
#include "rules/shop/offers/offer_conditions.h"
#include "rules/shop/offers/offer_manager.h"
#include "shop_game.h"

namespace morvane::rules {
namespace {

// The offer sells the bundle for an hour and may begin half an hour after installation. The list
// holds a pointer to it, so a test can change the offer while the manager is using it.
struct Offers : ShopGame {
  Offers() {
    bundle.productId = "bundle";
    offer.offerId = "first";
    offer.offerDuration.hours = 1;
    offer.purchaseConfig = &bundle;
    PointInLifetimeCondition halfAnHour;
    halfAnHour.minutesInLifetime = 30;
    offer.startConditionList.Add(halfAnHour);
    offers.specialOfferList = {&offer};
  }
  // Moves the clock, lets the manager begin or end offers, and then asks the database. Zero
  // minutes means just another update.
  bool RunsAfter(double minutes) {
    clock.Advance(minutes * 60);
    manager.Update();
    return offer.IsActive(Live());
  }
  void Buy(const std::string& productId, bool isOnce) {
    PremiumPurchaseTransaction_v3 purchase;
    purchase.timestamp = clock.UtcNow();
    purchase.AddPurchase(random.Guid(), productId, productId, isOnce, {});
    Apply(purchase);
  }

  PremiumPurchaseConfig bundle;
  SpecialOfferConfig offer;
  SpecialOfferList offers;
  SpecialOfferManager manager{offers, db(), clock};
  int changes = 0;
  // Declared after the manager and the counter, so it is destroyed before both.
  Connection counting = manager.SpecialOffersChanged.Connect([this] { ++changes; });
};

TEST_F(Offers, RunForTheirTime) {
  EXPECT_FALSE(RunsAfter(29));
  remote.Set("shop.bundles.enabled", false);
  EXPECT_FALSE(RunsAfter(1));
  remote.Set("shop.bundles.enabled", true);
  EXPECT_TRUE(RunsAfter(0));
  remote.Set("shop.bundles.enabled", false);  // one that runs still ends
  EXPECT_TRUE(RunsAfter(59));
  EXPECT_FALSE(RunsAfter(11));
  // The end is dated when the update notices it, 70 minutes after the start, and not at the full
  // hour.
  EXPECT_EQ(offer.GetEndDate(Live(), DateTime()), clock.UtcNow());
  remote.Set("shop.bundles.enabled", true);
  EXPECT_FALSE(RunsAfter(1));
  EXPECT_EQ(changes, 2);

  SpecialOfferHasBeenShownCondition shown;
  shown.offerConfig = &offer;
  shown.minutesDelayed = 2;
  // The delay counts from the end of the offer, which is one minute ago; the second minute follows
  // below.
  EXPECT_FALSE(GenericCondition(shown).Evaluate());
  clock.Advance(60);
  EXPECT_TRUE(GenericCondition(shown).Evaluate());

  offer.repeatable = true;
  EXPECT_TRUE(RunsAfter(0));
  SpecialOfferActiveCondition active;
  active.offerConfig = &offer;
  EXPECT_TRUE(GenericCondition(active).Evaluate());
  EXPECT_TRUE(RunsAfter(40));
  // A shorter duration also applies to an offer that is running: after 40 minutes this one is
  // over.
  remote.Set("offers.first.duration", 30.0);
  EXPECT_FALSE(RunsAfter(0));
}

TEST_F(Offers, EndForGoodWhenTheyAreBought) {
  offer.repeatable = true;
  EXPECT_TRUE(RunsAfter(30));
  clock.Advance(-20 * 60);  // the purchase seems to come before the offer
  Buy("bundle", false);
  EXPECT_FALSE(RunsAfter(0));
  // Ten hours later it still stays away, although it is repeatable.
  EXPECT_FALSE(RunsAfter(600));
}

TEST_F(Offers, NeverFloodTheLog) {
  offer.repeatable = true;
  for (const double minutes : {0.0, -5.0}) {
    remote.Set("offers.first.duration", minutes);
    // An offer without any duration must not begin, or it would write a start and an end again and
    // again.
    for (int frame = 0; frame < 600; ++frame) EXPECT_FALSE(RunsAfter(1));
  }
  EXPECT_EQ(db().LatestLiveTransaction(), 1u);

  remote.Set("offers.first.duration", 60.0);
  files.failAt = 0;
  EXPECT_FALSE(RunsAfter(0));
  files.failAt = -1;
  // After a failed write the manager waits before it tries again: six seconds are too few, twelve
  // are enough. The failed start is not announced as a change.
  EXPECT_FALSE(RunsAfter(0.1));
  EXPECT_EQ(changes, 0);
  EXPECT_TRUE(RunsAfter(0.1));
}

TEST_F(Offers, AreWorthLevels) {
  const auto& costs = config.Get<HeroManagementConfig>();
  const double xp = costs.GetAccumulatedXpCost(25), valor = costs.GetAccumulatedValorCost(25);
  EXPECT_EQ(GetWorthInLevels(costs, xp, valor), 25);
  EXPECT_EQ(GetWorthInLevels(costs, xp - 1, valor), 24);
  // The accumulated valor cost is the same from level 20 to 25, so a single point less drops the
  // worth to 19.
  EXPECT_EQ(GetWorthInLevels(costs, xp, valor - 1), 19);
  EXPECT_EQ(GetWorthInLevels(costs, 0, 0), 1);
  EXPECT_EQ(GetWorthInLevels(costs, 1e300, 1e300), 999);
}

TEST_F(Offers, PermanentBoostsFollowTheAccount) {
  const BoostManager& boosts = rules->boosts;
  Buy("unknown", true);
  Buy("manager", true);
  // The copy is taken before double_income is bought, so restoring it must take that boost away
  // and keep the manager.
  GameDatabase other = Live();
  other.statistics.databaseVersion = db().LatestLiveTransaction();
  EXPECT_FALSE(boosts.HasBoost(PremiumBoostType::DoubleIncome));
  Buy("double_income", true);
  EXPECT_TRUE(boosts.HasBoost(PremiumBoostType::DoubleIncome));

  ASSERT_TRUE(db().RestoreFromServer(std::move(other)));
  running->Boot();
  EXPECT_FALSE(boosts.HasBoost(PremiumBoostType::DoubleIncome));
  EXPECT_TRUE(boosts.HasBoost(PremiumBoostType::Manager_10h));
}

}  // namespace
}  // namespace morvane::rules
