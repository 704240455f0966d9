#include "views/modes/labyrinth/shop/shop_screen.h"

#include "engine/scene/world.h"
#include "foundation/base/context_store.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "views/common/return_records.h"

namespace morvane::views {

// ---- the shelves

void LabyrinthShopScreen::OnShow(bool firstTime) {
  if (firstTime) {
    restockBtn_->Text()->SetText(LabyrinthShop().config.restockGemCost);
    Listen(restockBtn_->Clicked, [this] { OfferRestock(); });
    Listen(shopNavigationSubUi_->OnScreenChange, [this] { Close(); });
    FillShelves();
  }
  RenewWhenDue();
  ShowOffers();
}

void LabyrinthShopScreen::FillShelves() {
  for (const AssetRef<LabyrinthShopBaseItem>& offer : LabyrinthShop().config.offers) {
    const bool isHero = dynamic_cast<const LabyrinthShopHeroItem*>(offer.Get());
    StatefulButton& button = entries_.Add(entryTemplate_, isHero ? *heroShelf_ : *rewardShelf_).Button();
    button.element.OverrideInterfaceId(offer->itemId);
    const auto ask = [this, offer] { AskToBuy(*offer); };
    Listen(button.Clicked, ask);
    Listen(button.DisabledClicked, ask);  // the box tells more about it
  }
}

void LabyrinthShopScreen::ShowOffers() {
  const auto& offers = LabyrinthShop().config.offers;
  for (size_t i = 0; i < offers.size(); ++i) entries_.All()[i]->OnShow(*offers[i]);
}

void LabyrinthShopScreen::Update() {
  if (entries_.All().empty()) return;
  if (Controller().GetCurrentScreen() == this) RenewWhenDue();
  shopRefreshDateText_->Show(LabyrinthShop().GetShopRefreshTimeSpan());
}

// A renewal that could not be stored is not tried again for a minute.
void LabyrinthShopScreen::RenewWhenDue() {
  const double now = GetWorld().time.realNow;
  if (LabyrinthShop().IsShopStillValid() || now < nextRenewal_) return;
  LabyrinthShop().UpdateShopStock();
  if (!LabyrinthShop().IsShopStillValid()) nextRenewal_ = now + 60;
  ShowOffers();
}

void LabyrinthShopScreen::OfferRestock() {
  AskForGems(restockScreen_, {.gemCost = LabyrinthShop().config.restockGemCost}, [screen = Ref(this)] {
    if (LabyrinthShop().TriggerRestockViaGems() && screen) screen->ShowOffers();
  });
}

// ---- buying

// He steps out of the portal, and then the shop opens again.
static void Present(const HeroData& hero) {
  ContextConfigStore& records = *ContextConfigStore::Instance();
  records.StoreConfig(ShopReturnConfig{ScreenLink::LabyrinthShop});
  records.StoreConfig(SummonContextConfig{.returnScene = Lifecycle::Instance()->State(),
                                          .type = SummonType::AncientCoin,
                                          .heroes = {std::make_shared<HeroData>(hero)}});
  LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Summoning); });
}

static void Buy(const LabyrinthShopBaseItem& offer) {
  if (const auto* summoning = dynamic_cast<const LabyrinthShopHeroItem*>(&offer)) {
    if (const std::optional<HeroData> hero = LabyrinthShop().Purchase(*summoning)) Present(*hero);
  } else if (const auto* bundle = dynamic_cast<const LabyrinthShopItemReward*>(&offer)) {
    if (std::optional<RewardsContainer> rewards = LabyrinthShop().Purchase(*bundle))
      ShowRewardScreen(std::move(*rewards));
  }
}

void LabyrinthShopScreen::AskToBuy(const LabyrinthShopBaseItem& offer) {
  Menu().PushScreen(confirmScreen_, {&offer}, [&offer](bool wantsIt) {
    if (wantsIt) Buy(offer);
  });
}

void LabyrinthShopScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("shopRefreshDateText", shopRefreshDateText_);
  ar("restockBtn", restockBtn_);
  ar("shopNavigationSubUi", shopNavigationSubUi_);
  ar("heroShelf", heroShelf_);
  ar("rewardShelf", rewardShelf_);
  ar("entryTemplate", entryTemplate_);
  ar("confirmScreen", confirmScreen_);
  ar("restockScreen", restockScreen_);
}

}  // namespace morvane::views
