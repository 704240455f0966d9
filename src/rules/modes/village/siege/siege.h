#pragma once
// The siege of the village: each battle won is a rung higher, and the higher the rung, the more experience piles up
// while time passes. All that it knows stands in the database, so whoever needs one makes one:
//
//   const VillageSiege siege(game);
//   if (siege.TriggerCollect()) ...
#include <optional>
#include <string>

#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/modes/village/siege/siege_config.h"

namespace morvane::rules {

class VillageSiege {
 public:
  explicit VillageSiege(const GameRules& game) : config(game.Section<VillageSiegeConfig>()), game_(game) {}

  const VillageSiegeConfig& config;

  // ---- experience
  double GetXpIncomePerMinute() const { return config.GetXpIncomePerMinute(Reached()); }
  TimeSpan GetMaximumXpDuration() const;
  bool IsXpFull() const { return SinceCollected() > GetMaximumXpDuration(); }
  float XpFill() const;         // from 0 to 1
  double GetXpToClaim() const;  // whole; below 0 while the clock stands before the last collection
  bool CanTriggerCollect() const;
  [[nodiscard]] bool TriggerCollect() const;

  // For gems: that of a fixed time, on top of what piles up.
  TimeSpan PremiumXpRefillDuration() const;
  int32_t PremiumXpRefillCost() const;
  double GetPremiumXpToClaim() const { return XpOf(PremiumXpRefillDuration()); }
  bool CanTriggerPremiumCollect() const;
  [[nodiscard]] bool TriggerPremiumCollect() const;

  // ---- the ladder
  SiegeRung Reached() const;
  std::optional<SiegeRung> GetNextLevel() const;  // none at its top
  Waves GetWaves(SiegeRung rung) const;
  RewardsContainer GetRewards(SiegeRung rung) const;
  BattleRef PrepareNextBattle() const;

 private:
  TimeSpan SinceCollected() const;
  double XpOf(TimeSpan time) const;

  const GameRules& game_;
};

std::string TrackingString(SiegeRung rung);  // "c_01/b_05"

}  // namespace morvane::rules
