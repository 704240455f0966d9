#include "rules/heroes/reward_creation.h"

#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/shop/gear_shop_config.h"

namespace morvane::rules {

// Any item, or one of the next lower rarity that has any.
static std::vector<const GearItemConfig*> PickGearNearRarity(const GearMainConfig& gear, GearRarity rarity,
                                                             Random& random) {
  auto types = PickGearTypes(gear, rarity, 1, random);
  return !types.empty() || rarity <= GearRarity::Crude ? types
                                                       : PickGearNearRarity(gear, ShiftRarity(rarity, -1), random);
}

void AddToRewardsContainer(RewardsContainer& bundle, const RewardConfig& reward, const MainConfig& config,
                           const GameDatabase& db, Random& random) {
  for (const ItemReward& item : reward.itemRewards) bundle.AddReward(ItemAmount{item.itemType, item.amount});
  for (const CurrencyReward& currency : reward.currencyRewards) {
    bundle.AddCurrency(db, currency.currencyType, currency.amount);
  }
  for (const HardCurrencyReward& gems : reward.hardCurrencyRewards) {
    bundle.AddReward(HardCurrencyAmount{gems.currencyType, gems.amount});
  }
  for (const HeroReward& hero : reward.heroRewards) {
    bundle.AddReward(HeroData(random.Guid(), hero.heroId, hero.level, hero.rarity));
  }
  for (const GearDynamicReward& gear : reward.gearDynamicRewards) {
    const GearRarity rarity = ShiftRarity(config.Get<GearShopConfig>().GetUnlockedRarity(db), gear.rarityShift);
    for (const GearItemConfig* type : PickGearNearRarity(config.Get<GearMainConfig>(), rarity, random)) {
      bundle.AddReward(type->GenerateGearData(random));
    }
  }
  for (const AssetRef<GearItemConfig>& type : reward.gearSpecificRewards) {
    bundle.AddReward(type->GenerateGearData(random));
  }
}

RewardsContainer CreateRewardsContainer(const RewardConfig& reward, const MainConfig& config, const GameDatabase& db,
                                        Random& random) {
  RewardsContainer bundle;
  AddToRewardsContainer(bundle, reward, config, db, random);
  return bundle;
}

}  // namespace morvane::rules
