#include "rules/heroes/gear/gear_upgrades.h"

#include <algorithm>

#include "foundation/base/to_int.h"
#include "gamestate/transactions/gear.h"
#include "gamestate/transactions/split.h"
#include "rules/heroes/gear/gear_filter.h"
#include "rules/heroes/still_stored.h"

namespace morvane::rules {

static bool HasGems(const GearManager& gear, int32_t amount) {
  return gear.db.Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems) >= amount;
}

// ---- level

UpgradeResults CanUpgrade(const GearManager& gear, const GearData& item) {
  const OwnedGear* now = gear.Find(item.instanceId);
  if (!now) return UpgradeResults::FAIL_NOT_STORED;
  if (now->data->level >= now->rarity->GetMaxLevel(now->data->isRefined)) {
    return now->data->isRefined ? UpgradeResults::FAIL_MAX_LEVEL : UpgradeResults::FAIL_MAX_LEVEL_REFINE;
  }
  const bool canPay = now->rarity->GetUpgradeCost(now->data->level).PassesCosts(gear.db.Live());
  return canPay ? UpgradeResults::OK : UpgradeResults::FAIL_COSTS;
}
UpgradeResults TriggerUpgradeGear(GearManager& gear, const GearData& item) {
  const UpgradeResults result = CanUpgrade(gear, item);
  if (result != UpgradeResults::OK) return result;
  const OwnedGear* now = gear.Find(item.instanceId);
  const int32_t level = now->data->level;
  const GearUpgradeTransaction upgrade{item.instanceId, level + 1, now->rarity->GetUpgradeCost(level)};
  return gear.db.ApplyTransaction(upgrade) ? UpgradeResults::OK : UpgradeResults::FAIL_NOT_STORED;
}

// ---- refinement

RefineResults CanRefine(const GearManager& gear, const GearData& item) {
  const OwnedGear* now = gear.Find(item.instanceId);
  if (!now) return RefineResults::FAIL_NOT_STORED;
  if (now->data->isRefined) return RefineResults::FAIL_ALREADY_REFINED;
  return HasGems(gear, now->rarity->refinementCost) ? RefineResults::OK : RefineResults::FAIL_MISSING_GEMS;
}
RefineResults TriggerRefineGear(GearManager& gear, const GearData& item) {
  const RefineResults result = CanRefine(gear, item);
  if (result != RefineResults::OK) return result;
  const GearRefineTransaction refinement{item.instanceId, gear.Find(item.instanceId)->rarity->refinementCost};
  return gear.db.ApplyTransaction(refinement) ? RefineResults::OK : RefineResults::FAIL_NOT_STORED;
}

// ---- enchantment

EnchantmentResults CanEnchant(const GearManager& gear, const GearData& item) {
  const OwnedGear* now = gear.Find(item.instanceId);
  if (!now || gear.config.gearEnchantmentConfig.empty()) return EnchantmentResults::FAIL_NOT_STORED;
  if (!now->data->isRefined) return EnchantmentResults::FAIL_NOT_REFINED;
  if (!HasGems(gear, now->rarity->GetEnchantmentCost(now->data->IsEnchanted()))) {
    return EnchantmentResults::FAIL_MISSING_GEMS;
  }
  return now->data->level < now->rarity->maxLevelRefined ? EnchantmentResults::FAIL_NOT_MAX_LEVEL
                                                         : EnchantmentResults::OK;
}
EnchantmentResults TriggerEnchantGear(GearManager& gear, const GearData& item, Random& random) {
  const EnchantmentResults result = CanEnchant(gear, item);
  if (result != EnchantmentResults::OK) return result;
  const OwnedGear* now = gear.Find(item.instanceId);
  const bool isReroll = now->data->IsEnchanted();
  const GearEnchantmentConfig& kind = gear.config.GetRandomEnchantmentConfig(random);
  const int32_t step = kind.RollRandomStep(random);
  const GearEnchantTransaction enchantment{item.instanceId,
                                           now->rarity->GetEnchantmentCost(isReroll),
                                           isReroll,
                                           {{kind.heroAttributeType, kind.GetEffectValue(step), step}}};
  return gear.db.ApplyTransaction(enchantment) ? EnchantmentResults::OK : EnchantmentResults::FAIL_NOT_STORED;
}

// ---- hints

bool ShouldShowLevelUpBadge(const GearManager& gear, const GearData& item) {
  return CanUpgrade(gear, item) == UpgradeResults::OK;
}
bool ShouldShowRefinementBadge(const GearManager& gear, const GearData& item) {
  const OwnedGear* now = gear.Find(item.instanceId);
  return now && now->data->level >= now->rarity->maxLevel && CanRefine(gear, item) == RefineResults::OK;
}
bool ShouldShowEnchantmentBadge(const GearManager& gear, const GearData& item) {
  return !item.IsEnchanted() && CanEnchant(gear, item) == EnchantmentResults::OK;
}

// ---- taken apart

bool IsDear(const GearManager& gear, const GearData& item) {
  const OwnedGear* now = gear.Find(item.instanceId);
  const bool isEpic = now && now->type->rarity == GearRarity::Epic;
  return isEpic || item.level > 1 || item.isRefined || item.IsEnchanted();
}

std::vector<GearRef> GetSpareGear(const GearManager& gear) {
  std::vector<GearRef> items = GearFilter(gear).FilterByNoOwner().OrderByDefault().Get();
  std::ranges::reverse(items);
  return items;
}
std::vector<GearRef> SuggestGearToDismantle(const GearManager& gear) {
  std::vector<GearRef> items = GetSpareGear(gear);
  std::erase_if(items, [&gear](const GearRef& item) { return IsDear(gear, *item); });
  return items;
}

RewardsContainer GetRewardForDismiss(const GearManager& gear, const std::vector<GearRef>& items) {
  double amount = 0;
  for (const GearRef& item : items) {
    const OwnedGear* now = gear.Find(item->instanceId);
    if (!now) continue;
    const auto invested = static_cast<float>(now->rarity->GetAggregatedUpgradeMaterialCost(now->data->level));
    amount += now->rarity->dismantleMaterialGain + ToInt(gear.config.dismantleInvestedCurrencyRatio * invested);
  }
  RewardsContainer rewards;
  if (amount > 0) rewards.AddReward(ItemAmount{InventoryItemType::UpgradeMaterial, ToInt(amount)});
  return rewards;
}

std::shared_ptr<const RewardsContainer> DismantleGear(GearManager& gear, const std::vector<GearRef>& items) {
  const std::vector<GearRef> owned = StillStored(gear.db.Live().inventory.gear.gearDataList, items);
  const auto rewards = std::make_shared<RewardsContainer>(GetRewardForDismiss(gear, owned));
  for (const std::span<const GearRef> part : SplitToSend(owned, &GearData::instanceId)) {
    GearDismantleTransaction dismantling{{}, GetRewardForDismiss(gear, {part.begin(), part.end()})};
    for (const GearRef& item : part) dismantling.dismantleIds.push_back(item->instanceId);
    if (!gear.db.ApplyTransaction(std::move(dismantling))) return nullptr;
  }
  return rewards;
}

}  // namespace morvane::rules
