#include "views/heroes/gear/gear_inventory_screen.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_filter.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenGearInventory() { Menu().PushScreen(HeroScreens().gearInventoryScreen); }

// An item that changes keeps its place among the others while the player looks after them.
void GearInventory::OnShow(bool firstTime) {
  const GearManager& gear = Rules().gear;
  if (firstTime) {
    Listen(dismantleBtn_->Clicked, [] { OpenGearDismantle(); });
    items_ = GearFilter(gear).FilterByEquipped().OrderByDefault().Get();
    const std::vector<GearRef> free = GearFilter(gear).FilterByNoOwner().OrderByDefault().Get();
    items_.insert(items_.end(), free.begin(), free.end());
  }
  std::erase_if(items_, [&gear](const GearRef& item) { return !gear.Find(item->instanceId); });
  noGear_->SetActive(items_.empty());
  const auto worn = std::ranges::count_if(
      items_, [&gear](const GearRef& item) { return gear.Find(item->instanceId)->owner != nullptr; });
  divider_->SetActive(worn > 0 && worn < std::ssize(items_));
  dismantleBtn_->SetState(!gear.Free().empty());
  ShowSections();
}

void GearInventory::ShowSections() {
  const auto show = [this](LongList<GearCard>& list, SceneObject& container, bool isWorn) {
    std::vector<GearRef> section;
    std::ranges::copy_if(items_, std::back_inserter(section), [isWorn](const GearRef& item) {
      return isWorn == (Rules().gear.Find(item->instanceId)->owner != nullptr);
    });
    const size_t count = section.size();
    list.Show(gearCardPrefab_, container, count, [this, section = std::move(section)](GearCard& card, size_t index) {
      card.OnShow(section[index]);
      return card.Clicked.Connect([this](const GearRef& tapped) { OpenGearDetail({.item = tapped, .all = items_}); });
    });
  };
  show(worn_, *gearEquippedContainer_, true);
  show(free_, *gearUnEquippedContainer_, false);
}

// The sheet on which an item is improved leaves its card in sight.
void GearInventory::Update() {
  const uint64_t revision = Rules().db.Revision();
  if (std::exchange(shownRevision_, revision) == revision) return;
  const auto refresh = [](GearCard& card, size_t) { card.UpdateInfo(true); };
  worn_.Each(refresh);
  free_.Each(refresh);
}

void GearInventory::OnHide(bool lastTime) {
  if (!lastTime) return;
  worn_.Clear();
  free_.Clear();
}

void GearInventory::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("dismantleBtn", dismantleBtn_);
  ar("gearCardPrefab", gearCardPrefab_);
  ar("gearEquippedContainer", gearEquippedContainer_);
  ar("gearUnEquippedContainer", gearUnEquippedContainer_);
  ar("divider", divider_);
  ar("noGear", noGear_);
}

}  // namespace morvane::views
