#pragma once
// A battlefield for tests: fighters with round numbers, and what is told about them.
#include <deque>
#include <memory>
#include <vector>

#include "rules/battle/actions/movement.h"
#include "rules/battle/config/hero_config.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

struct Arena {
  explicit Arena(int32_t seed = 1) : battle(tables, seed) { Init(); }
  explicit Arena(std::unique_ptr<IRandomManager> random) : battle(tables, std::move(random)) { Init(); }

  // Somebody who hits each second for `strength`, after half of it.
  HeroConfig& Type(double health = 100, double strength = 10) {
    HeroConfig& type = types.emplace_back();
    type.balancing.maxHp.baseValue = health;
    type.balancing.strength.baseValue = strength;
    type.defaultAttack = &attack;
    type.moveAction = &walk;
    return type;
  }
  BattleEntity& Add(const HeroConfig& type, int32_t team, glm::vec2 position = {}) {
    const auto fighter = std::make_shared<BattleEntity>(type, HeroData("", "", 1, Rarity::Common), tables);
    fighter->teamId = team;
    fighter->position = position;
    fighter->formationIdx = formationIdx++;
    battle.IsRunning() ? battle.BringIn(fighter) : battle.AddEntity(fighter);
    return *fighter;
  }
  void Play() {
    battle.OnPlay();
    battle.Notify(BattleStartedMessage{});
  }
  std::vector<BattleMessage> RunTo(double seconds) {
    const auto report = battle.Simulate(seconds, 100000);
    log.insert(log.end(), report.messages.begin(), report.messages.end());
    return {report.messages.begin(), report.messages.end()};
  }
  template <class M>
  std::vector<M> Logged() const {
    std::vector<M> found;
    for (const BattleMessage& message : log) {
      if (const M* m = std::get_if<M>(&message)) found.push_back(*m);
    }
    return found;
  }

  BattleTables tables;
  AttackAction attack;
  MoveAction walk;
  std::deque<HeroConfig> types;
  BattleSimulation battle;
  std::vector<BattleMessage> log;
  int32_t formationIdx = 0;

 private:
  void Init() {
    attack.damageType = DamageType::Physical;
    attack.range = 2;
    attack.attackPoint = 0.5f;
    attack.attackBackSwing = 0.5f;
    battle.isAutoBattle = true;
  }
};

}  // namespace morvane::rules
