#include "views/heroes/gear/gear_detail_screen.h"

#include "gamestate/transactions/heroes.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_equip.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"

namespace morvane::views {

void OpenGearDetail(GearToShow what) {
  std::erase(what.all, nullptr);
  const IScreen* top = Menu().GetCurrentScreen();
  if (auto* open = top ? top->Object().Get<GearDetailScreen>() : nullptr; open && !open->IsClosing()) {
    return open->Show(std::move(what));
  }
  Menu().PushScreen(HeroScreens().gearDetailScreen, std::move(what));
}

static void Explain(TemplateRef<MessageBoxScreenFx> notice) {
  if (auto* effects = FXLayerManager::Instance()) effects->ShowPopup(notice);
}

void GearDetailScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(levelUpBtn_->Clicked, [this] { OpenGearUpgrade(config.item); });
    Listen(levelUpBtn_->DisabledClicked, [this] { Explain(config.item->isRefined ? maxLevel_ : needsRefinement_); });
    Listen(refineBtn_->Clicked, [this] { OpenGearRefine(config.item); });
    Listen(refineBtn_->DisabledClicked, [this] { Explain(refinementOnlyOnce_); });
    Listen(enchantBtn_->Clicked, [this] { OpenGearEnchant(config.item); });
    Listen(enchantBtn_->DisabledClicked, [this] { SayWhyNotEnchanted(); });
    Listen(scrapBtn_->Clicked, [this] {
      OpenGearDismantle(config.item, [screen = Ref(this)](bool isDismantled) {
        if (isDismantled && screen) screen->Close();  // a second finger may have closed it before
      });
    });
    Listen(equipBtn_->Clicked, [this] {
      const OwnedGear* item = Rules().gear.Find(config.item->instanceId);
      if (!item) return;
      const GearSlotType slot = item->type->slot;
      const HeroRef owner = config.owner;
      Close();
      OpenGearSwap(slot, owner);
    });
    Listen(unequipBtn_->Clicked, [this] { TakeOff(); });
    Listen(prevBtn_->Clicked, [this] { Page(-1); });
    Listen(nextBtn_->Clicked, [this] { Page(1); });
    for (StatefulButton* button : {prevBtn_.Get(), nextBtn_.Get()}) button->Object().SetActive(config.all.size() > 1);
  }
  ShowItem();
}

bool GearDetailScreen::IsReadyToEnchant() const {
  const OwnedGear* item = Rules().gear.Find(config.item->instanceId);
  return item && config.item->isRefined && config.item->level >= item->rarity->GetMaxLevel(true);
}

void GearDetailScreen::ShowItem() {
  const GearManager& gear = Rules().gear;
  const GearData& item = *config.item;
  const OwnedGear* owned = gear.Find(item.instanceId);
  gearHeader_->OnShow(config.item);
  gearCard_->OnHide();
  gearCard_->OnShow(config.item);
  gearStatsUi_->OnShow(config.item);
  gearOwnerView_->OnShow(item);

  unequipBtn_->Object().SetActive(!config.owner && owned && owned->owner);
  equipBtn_->Object().SetActive(config.owner != nullptr);
  levelUpBtn_->SetState(!owned || item.level < owned->rarity->GetMaxLevel(item.isRefined));
  refineBtn_->SetState(!item.isRefined);
  enchantBtn_->SetState(IsReadyToEnchant());

  levelUpBtnHighlight_->SetActive(ShouldShowLevelUpBadge(gear, item));
  refineBtnHighlight_->SetActive(ShouldShowRefinementBadge(gear, item));
  enchantBtnHighlight_->SetActive(ShouldShowEnchantmentBadge(gear, item));
  const bool hasBetter = config.owner && owned && HasAvailableItemForSlot(gear, owned->type->slot, *config.owner);
  equipBtnHighlight_->SetActive(hasBetter);
}

void GearDetailScreen::Show(GearToShow what) {
  config = std::move(what);
  ShowItem();
}

void GearDetailScreen::OnHide(bool lastTime) {
  if (!lastTime) return;  // it is seen below the screens that it opens
  gearCard_->OnHide();
  gearStatsUi_->OnHide();
}

void GearDetailScreen::Page(int steps) {
  const auto found = std::ranges::find_if(
      config.all, [this](const GearRef& item) { return item->instanceId == config.item->instanceId; });
  const auto count = static_cast<int>(config.all.size());
  const int index = found == config.all.end() ? 0 : static_cast<int>(found - config.all.begin());
  config.item = config.all[static_cast<size_t>((index + steps + count) % count)];
  ShowItem();
}

void GearDetailScreen::TakeOff() {
  GearManager& gear = Rules().gear;
  const OwnedGear* item = gear.Find(config.item->instanceId);
  if (item && item->owner && UnEquip(gear, HeroData(*item->owner), item->type->slot)) ShowItem();
}

void GearDetailScreen::SayWhyNotEnchanted() const {
  Explain(config.item->isRefined ? enchantRequiresMaxLevel_ : enchantRequiresRefinement_);
}

void GearDetailScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("prevBtn", prevBtn_);
  ar("nextBtn", nextBtn_);
  ar("levelUpBtn", levelUpBtn_);
  ar("refineBtn", refineBtn_);
  ar("enchantBtn", enchantBtn_);
  ar("scrapBtn", scrapBtn_);
  ar("equipBtn", equipBtn_);
  ar("unequipBtn", unequipBtn_);
  ar("gearHeader", gearHeader_);
  ar("gearCard", gearCard_);
  ar("gearStatsUi", gearStatsUi_);
  ar("gearOwnerView", gearOwnerView_);
  ar("levelUpBtnHighlight", levelUpBtnHighlight_);
  ar("refineBtnHighlight", refineBtnHighlight_);
  ar("enchantBtnHighlight", enchantBtnHighlight_);
  ar("equipBtnHighlight", equipBtnHighlight_);
  ar("maxLevel", maxLevel_);
  ar("needsRefinement", needsRefinement_);
  ar("refinementOnlyOnce", refinementOnlyOnce_);
  ar("enchantRequiresMaxLevel", enchantRequiresMaxLevel_);
  ar("enchantRequiresRefinement", enchantRequiresRefinement_);
}

}  // namespace morvane::views
