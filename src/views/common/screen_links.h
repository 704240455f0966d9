#pragma once
// Opens screens of other topics, which do not know each other:
//
//   Open(ScreenLink::GearShop);
//   Open(ScreenLink::Shop, {.anchor = ShopAnchor::Gems, .hidesNavigation = true});
//
// The library that has a screen says how it opens, once, when the game starts:
//
//   links.Add(ScreenLink::GearShop, [](const LinkRequest& request) { ... });
//
// and why it does not open yet, if that can be: buildings of the village show it.
#include <functional>
#include <map>
#include <optional>
#include <string>

#include "foundation/base/one.h"
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::views {

// Designers write them by name, as what a building of the village opens.
enum class ScreenLink : int32_t {
  None,
  // the three views of the main scene
  Dungeon,
  Map,
  Village,
  // the dungeon in which the player is
  UpgradeArea,
  UpgradeWisp,
  UpgradeCrystal,
  Adventure,
  Statistics,
  CrystalRefill,
  // heroes and gear
  Heroes,
  Hero,
  HeroesCollection,
  HeroesFusing,
  HeroesDismiss,
  HeroesVillageBuilding,
  Summon,
  GearShop,
  // other ways to play
  VillageSiege,
  VillageHunt,
  HuntSelection,
  Labyrinth,
  LabyrinthShop,
  // what is sold, and what videos give
  Shop,
  PermanentNoAds,
  PermanentDoubleIncome,
  PermanentManager,
  SpecialOffer,
  Shrines,
  Settings,
};
EnumNames NamesOf(ScreenLink);

// Where the premium shop begins.
enum class ShopAnchor : int32_t { None, Gems, Permanent };

// Each link reads what it needs.
struct LinkRequest {
  std::function<void()> closed = nullptr;  // the player has left the screen
  std::string id = {};                     // UpgradeArea, HuntSelection, SpecialOffer: which one
  ScreenLink building = ScreenLink::None;  // Village: the one to look at
  ShopAnchor anchor = ShopAnchor::None;    // Shop
  bool hidesNavigation = false;            // Shop
  HeroRef hero = nullptr;                  // Hero
  HeroList heroes = {};                    // Hero: to page through
  bool isOnlyToLook = false;               // Hero: not the player's own
};

class ScreenLinks : public One<ScreenLinks> {
 public:
  using Opener = std::function<void(const LinkRequest&)>;
  using Lock = std::function<std::optional<std::string>()>;  // the reason, or none when it is open
  void Add(ScreenLink link, Opener opener, Lock lock = nullptr) { doors_[link] = {std::move(opener), std::move(lock)}; }
  const Opener* Find(ScreenLink link) const;  // null when nobody has such a screen
  std::optional<std::string> WhyLocked(ScreenLink link) const;

 private:
  struct Door {
    Opener open;
    Lock lock;
  };
  std::map<ScreenLink, Door> doors_;
};

void Open(ScreenLink link, const LinkRequest& request = {});

}  // namespace morvane::views
