#pragma once
// The endless fight in an area: one of the player's heroes against two enemies at a time. How long an enemy lasts is
// the area's interval, and each that falls leaves crystals.
//
// A view shows what is told: `State()` says who fights, `Messages()` what happened in this frame. When `Round()` has
// changed, everything began anew.
#include <functional>
#include <optional>
#include <span>

#include "foundation/random.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

class DungeonArea;
struct IdleBattleConfig;

// Whose looks the next hero has; null when the player has no hero.
using NextIdleHero = std::function<const HeroConfig*()>;

class IdleBattle {
 public:
  IdleBattle(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero, Random& random);

  void Start();
  void Stop();
  bool IsRunning() const { return isRunning_; }
  // Twice as fast while the boost of battles runs. Begins anew.
  void SetSpeed(float speed);
  // Answers how many enemies fell.
  int Update(float seconds);

  const BattleState* State() const { return battle_ ? &battle_->State() : nullptr; }
  std::span<const BattleMessage> Messages() const { return messages_; }
  int Round() const { return round_; }

 private:
  void AddHero();
  void AddEnemies(int count);
  void RemoveFallen();

  DungeonArea& area_;
  const IdleBattleConfig& fighters_;
  const NextIdleHero& nextHero_;
  Random& random_;
  const BattleTables tables_;  // no advantages and no limits: every hit does 1 damage
  std::optional<BattleSimulation> battle_;
  std::span<const BattleMessage> messages_;
  std::vector<EntityId> fallen_;
  TemplateRef<views::BattleEntityViewConfigV2> enemyLooks_;
  float speed_ = 1;
  float time_ = 0;
  bool isRunning_ = false;
  int round_ = 0;
};

}  // namespace morvane::rules
