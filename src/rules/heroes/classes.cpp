#include "rules/heroes/classes.h"

#include "rules/heroes/characters.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/roster/hero_management_config.h"
#include "rules/heroes/shop/gear_shop_config.h"
#include "rules/heroes/summon/summoning_config.h"

namespace morvane::rules {

AssetClasses HeroAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<Characters>("Characters"),
      AssetClassOf<HeroManagementConfig>("HeroManagementConfig"),
      AssetClassOf<SummoningConfig>("SummoningConfig"),
      AssetClassOf<SummoningPoolConfig>("SummoningPoolConfig"),
      AssetClassOf<SummonPoolHeroListAsset>("SummonPoolHeroListAsset"),
      AssetClassOf<GearDropConfig>("GearDropConfig"),
      AssetClassOf<GearShopConfig>("GearShopConfig"),
  };
  return classes;
}

}  // namespace morvane::rules
