#include "views/shop/purchases/purchase_flow.h"

#include "engine/scene/scene_object.h"
#include "foundation/time/session.h"
#include "services/backend/backend.h"
#include "services/store/house_store.h"
#include "ui/screens/back_button.h"

namespace morvane::views {

static constexpr double kUnnoticed = 0.3;  // seconds of waiting that need no screen
static constexpr double kPatience = 20;    // after which the player plays on, while the purchase waits by itself

static void HurryServer(bool hurry) { Backend::Instance()->sync.SetFastSyncMode(hurry); }

void PurchaseFlow::Begin(const PremiumPurchaseConfig& product, std::function<void(bool)> done) {
  done_ = std::move(done);
  IdleRewardManager::Instance()->BlockIdleReward();
  Keep(BackButtonStack::Instance()->AddCallbackAboveMenus(Object(), [] {}));
  if (HouseStore* store = HouseStore::Instance()) {
    Listen(store->Asked, [this](const StoreProduct& asked) { AskForTheStore(asked); });
  }
  purchase_ = PremiumShopContext::Instance()->InitiatePurchase(product);
  Run(Follow());
}

// A phone's store has a box of its own, for which the player leaves the game. Ours borrows one, and says the first time
// what its gems do to the game.
void PurchaseFlow::AskForTheStore(const StoreProduct& product) {
  IdleRewardManager::Instance()->UnblockIdleReward();
  const InventoryPremiumPurchases& bought = TransactionDBManager::Instance()->Live().inventory.premiumPurchases;
  const bool isFirst = bought.consumables.empty() && bought.nonConsumables.empty();
  screens_->PushScreen(storeScreen_, {.text = isFirst ? firstTimeText_.LocalizedText() : ""},
                       [id = product.id](bool buys) {
                         HouseStore::Instance()->Reply(id, buys ? HouseStore::Answer::Buy : HouseStore::Answer::Cancel);
                       });
}

Routine PurchaseFlow::Follow() {
  co_await Until([this] { return purchase_->state != Purchase::State::Asked; });
  if (purchase_->state == Purchase::State::Failed) {
    screens_->PushScreen(errorScreen_, {.text = purchase_->failure}, [this](bool) { End(false); });
    co_return;
  }
  if (purchase_->state == Purchase::State::Paid) {
    // It opens behind the box that tells of the refusal. By the time it is read, the purchase may have arrived.
    screens_->PushScreen(delayedNotice_, {}, [this](bool) { End(purchase_->state != Purchase::State::Paid); });
    co_return;
  }
  HurryServer(true);
  co_await AwaitServer(kUnnoticed);
  if (purchase_->state != Purchase::State::Confirmed) screens_->PushScreen(syncScreen_);
  co_await AwaitServer(kPatience - kUnnoticed);
  End(true);
}

Routine PurchaseFlow::AwaitServer(double seconds) {
  const Clock& clock = *Clock::Instance();
  const double end = clock.SteadySeconds() + seconds;
  co_await Until([&] { return purchase_->state == Purchase::State::Confirmed || clock.SteadySeconds() >= end; });
}

void PurchaseFlow::End(bool isBought) {
  Object().Destroy();
  done_(isBought);
}

// Also when the scene ends in the middle of it.
void PurchaseFlow::OnDestroy() {
  if (!purchase_) return;
  HurryServer(false);
  IdleRewardManager::Instance()->UnblockIdleReward();
  if (HouseStore* store = HouseStore::Instance())
    store->Reply(purchase_->product->productId, HouseStore::Answer::Cancel);
}

void PurchaseFlow::Serialize(Archive& ar) {
  ar("screens", screens_);
  ar("storeScreen", storeScreen_);
  ar("firstTimeText", firstTimeText_);
  ar("errorScreen", errorScreen_);
  ar("syncScreen", syncScreen_);
  ar("delayedNotice", delayedNotice_);
}

}  // namespace morvane::views
