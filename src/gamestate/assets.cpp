#include "gamestate/assets.h"

#include "gamestate/currency_config.h"
#include "gamestate/gear_config.h"
#include "gamestate/hero_tables.h"
#include "gamestate/premium_products.h"
#include "gamestate/reward_config.h"

namespace morvane::gamestate {

AssetClasses GamestateAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<CurrencyConfig>("CurrencyConfig"),
      AssetClassOf<CurrencyAndItemConfig>("CurrencyAndItemConfig"),
      AssetClassOf<DynamicRewardConfig>("DynamicRewardConfig"),
      AssetClassOf<GearItemConfig>("GearItemConfig"),
      AssetClassOf<GearMainConfig>("GearMainConfig"),
      AssetClassOf<HeroTables>("HeroTables"),
      AssetClassOf<PremiumProducts>("PremiumProducts"),
      AssetClassOf<PremiumPurchaseConfig>("PremiumPurchaseConfig"),
      AssetClassOf<RewardConfig>("RewardConfig"),
  };
  return classes;
}

}  // namespace morvane::gamestate
