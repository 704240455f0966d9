#include "rules/dungeon/config/boost_config.h"

#include "foundation/content/problems.h"
#include "foundation/ports.h"

namespace morvane::rules {

EnumNames NamesOf(SessionBoostType) {
  static constexpr const char* names[] = {"Unknown", "Boost_FastBattle", "Boost_MoreWisps", "Boost_FastConversion"};
  return MakeNames(names);
}

// "adBoost.Boost_Cash.duration"
template <class Type>
static double RemoteNumber(Type boost, const char* what, double fallback) {
  return RemoteValue("adBoost." + std::string(NameOf(boost)) + what, fallback);
}
template <class Type>
static TimeSpan RemoteMinutes(Type boost, const char* what, const MVTimeSpan& fallback) {
  return TimeSpan::FromMinutes(RemoteNumber(boost, what, fallback.Timespan().TotalMinutes()));
}

TimeSpan TimedAdBoostConfig::BoostDuration() const { return RemoteMinutes(adBoostType, ".duration", boostDuration); }
TimeSpan TimedAdBoostConfig::MaxBoostDuration() const {
  return RemoteMinutes(adBoostType, ".maxDuration", maxBoostDuration);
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
}

double TimedSessionAdBoostConfig::BoostFactor() const {
  return RemoteNumber(adBoostType, ".boostFactor", double{boostFactor});
}
TimeSpan TimedSessionAdBoostConfig::BoostDuration() const {
  return RemoteMinutes(adBoostType, ".duration", boostDuration);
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
