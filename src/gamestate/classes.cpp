#include "gamestate/classes.h"

#include "gamestate/rewards/reward_config.h"
#include "gamestate/tables/currency_config.h"
#include "gamestate/tables/gear_config.h"
#include "gamestate/tables/hero_tables.h"
#include "gamestate/tables/premium_products.h"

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
