#include "views/heroes/gear_inventory_screen.h"

#include <set>

#include "rules/heroes/gear/gear_filter.h"
#include "ui/screen_controller.h"
#include "views/heroes/screens.h"

namespace morvane::views {

void OpenGearInventory() { ScreenController::MenuInstance()->PushScreen(HeroScreens().gearInventoryScreen); }

void GearInventory::OnShow(bool firstTime) {
  if (firstTime) Listen(dismantleBtn_->Clicked, [] { OpenGearDismantle(); });
  Refresh();
  fill_ = Run(Fill());
}

// Those that are not there yet. It goes on where a screen above interrupted it.
Routine GearInventory::Fill() {
  const GearManager& gear = *GearManager::Instance();
  std::vector<GearRef> items = GearFilter(gear).FilterByEquipped().OrderByDefault().Get();
  const std::vector<GearRef> free = GearFilter(gear).FilterByNoOwner().OrderByDefault().Get();
  items.insert(items.end(), free.begin(), free.end());
  noGear_->SetActive(items.empty());
  std::set<std::string> shown;
  gearEntries_.Each([&shown](GearCard& card) { shown.insert(card.Item()->instanceId); });
  FrameShare share;
  for (const GearRef& item : items) {
    if (shown.contains(item->instanceId)) continue;
    Add(item);
    if (!share.IsUsedUp()) continue;
    co_await NextFrame();
    share.Begin();
  }
}

static bool IsWorn(const GearData& item) {
  const OwnedGear* owned = GearManager::Instance()->Find(item.instanceId);
  return owned && owned->owner;
}

void GearInventory::Add(const GearRef& item) {
  SceneObject& section = IsWorn(*item) ? *gearEquippedContainer_ : *gearUnEquippedContainer_;
  gearEntries_.Add(gearCardPrefab_, section, [this](const GearRef& tapped) { OpenDetail(tapped); }).OnShow(item);
}

void GearInventory::Refresh() {
  gearEntries_.RemoveIf([](GearCard& card) { return !GearManager::Instance()->Find(card.Item()->instanceId); });
  gearEntries_.Each([this](GearCard& card) {
    SceneObject& section = IsWorn(*card.Item()) ? *gearEquippedContainer_ : *gearUnEquippedContainer_;
    if (card.Object().Parent() != &section) card.Object().SetParent(section);
    card.UpdateInfo(false);
  });
}

void GearInventory::OpenDetail(const GearRef& item) const {
  GearToShow what{.item = item};
  gearEntries_.Each([&what](GearCard& card) { what.all.push_back(card.Item()); });
  OpenGearDetail(std::move(what));
}

void GearInventory::OnHide(bool lastTime) {
  fill_.Stop();
  if (lastTime) gearEntries_.Clear();
}

void GearInventory::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("dismantleBtn", dismantleBtn_);
  ar("gearCardPrefab", gearCardPrefab_);
  ar("gearEquippedContainer", gearEquippedContainer_);
  ar("gearUnEquippedContainer", gearUnEquippedContainer_);
  ar("noGear", noGear_);
}

}  // namespace morvane::views
