#pragma once
// The hunts: battles that can be fought again and again, for stamina. Each is open on its own days of the week, and its
// levels open one after the other. Both classes only look things up, so whoever needs one makes one:
//
//   const HuntMode rats(game, *config.GetHunt("rat_hunt"), memory);
//   const BattleRef battle = rats.PrepareBattle(index);
//   if (battle && battle->OnStart()) ...             // it is paid
//
// The level of index 0 is level 1.
#include <optional>

#include "rules/dungeon/game_rules.h"
#include "rules/dungeon/progress/battles.h"
#include "rules/modes/village/hunt/hunt_memory.h"
#include "rules/modes/village/hunt/stamina.h"

namespace morvane::rules {

// What all of them share.
class VillageHunt {
 public:
  explicit VillageHunt(const GameRules& game)
      : config(game.Section<VillageSiegeHuntConfig>()), stamina(config, game.db, game.clock), game_(game) {}

  const VillageSiegeHuntConfig& config;
  const Stamina stamina;

  bool HuntEnabled() const;  // the server may switch it off
  bool HuntModeUnlocked() const { return config.unlock.IsReached(game_.db.Live()); }
  bool IsOpen() const { return HuntEnabled() && HuntModeUnlocked(); }
  std::string HuntLockedLoca() const;  // why it is not

 private:
  const GameRules& game_;
};

class HuntMode {
 public:
  HuntMode(const GameRules& game, const VillageSiegeHuntModeConfig& mode, HuntMemory& memory)
      : config(mode), game_(game), memory_(memory) {}

  const VillageSiegeHuntModeConfig& config;

  // ---- its days
  bool IsActive() const { return config.weekDayTiming.IsActive(game_.clock.LocalNow()); }
  std::optional<TimeSpan> EndsIn() const;  // none when it is open all week

  // ---- its levels
  int32_t CurrentLevel() const;  // the highest that was won
  bool IsLevelOpen(int32_t index) const { return index >= 0 && index <= HighestOpenIndex(); }
  int32_t HighestOpenIndex() const { return std::min(CurrentLevel(), config.maxLevel - 1); }
  int32_t LastSelectedLevelIdx() const;  // always an open one
  // The enemies of a level stay the same until a battle against them has begun.
  Waves GetWaves(int32_t index) const;
  RewardsContainer GetReward(int32_t index) const;

  // ---- its battles
  bool CanPay() const { return VillageHunt(game_).stamina.Whole() >= config.staminaCost; }
  // Null when the level is not open, or stamina is lacking. It costs nothing until it starts.
  BattleRef PrepareBattle(int32_t index) const;
  // Each time that it begins, also when it is tried again.
  [[nodiscard]] bool PayForBattle(int32_t index) const;

 private:
  const GameRules& game_;
  HuntMemory& memory_;
};

}  // namespace morvane::rules
