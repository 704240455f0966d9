#include "rules/modes/village/hunt/hunt_config.h"

#include <algorithm>

#include "foundation/content/problems.h"

namespace morvane::rules {

void VillageSiegeHuntModeConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("title", title);
  ar("description", description);
  ar.Optional("picture", picture);
  ar("weekDayTiming", weekDayTiming);
  ar("staminaCost", staminaCost);
  ar("battleScene", battleScene);
  ar("rewards", rewards);
  ar("maxLevel", maxLevel);
  ar("huntEncounters", huntEncounters);
}

void VillageSiegeHuntModeConfig::Check(Problems& problems) const {
  if (maxLevel < 1) problems.Add("maxLevel", "must be above 0");
  if (staminaCost < 0) problems.Add("staminaCost", "must not be below 0");
  const std::string needed = "needs one for each of " + std::to_string(maxLevel) + " levels";
  if (std::ssize(rewards) != maxLevel) problems.Add("rewards", needed);
  if (huntEncounters && std::ssize(huntEncounters->encounterBalancing) != maxLevel) {
    problems.Add("huntEncounters", needed);
  }
  for (const AssetRef<RewardConfig>& reward : rewards) CheckReward(problems, "rewards", reward, 3);
}

const VillageSiegeHuntModeConfig* VillageSiegeHuntConfig::GetHunt(std::string_view id) const {
  const auto found = std::ranges::find_if(huntModes, [id](const auto& mode) { return mode->id == id; });
  return found == huntModes.end() ? nullptr : found->Get();
}

void VillageSiegeHuntConfig::Serialize(Archive& ar) {
  ar.Optional("staminaFullNotificationText", staminaFullNotificationText);
  ar("defaultStaminaRefillAmount", defaultStaminaRefillAmount);
  ar("defaultStaminaRefillGemCost", defaultStaminaRefillGemCost);
  ar("defaultMaxStamina", defaultMaxStamina);
  ar("defaultStaminaRegenerationPerMinute", defaultStaminaRegenerationPerMinute);
  ar("huntLockedText", huntLockedText);
  ar("huntComingSoonText", huntComingSoonText);
  unlock.Serialize(ar);
  ar("huntModes", huntModes);
}

void VillageSiegeHuntConfig::Check(Problems& problems) const {
  for (const auto& mode : huntModes) {
    if (GetHunt(mode->id) != mode.Get()) problems.Add("huntModes", "two have the id " + mode->id);
  }
}

}  // namespace morvane::rules
