#include "rules/shop/videos/ad_config.h"

#include <cmath>

#include "foundation/content/problems.h"
#include "foundation/remote_numbers.h"

namespace morvane::rules {

// ---- a bubble

EnumNames NamesOf(AdBubbleType) {
  static constexpr const char* names[] = {"Unknown",   "Cash",          "XP", "Valor", "FastBattle",
                                          "MoreWisps", "FastConversion"};
  return MakeNames(names);
}

void AdBubbleConfig::Serialize(Archive& ar) {
  ar("placementId", placementId);
  ar("startOffset", startOffset);
  ar("waitTime", waitTime);
  ar("condition", condition);
  ar("hasCancelCondition", hasCancelCondition);
  ar("cancelCondition", cancelCondition);
  ar("messageBox", messageBox);
  ar.Optional("fullScreenFx", fullScreenFx);
  ar("noIgnore", noIgnore);
  ar("adBubbleType", adBubbleType);
  ar.Optional("sessionBoostReward", sessionBoostReward);
}

void AdBubbleConfig::Check(Problems& problems) const {
  if (adBubbleType == AdBubbleType::Unknown) problems.Add("adBubbleType", "must say what the bubble brings");
  if ((adBubbleType >= AdBubbleType::FastBattle) != static_cast<bool>(sessionBoostReward)) {
    problems.Add("sessionBoostReward", "belongs to each bubble that brings a boost, and to no other");
  }
  if (waitTime.Timespan() <= TimeSpan()) problems.Add("waitTime", "must be above 0");
}

// ---- rewards

bool GemRewardForVideoAdBoostConfig::Enabled() { return RemoteValue("adBoost.Boost_Cash.bonusReward.enabled", false); }
int32_t GemRewardForVideoAdBoostConfig::GemReward() const {
  return RemoteAmount("adBoost.Boost_Cash.bonusReward.gemReward", gemReward);
}
int32_t GemRewardForVideoAdBoostConfig::TargetWatchCount() const {
  return RemoteCount("adBoost.Boost_Cash.bonusReward.requiredWatchCount", targetWatchCount, 1);
}
void GemRewardForVideoAdBoostConfig::Serialize(Archive& ar) {
  ar("gemReward", gemReward);
  ar("targetWatchCount", targetWatchCount);
}

double AdRewardCalculationConfig::RewardFnV2::GetValueRandomized(const std::string& dungeonId, int32_t dungeonNumber,
                                                                 const std::string& rewardType, Random& random) const {
  const std::string key = "adBubble.reward." + rewardType + ".v2.";
  double value = RemoteAmount(key + "overwrite." + dungeonId, 0.0);
  if (value <= 0) {
    value = RemoteAmount(key + "base", baseValue) +
            RemoteAmount(key + "increase", increaseValue) * (dungeonNumber - levelOffset);
  }
  return value * (randMin + (randMax - randMin) * double{random.Unit()});
}
void AdRewardCalculationConfig::RewardFnV2::Serialize(Archive& ar) {
  ar("baseValue", baseValue);
  ar("levelOffset", levelOffset);
  ar("increaseValue", increaseValue);
  ar("randMin", randMin);
  ar("randMax", randMax);
}

int32_t AdRewardCalculationConfig::FreeGemsDailyLimit() const {
  return RemoteCount("shop.freeGems.dailyLimit", freeGemsDailyLimit);
}
int32_t AdRewardCalculationConfig::FreeGemsRewardAmount() const {
  return RemoteAmount("shop.freeGems.gems", freeGemsRewardAmount);
}
void AdRewardCalculationConfig::Serialize(Archive& ar) {
  ar("gemRewardVideoAdBoostConfig", gemRewardVideoAdBoostConfig);
  ar("xpDivisorFn", xpDivisorFn);
  ar("valorDivisorFn", valorDivisorFn);
  ar("xpDivisorFnV2", xpDivisorFnV2);
  ar("valorDivisorFnV2", valorDivisorFnV2);
  ar("cashRewardMinutesMin", cashRewardMinutesMin);
  ar("cashRewardMinutesRandom", cashRewardMinutesRandom);
  ar("goldSlimeChance", goldSlimeChance);
  ar("freeGemsDailyLimit", freeGemsDailyLimit);
  ar("freeGemsRewardAmount", freeGemsRewardAmount);
}

// ---- waits

TimeSpan AdSchedulerConfig::GetAdjustedTiming(TimeSpan span, int32_t watchedToday) const {
  const double always = RemoteAmount("adBubble.limiter.timeMultiplier", timeMultiplier);
  const double today = watchedToday >= 40   ? RemoteAmount("adBubble.limiter.40.timeMultiplier", timeMultiplier40)
                       : watchedToday >= 30 ? RemoteAmount("adBubble.limiter.30.timeMultiplier", timeMultiplier30)
                       : watchedToday >= 20 ? RemoteAmount("adBubble.limiter.20.timeMultiplier", timeMultiplier20)
                                            : 1;
  const double milliseconds = std::round(today * (always * span.TotalMinutes()) * 60'000);
  return TimeSpan::FromTicks(ToInt<int64_t>(milliseconds * (TimeSpan::kTicksPerSecond / 1000)));
}
void AdSchedulerConfig::Serialize(Archive& ar) {
  ar("timeMultiplier", timeMultiplier);
  ar("timeMultiplier20", timeMultiplier20);
  ar("timeMultiplier30", timeMultiplier30);
  ar("timeMultiplier40", timeMultiplier40);
}

// ---- all of it

const AdBubbleConfig* AdConfig::GetAdBubbleConfig(AdBubbleType type) const {
  for (const AssetRef<AdBubbleConfig>& bubble : adBubbleConfigList) {
    if (bubble->adBubbleType == type) return bubble.Get();
  }
  return nullptr;
}

void AdConfig::Serialize(Archive& ar) {
  ar("adRewardCalculationConfig", adRewardCalculationConfig);
  ar("adBubbleConfigList", adBubbleConfigList);
  ar("adSchedulerConfig", adSchedulerConfig);
}

void AdConfig::Check(Problems& problems) const {
  const AdRewardCalculationConfig& rewards = adRewardCalculationConfig;
  if (rewards.xpDivisorFn.divisorValue <= 0 || rewards.valorDivisorFn.divisorValue <= 0) {
    problems.Add("adRewardCalculationConfig", "a divisorValue must be above 0");
  }
  if (rewards.gemRewardVideoAdBoostConfig.targetWatchCount < 1) {
    problems.Add("adRewardCalculationConfig", "the targetWatchCount must be at least 1");
  }
  if (!GetAdBubbleConfig(AdBubbleType::XP) != !GetAdBubbleConfig(AdBubbleType::Valor)) {
    problems.Add("adBubbleConfigList", "the slime needs both of its bubbles, XP and Valor");
  }
}

}  // namespace morvane::rules
