#include "rules/dungeon/economy/boosts.h"

#include "foundation/base/log.h"

#include <algorithm>

namespace morvane::rules {

// ---- for minutes of the running game

void SessionBoostManager::AddSessionBoost(SessionBoostType type, float seconds) {
  running_.at(static_cast<size_t>(type)) = {true, seconds};
  BoostActivated(type);
}
void SessionBoostManager::Update(float seconds) {
  for (size_t i = 0; i < running_.size(); ++i) {
    Running& boost = running_[i];
    if (!boost.runs) continue;
    boost.secondsLeft -= seconds;
    if (boost.secondsLeft >= 0) continue;
    boost = {};
    BoostDeactivated(static_cast<SessionBoostType>(i));
  }
}
float SessionBoostManager::SecondsLeft(SessionBoostType type) const {
  const auto i = static_cast<size_t>(type);
  return i < running_.size() ? running_[i].secondsLeft : 0;
}

// ---- all of them

double BoostManager::GetBoost(SessionBoostType type) const {
  if (!session.IsActive(type)) return 1;
  const TimedSessionAdBoostConfig* boost = config_.GetSessionTimesAdBoostConfig(type);
  return boost ? boost->BoostFactor() : 1;
}
SessionFactors BoostManager::GetSessionFactors() const {
  return {GetBoost(SessionBoostType::Boost_FastBattle), GetBoost(SessionBoostType::Boost_MoreWisps),
          GetBoost(SessionBoostType::Boost_FastConversion)};
}

const GlobalBoostEntry* BoostManager::ActiveBoost(GlobalBoostType type, DateTime now) const {
  const GlobalBoostEntry* boost = db_.Live().inventory.globalBoosts.GetBoost(type);
  return boost && boost->IsActive(now) ? boost : nullptr;
}
bool BoostManager::IsActive(GlobalBoostType type) const { return ActiveBoost(type, clock_.UtcNow()); }
TimeSpan BoostManager::GetDuration(GlobalBoostType type) const {
  const GlobalBoostEntry* boost = db_.Live().inventory.globalBoosts.GetBoost(type);
  if (!boost) return {};
  return std::max(boost->EndTime() - std::max(boost->StartTime(), clock_.UtcNow()), TimeSpan());
}

static double FactorOf(const AdBoostConfig& config, GlobalBoostType type) {
  const TimedAdBoostConfig* boost = config.GetTimesAdBoostConfig(type);
  if (boost) return double{boost->boostFactor};
  static bool isTold = false;  // it is asked in every frame
  if (!std::exchange(isTold, true)) Logger("BoostManager").Error(std::string(NameOf(type)) + " is not described");
  return 1;
}
double BoostManager::GetBoost(GlobalBoostType type) const { return IsActive(type) ? FactorOf(config_, type) : 1; }

TimeList BoostManager::GetBoostTables(GlobalBoostType type, DateTime from, TimeSpan span) const {
  TimeList factors(span, 1);
  const GlobalBoostEntry* boost = ActiveBoost(type, from);
  if (!boost) return factors;
  const TimeSpan end = std::min(span, boost->EndTime() - from);
  factors.Multiply(TimeSpan(), end, FactorOf(config_, type));
  return factors;
}

const AdShieldModifierConfig* BoostManager::TryGetShieldModifier() const {
  return IsActive(GlobalBoostType::Boost_Shield) ? config_.shieldModifierConfig.Get() : nullptr;
}

}  // namespace morvane::rules
