#include "rules/modes/village/siege/siege_config.h"

#include <algorithm>

#include "foundation/content/problems.h"

namespace morvane::rules {

int32_t VillageSiegeConfig::LevelCount(int32_t campaign) const {
  if (campaign < 1 || campaign > std::ssize(sequentialEncounterConfig)) return 0;
  return sequentialEncounterConfig[static_cast<size_t>(campaign - 1)]->ConfiguredEncounterCount();
}

int32_t VillageSiegeConfig::GetTotalWonMatches(SiegeRung reached) const {
  int32_t won = reached.level;
  for (int32_t campaign = 1; campaign < reached.campaign && campaign <= std::ssize(sequentialEncounterConfig);
       ++campaign) {
    won += LevelCount(campaign);
  }
  return won;
}

std::vector<ItemAmount> VillageSiegeConfig::GetItemRewards(SiegeRung rung) const {
  std::vector<ItemAmount> items;
  const auto entry = std::ranges::find(rewardEntries, rung, &RewardEntry::rung);
  if (entry == rewardEntries.end()) return items;
  for (const ItemReward& item : entry->itemRewards) items.push_back({item.itemType, item.amount});
  return items;
}

void VillageSiegeConfig::RewardEntry::Serialize(Archive& ar) {
  ar("campaign", rung.campaign);
  ar("level", rung.level);
  ar("itemRewards", itemRewards);
}

void VillageSiegeConfig::Serialize(Archive& ar) {
  ar("battleScene", battleScene);
  ar("xpMaximumDuration", xpMaximumDuration);
  ar("xpIncomeFn", xpIncomeFn);
  ar("sequentialEncounterConfig", sequentialEncounterConfig);
  ar("rewardEntries", rewardEntries);
  ar("premiumCollectCost", premiumCollectCost);
  ar("premiumCollectDuration", premiumCollectDuration);
}

void VillageSiegeConfig::Check(Problems& problems) const {
  if (xpMaximumDuration.Timespan() <= TimeSpan()) problems.Add("xpMaximumDuration", "must be above 0");
  for (int32_t campaign = 1; campaign < std::ssize(sequentialEncounterConfig); ++campaign) {
    if (LevelCount(campaign) > 0) continue;
    problems.Add("sequentialEncounterConfig", "the ladder would end at campaign " + std::to_string(campaign));
  }
  for (const RewardEntry& entry : rewardEntries) {
    if (HasRung(entry.rung)) continue;
    problems.Add("rewardEntries", "campaign " + std::to_string(entry.rung.campaign) + " has no level " +
                                      std::to_string(entry.rung.level));
  }
}

}  // namespace morvane::rules
