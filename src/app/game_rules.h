#pragma once
// The rules of the game over one configuration, with what they remember. The boot makes them, and makes them anew when
// other progress has been restored.
#include "rules/dungeon/dungeons.h"
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/shop/gear_shop_manager.h"

namespace morvane::app {

struct GameRules {
  GameRules(const MainConfig& config, TransactionDBManager& database, const Clock& clock, Random& random)
      : gear(config, database),
        heroes(config, gear),
        gearShop(config, database, random, clock),
        dungeons(config, database, clock, random) {}

  GearManager gear;
  HeroManager heroes;
  GearShopManager gearShop;
  Dungeons dungeons;
};

}  // namespace morvane::app
