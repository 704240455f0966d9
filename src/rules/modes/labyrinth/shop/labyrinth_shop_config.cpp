#include "rules/modes/labyrinth/shop/labyrinth_shop_config.h"

#include <set>

#include "foundation/content/problems.h"

namespace morvane::rules {

void LabyrinthShopBaseItem::Serialize(Archive& ar) {
  ar.Id("itemId", itemId);
  ar("ancientCoinCost", ancientCoinCost);
  ar("gemCost", gemCost);
  ar("stockSize", stockSize);
  ar("headerText", headerText);
  ar("descriptionText", descriptionText);
  ar.Optional("sprite", sprite);
}

// ---- bundles

void LabyrinthShopItemReward::Serialize(Archive& ar) {
  LabyrinthShopBaseItem::Serialize(ar);
  ar("reward", reward);
}

void LabyrinthShopItemReward::Check(Problems& problems) const {
  if (ancientCoinCost != 0) problems.Add("ancientCoinCost", "would never be taken: bundles are paid in gems");
  CheckReward(problems, "reward", reward, 4);
}

// ---- heroes

void LabyrinthShopHeroItem::Check(Problems& problems) const {
  if (gemCost != 0) problems.Add("gemCost", "would never be taken: heroes are paid in ancient coins");
}

const HeroConfig* LabyrinthShopSummonPoolItem::ChooseHero(Random& random) const {
  return summoningPoolHeroList ? summoningPoolHeroList->RollRandom(random) : nullptr;
}

void LabyrinthShopSummonPoolItem::Serialize(Archive& ar) {
  LabyrinthShopBaseItem::Serialize(ar);
  ar("summoningPoolHeroList", summoningPoolHeroList);
}

void LabyrinthShopSummonSpecificItem::Serialize(Archive& ar) {
  LabyrinthShopBaseItem::Serialize(ar);
  ar("heroConfig", heroConfig);
}

// ---- the shop

void LabyrinthShopConfig::Serialize(Archive& ar) {
  ar("numberOfDaysUntilReset", numberOfDaysUntilReset);
  ar("restockGemCost", restockGemCost);
  ar("offers", offers);
}

void LabyrinthShopConfig::Check(Problems& problems) const {
  if (numberOfDaysUntilReset < 1) problems.Add("numberOfDaysUntilReset", "must be 1 at least");
  std::set<std::string_view> ids;
  for (const auto& offer : offers) {
    if (!ids.insert(offer->itemId).second) problems.Add("offers", "two have the id " + offer->itemId);
    if (!offer->Image()) problems.Add("offers", offer->itemId + " has no picture");
  }
}

}  // namespace morvane::rules
