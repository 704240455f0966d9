#include "rules/dungeon/config/boost_config.h"

#include "foundation/content/problems.h"
#include "foundation/remote_numbers.h"

namespace morvane::rules {

EnumNames NamesOf(SessionBoostType) {
  static constexpr const char* names[] = {"Unknown", "Boost_FastBattle", "Boost_MoreWisps", "Boost_FastConversion"};
  return MakeNames(names);
}

// "adBoost.Boost_Cash.duration"
template <class Type>
static std::string KeyOf(Type boost, const char* what) {
  return "adBoost." + std::string(NameOf(boost)) + what;
}

TimeSpan TimedAdBoostConfig::BoostDuration() const {
  return RemoteMinutes(KeyOf(adBoostType, ".duration"), boostDuration.Timespan());
}
TimeSpan TimedAdBoostConfig::MaxBoostDuration() const {
  return RemoteMinutes(KeyOf(adBoostType, ".maxDuration"), maxBoostDuration.Timespan());
}
void TimedAdBoostConfig::Serialize(Archive& ar) {
  ar("adBoostType", adBoostType);
  ar("boostFactor", boostFactor);
  ar("boostDuration", boostDuration);
  ar("maxBoostDuration", maxBoostDuration);
  ar.Optional("boostFinishedNotification", boostFinishedNotification);
  ar("showsNotification", showsNotification);
}
void TimedAdBoostConfig::Check(Problems& problems) const {
  if (showsNotification && !boostFinishedNotification) {
    problems.Add("showsNotification", "needs a boostFinishedNotification");
  }
  if (maxBoostDuration.Timespan() <= std::max(boostDuration.Timespan(), TimeSpan::FromMinutes(1))) {
    problems.Add("maxBoostDuration", "must be longer than boostDuration, and longer than a minute");
  }
}

double TimedSessionAdBoostConfig::BoostFactor() const {
  // Times are divided by it, and wisps are made by it.
  return static_cast<float>(RemoteNumber(KeyOf(adBoostType, ".boostFactor"), double{boostFactor}, 0.01, 100.0));
}
TimeSpan TimedSessionAdBoostConfig::BoostDuration() const {
  return RemoteMinutes(KeyOf(adBoostType, ".duration"), boostDuration.Timespan());
}
void TimedSessionAdBoostConfig::Serialize(Archive& ar) {
  ar("adBoostType", adBoostType);
  ar("boostFactor", boostFactor);
  ar("boostDuration", boostDuration);
  ar("sessionBoostDisplay", sessionBoostDisplay);
}

template <class Boost, class Type>
static const Boost* Find(const std::vector<AssetRef<Boost>>& boosts, Type type) {
  for (const AssetRef<Boost>& boost : boosts) {
    if (boost->adBoostType == type) return boost.Get();
  }
  return nullptr;
}
const TimedAdBoostConfig* AdBoostConfig::GetTimesAdBoostConfig(GlobalBoostType type) const {
  return Find(timedAdBoostConfigList, type);
}
const TimedSessionAdBoostConfig* AdBoostConfig::GetSessionTimesAdBoostConfig(SessionBoostType type) const {
  return Find(timedSessionAdBoostConfig, type);
}
void AdBoostConfig::Serialize(Archive& ar) {
  ar("timedAdBoostConfigList", timedAdBoostConfigList);
  ar("timedSessionAdBoostConfig", timedSessionAdBoostConfig);
  ar("shieldModifierConfig", shieldModifierConfig);
}

}  // namespace morvane::rules
