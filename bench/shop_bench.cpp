// What offers, bubbles and shrines cost in the whole game: in each frame, and when a screen opens.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "gamestate/transactions/boosts.h"
#include "gamestate/transactions/purchases.h"
#include "measured_game.h"
#include "rules/shop/offers/offer_conditions.h"
#include "rules/shop/offers/offer_manager.h"
#include "rules/shop/videos/video_boosts.h"
#include "ui/screens/screen_controller.h"

namespace morvane::app {
namespace {

struct Visit : MeasuredGame {
  Visit() { Play(300); }
};

// Twenty offers that wait, each for the last of its four conditions, for a player who has bought fifty other things.
void WaitingOffers(benchmark::State& state) {
  Visit visit;
  for (int i = 0; i < 50; ++i) {
    PremiumPurchaseTransaction_v3 purchase;
    purchase.AddPurchase(std::to_string(i), "gems_1200_sale", "gems_1200_sale", false, {});
    visit.Apply(purchase);
  }
  std::array<SpecialOfferConfig, 20> offers;
  SpecialOfferList list;
  for (SpecialOfferConfig& offer : offers) {
    offer.offerId = "offer_number_" + std::to_string(list.specialOfferList.size());
    offer.purchaseConfig = visit.game->content.Find<PremiumPurchaseConfig>("beginner_bundle");
    SpecialOfferActiveCondition alone;
    alone.offerConfig = &offers.front();
    alone.shouldBe = BooleanComparator::isFalse;
    offer.startConditionList.Add(alone);
    for (const double minutes : {0.0, 0.0, 1e6}) {
      PointInLifetimeCondition age;
      age.minutesInLifetime = minutes;
      offer.startConditionList.Add(age);
    }
    list.specialOfferList.emplace_back(&offer);
  }
  SpecialOfferManager manager(list, visit.game->database, visit.clock);
  manager.Update();
  const long before = allocations;
  for (auto _ : state) manager.Update();
  if (allocations > before) state.SkipWithError("waiting offers allocate");
}
BENCHMARK(WaitingOffers)->Unit(benchmark::kMicrosecond);

// With its first frame, which is drawn.
void OpenOfferScreen(benchmark::State& state) {
  Visit visit;
  for (auto _ : state) {
    Open(ScreenLink::SpecialOffer, {.id = "beginner_offer"});
    visit.game->engine.Frame(1 / 60.f);
    state.PauseTiming();
    visit.game->engine.renderer.Read();
    Menu().PopAllScreens();
    visit.Play(40);
    state.ResumeTiming();
  }
}
BENCHMARK(OpenOfferScreen)->Unit(benchmark::kMillisecond)->Iterations(50);

// The main scene with all schedulers and an offer running; with 1, behind the shrines. A frame in which no second
// passes is a quiet one.
void QuietShop(benchmark::State& state) {
  Visit visit;
  visit.Apply(TimedEventsStartTransaction{"beginner_offer", ToUnixtime(visit.clock.UtcNow())});
  if (!ExtendBoost(*visit.game->rules, GlobalBoostType::Boost_Cash, BoostPlace::Shrine)) return;
  visit.Play(8 * 3600);
  if (state.range(0)) Open(ScreenLink::Shrines);
  visit.Play(120);
  const long before = allocations;
  for (auto _ : state) visit.game->engine.Frame(0, false);
  if (allocations > before) state.SkipWithError("a quiet frame allocates");
}
BENCHMARK(QuietShop)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond)->Iterations(2000);

}  // namespace
}  // namespace morvane::app
