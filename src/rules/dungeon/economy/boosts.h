#pragma once
// All that multiplies income, rewards and speed: boosts from videos, and products that were bought once.
#include <array>

#include "foundation/base/signal.h"
#include "foundation/time/clock.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/config/boost_config.h"
#include "rules/dungeon/economy/premium_boosts.h"
#include "rules/dungeon/economy/time_list.h"

namespace morvane::rules {

// Boosts that last for minutes of the running game. Nothing about them is stored.
class SessionBoostManager {
 public:
  Signal<SessionBoostType> BoostActivated;
  Signal<SessionBoostType> BoostDeactivated;

  // Begins anew: what was left is not added.
  void AddSessionBoost(SessionBoostType type, float seconds);
  bool IsActive(SessionBoostType type) const { return SecondsLeft(type) > 0; }
  TimeSpan GetDuration(SessionBoostType type) const { return TimeSpan::FromSeconds(std::max(0.0f, SecondsLeft(type))); }
  void Update(float seconds);

 private:
  struct Running {
    bool runs = false;
    float secondsLeft = 0;
  };
  float SecondsLeft(SessionBoostType type) const;
  std::array<Running, 4> running_;
};

// By how much the boosts of a session speed a dungeon up. They do not count while the player is away.
struct SessionFactors {
  double battles = 1;
  double wisps = 1;
  double conversion = 1;
  bool operator==(const SessionFactors&) const = default;
};

class BoostManager {
 public:
  BoostManager(const AdBoostConfig& config, const PremiumProducts& products, const TransactionDBManager& db,
               const Clock& clock)
      : config_(config), premium_(products, db), db_(db), clock_(clock) {}

  SessionBoostManager session;
  SessionFactors GetSessionFactors() const;

  // Boosts that are stored, and go on while the game is closed.
  bool IsActive(GlobalBoostType type) const;
  // What is left of it. It waits for its start when the clock was set back.
  TimeSpan GetDuration(GlobalBoostType type) const;
  double GetBoost(GlobalBoostType type) const;  // its factor while it is active, else 1
  // Its factor over an absence. A boost only counts when it had begun before.
  TimeList GetBoostTables(GlobalBoostType type, DateTime from, TimeSpan span) const;
  // What heroes carry into battle while the shield is active, else null.
  const AdShieldModifierConfig* TryGetShieldModifier() const;

  // What products that were bought once change for good.
  bool HasBoost(PremiumBoostType type) const { return premium_.HasBoost(type); }

  const AdBoostConfig& Config() const { return config_; }

 private:
  const GlobalBoostEntry* ActiveBoost(GlobalBoostType type, DateTime now) const;
  double GetBoost(SessionBoostType type) const;

  const AdBoostConfig& config_;
  const PremiumBoostManager premium_;
  const TransactionDBManager& db_;
  const Clock& clock_;
};

}  // namespace morvane::rules
