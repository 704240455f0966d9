/*
 * Stores the rewards that designers write, checks that a reward fits the transaction that will
 * apply it, and draws rewards by tickets. Drawing only picks `RewardConfig` references; nothing is
 * granted here.
 */
#include "gamestate/rewards/reward_config.h"

#include <set>

#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "gamestate/tables/gear_config.h"

namespace morvane::gamestate {

void ItemReward::Serialize(Archive& ar) {
  ar.Version(1);
  ar("itemType", itemType);
  ar("amount", amount);
}
void CurrencyReward::Serialize(Archive& ar) {
  ar.Version(1);
  ar("currencyType", currencyType);
  // Only the binary form stores a whole number; the others keep the fraction.
  if (ar.GetForm() != Archive::Form::Binary) return ar("amount", amount);
  int32_t whole = ToInt(amount);
  ar("amount", whole);
  // Writing must leave `amount` as it is: 7.9 is stored as 7, but the object in memory still holds
  // 7.9.
  if (ar.Reading()) amount = whole;
}
void HardCurrencyReward::Serialize(Archive& ar) {
  ar.Version(1);
  ar("currencyType", currencyType);
  ar("amount", amount);
}
void HeroReward::Serialize(Archive& ar) {
  ar.Version(1);
  ar("heroId", heroId);
  ar("rarity", rarity);
  ar("level", level);
}
void GearDynamicReward::Serialize(Archive& ar) {
  ar.Version(1);
  ar.Main("rarityShift", rarityShift);
}

void RewardConfig::Serialize(Archive& ar) {
  ar("itemRewards", itemRewards);
  ar("currencyRewards", currencyRewards);
  ar("hardCurrencyRewards", hardCurrencyRewards);
  ar("heroRewards", heroRewards);
  ar("gearDynamicRewards", gearDynamicRewards);
  ar("gearSpecificRewards", gearSpecificRewards);
}

// The numbers must match those in `RewardsContainer::ApplyRewards`. With rule 3, a reward of gems
// and gear gets one problem, for the gear, which needs 5. Energy, known since 4, has no list in
// `RewardConfig`. A reward that is not set passes.
void CheckReward(Problems& problems, std::string_view field, const AssetRef<RewardConfig>& reward, int32_t rule) {
  if (!reward) return;
  const auto check = [&](const char* what, bool isGiven, int32_t since) {
    if (isGiven && rule < since) problems.Add(field, reward->name + " holds " + what + ", which cannot be given here");
  };
  check("gems", !reward->hardCurrencyRewards.empty(), 2);
  check("heroes", !reward->heroRewards.empty(), 3);
  check("gear", !reward->gearDynamicRewards.empty() || !reward->gearSpecificRewards.empty(), 5);
}

void DynamicRewardConfig::DynamicRewardItem::Serialize(Archive& ar) {
  ar("tickets", tickets);
  ar("groupingId", groupingId);
  ar("reward", reward);
}
std::vector<AssetRef<RewardConfig>> DynamicRewardConfig::GetRewards(Random& random) const {
  std::vector<AssetRef<RewardConfig>> rewards;
  std::set<std::string> drawnGroups;
  for (int32_t i = 0; i < rewardsGiven; ++i) {
    std::vector<int32_t> tickets;
    for (const DynamicRewardItem& item : dynamicRewardItems) {
      // Drawn groups stay in the list with 0 tickets, so that the drawn index still fits
      // `dynamicRewardItems`. With tickets 3 and 1 in group A and 2 in group B, drawing from A
      // leaves 0, 0, 2 for the next round.
      tickets.push_back(drawnGroups.contains(item.groupingId) ? 0 : item.tickets);
    }
    const int32_t drawn = random.Draw(tickets);
    if (drawn < 0) break;
    const DynamicRewardItem& item = dynamicRewardItems[static_cast<size_t>(drawn)];
    drawnGroups.insert(item.groupingId);
    rewards.push_back(item.reward);
  }
  return rewards;
}
void DynamicRewardConfig::Serialize(Archive& ar) {
  ar("rewardsGiven", rewardsGiven);
  ar("dynamicRewardItems", dynamicRewardItems);
}
void DynamicRewardConfig::Check(Problems& problems) const {
  for (const DynamicRewardItem& item : dynamicRewardItems) {
    // Zero is how `GetRewards` rules an item out, so an authored item needs at least 1.
    if (item.tickets <= 0) problems.Add("dynamicRewardItems", "every item needs a ticket");
  }
}

}  // namespace morvane::gamestate
