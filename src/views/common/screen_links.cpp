#include "views/common/screen_links.h"

#include "ui/effects/effect_layer.h"
#include "ui/lifecycle.h"
#include "views/common/classes.h"

namespace morvane::views {

EnumNames NamesOf(ScreenLink) {
  static constexpr const char* names[] = {
      "None",
      "Dungeon",
      "Map",
      "Village",
      "UpgradeArea",
      "UpgradeWisp",
      "UpgradeCrystal",
      "Adventure",
      "Statistics",
      "CrystalRefill",
      "Heroes",
      "Hero",
      "HeroesCollection",
      "HeroesFusing",
      "HeroesDismiss",
      "HeroesVillageBuilding",
      "Summon",
      "GearShop",
      "VillageSiege",
      "VillageHunt",
      "HuntSelection",
      "Labyrinth",
      "LabyrinthShop",
      "Shop",
      "PermanentNoAds",
      "PermanentDoubleIncome",
      "PermanentManager",
      "SpecialOffer",
      "Shrines",
      "Settings",
  };
  static_assert(std::size(names) == static_cast<size_t>(ScreenLink::Settings) + 1);
  return MakeNames(names);
}

const ScreenLinks::Opener* ScreenLinks::Find(ScreenLink link) const {
  const auto found = openers_.find(link);
  return found == openers_.end() ? nullptr : &found->second;
}

static const ScreenLinks::Opener* FindOpener(ScreenLink link) {
  const ScreenLinks* links = ScreenLinks::Instance();
  return links ? links->Find(link) : nullptr;
}

bool CanOpen(ScreenLink link) { return FindOpener(link); }

void Open(ScreenLink link, const LinkRequest& request) {
  if (link == ScreenLink::None) return;
  if (const ScreenLinks::Opener* open = FindOpener(link)) return (*open)(request);
  const auto* config = Lifecycle::Instance()->Config().Find<CommonViewsConfig>();
  FXLayerManager* effects = FXLayerManager::Instance();
  if (config && effects) effects->ShowPopup(config->closedDoor.LocalizedText(), config->closedDoorText.LocalizedText());
}

}  // namespace morvane::views
