#pragma once
// The endless fight in an area: one of the player's heroes against two enemies at a time. An enemy lasts as long as the
// area's interval, and leaves crystals when it falls.
//
// What a view needs: `State()` says who fights, `Messages()` what happened in this frame. When `Round()` has
// changed, everything began anew.
#include <functional>
#include <optional>
#include <span>
#include <vector>

#include "foundation/base/random.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

class DungeonArea;
class HeroManager;
struct IdleBattleConfig;

// Whose looks the next fighting hero has; null when the player has no hero.
using NextIdleHero = std::function<const HeroConfig*()>;
NextIdleHero InTurn(HeroManager& heroes);  // one after the other

class IdleBattle {
 public:
  IdleBattle(DungeonArea& where, const IdleBattleConfig& fighters, const NextIdleHero& nextHero, Random& random);

  void Start();
  void Stop();
  bool IsRunning() const { return isRunning_; }
  // Begins anew when it runs.
  void SetSpeed(float speed);
  // Answers how many enemies fell.
  int Update(float seconds);

  const BattleState* State() const { return battle_ ? &battle_->State() : nullptr; }
  std::span<const BattleMessage> Messages() const { return messages_; }
  int Round() const { return round_; }

 private:
  void AddHero(const HeroConfig& looks);
  void AddEnemies(int count);

  DungeonArea& area_;
  const IdleBattleConfig& fighters_;
  const NextIdleHero nextHero_;
  Random& random_;
  const BattleTables tables_;  // without advantages and limits, so that every hit takes exactly 1
  std::optional<BattleSimulation> battle_;
  std::span<const BattleMessage> messages_;
  std::vector<EntityId> fallen_;
  TemplateRef<views::BattleEntityViewConfigV2> enemyLooks_;
  float speed_ = 1;
  double time_ = 0;
  bool isRunning_ = false;
  bool hasHero_ = false;
  int round_ = 0;
};

}  // namespace morvane::rules
