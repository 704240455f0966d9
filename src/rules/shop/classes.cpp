#include "rules/shop/classes.h"

#include "rules/shop/offers/offer_conditions.h"
#include "rules/shop/videos/ad_config.h"

namespace morvane::rules {

AssetClasses ShopAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<AdConfig>("AdConfig"),
      AssetClassOf<AdBubbleConfig>("AdBubbleConfig"),
      AssetClassOf<SpecialOfferList>("SpecialOfferList"),
      AssetClassOf<SpecialOfferConfig>("SpecialOfferConfig"),
  };
  return classes;
}

Kinds ShopConditions() {
  static const Kind kinds[] = {
      KindOf<ICondition, SpecialOfferActiveCondition>("SpecialOfferActiveCondition",
                                                      "32995C50-A34C-4215-920A-79F265BC1D70"),
      KindOf<ICondition, SpecialOfferHasBeenShownCondition>("SpecialOfferHasBeenShownCondition",
                                                            "0D8B4BA0-0CA9-4332-BC23-D249F72A5DE8"),
      KindOf<ICondition, PointInLifetimeCondition>("PointInLifetimeCondition", "D096B7D0-D279-4584-B556-C33CBC510705"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::rules
