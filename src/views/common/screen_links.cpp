#include "views/common/screen_links.h"

#include "foundation/base/log.h"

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
  const auto found = doors_.find(link);
  return found == doors_.end() ? nullptr : &found->second.open;
}

std::optional<std::string> ScreenLinks::WhyLocked(ScreenLink link) const {
  const auto found = doors_.find(link);
  return found == doors_.end() || !found->second.lock ? std::nullopt : found->second.lock();
}

void Open(ScreenLink link, const LinkRequest& request) {
  if (link == ScreenLink::None) return;
  if (const ScreenLinks::Opener* open = ScreenLinks::Instance()->Find(link)) return (*open)(request);
  Logger("ScreenLinks").Error("Nobody opens " + std::string(NameOf(link)));
}

}  // namespace morvane::views
