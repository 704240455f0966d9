#pragma once
// One purchase before the player's eyes, on a layer of its own that keeps fingers and the back key from all below it:
// the store's question, what went wrong, or the wait for the server. The purchase itself does not depend on it.
#include <functional>
#include <memory>

#include "foundation/text/text.h"
#include "services/store/premium_shop.h"
#include "ui/screens/screen_controller.h"
#include "views/common/notice_dialog.h"

namespace morvane::views {

class PurchaseFlow final : public Component, public One<PurchaseFlow> {
 public:
  void Begin(const PremiumPurchaseConfig& product, std::function<void(bool)> done);
  const TemplateRef<NoticeDialog>& ErrorScreen() const { return errorScreen_; }
  void Serialize(Archive& ar) override;

 private:
  void OnDestroy() override;
  void AskForTheStore(const StoreProduct& product);
  Routine Follow();
  Routine AwaitServer(double seconds);
  void End(bool isBought);

  Part<ScreenController> screens_;
  TemplateRef<NoticeDialog> storeScreen_, errorScreen_;
  LocalizableTextProperty firstTimeText_;
  TemplateRef<IScreen> syncScreen_;
  TemplateRef<NoticeDialog> delayedNotice_;  // paid, but the game cannot be saved

  std::shared_ptr<const Purchase> purchase_;
  std::function<void(bool)> done_;
};

}  // namespace morvane::views
