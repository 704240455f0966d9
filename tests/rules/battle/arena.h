#pragma once
// A battlefield for tests: fighters with round numbers, and everything that was told.
#include <algorithm>
#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "rules/battle/actions/movement.h"
#include "rules/battle/config/hero_config.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

// A log as text. Fighters are numbered from the first of the battle.
inline std::vector<std::string> Lines(const std::vector<BattleMessage>& log, const BattleState& state) {
  const auto first = static_cast<uint32_t>((*state.Entities()).id);
  std::vector<std::string> lines;
  for (const BattleMessage& message : log) {
    std::string line = ToString(message);
    for (size_t at = line.find('#'); at != std::string::npos; at = line.find('#', at + 1)) {
      const size_t end = std::min(line.find_first_not_of("0123456789", at + 1), line.size());
      line.replace(at + 1, end - at - 1,
                   std::to_string(static_cast<uint32_t>(std::stoul(line.substr(at + 1))) - first));
    }
    lines.push_back(std::move(line));
  }
  return lines;
}

struct Arena {
  explicit Arena(int32_t seed = 1) : Arena(std::make_unique<RandomManager>(seed)) {}
  explicit Arena(std::unique_ptr<IRandomManager> random) : battle(tables, std::move(random)) {
    attack.damageType = DamageType::Physical;
    attack.range = 2;
    attack.attackPoint = 0.5f;
    attack.attackBackSwing = 0.5f;
    battle.isAutoBattle = true;
  }

  // A fighter who strikes once a second, in the middle of it, and stays where he is.
  HeroConfig& Type(double health = 100, double strength = 10) {
    HeroConfig& type = types.emplace_back();
    type.balancing.maxHp.baseValue = health;
    type.balancing.strength.baseValue = strength;
    type.defaultAttack = &attack;
    return type;
  }
  // Somebody who only stands there.
  HeroConfig& Dummy(double health = 100) {
    HeroConfig& type = Type(health);
    type.defaultAttack = {};
    return type;
  }
  // Somebody who has the points for its special at once.
  HeroConfig& With(const AbstractAction& special) {
    HeroConfig& type = Dummy();
    type.specialAttack = &special;
    return type;
  }
  BattleEntity& Add(const HeroConfig& type, int32_t team, glm::vec2 position = {}) {
    const auto fighter = std::make_shared<BattleEntity>(type, HeroData("fighter", "", 1, Rarity::Common), tables);
    fighter->teamId = team;
    fighter->position = position;
    fighter->formationIdx = nextIndex++;
    fighter->SetActionPoints(fighter->RequiredActionPoints());
    battle.IsRunning() ? battle.BringIn(fighter) : battle.AddEntity(fighter);
    return *fighter;
  }

  void RunTo(double seconds) {
    if (!battle.IsRunning()) {
      battle.OnPlay();
      battle.Notify(BattleStartedMessage{});
    }
    const auto report = battle.Simulate(seconds, 100'000);
    log.insert(log.end(), report.messages.begin(), report.messages.end());
  }
  template <class M>
  std::vector<M> Told() const {
    std::vector<M> found;
    for (const BattleMessage& message : log) {
      if (const M* m = std::get_if<M>(&message)) found.push_back(*m);
    }
    return found;
  }
  // The times at which messages of this kind came, up to `end`.
  template <class M>
  std::vector<double> Times(double end) {
    std::vector<double> times;
    for (double now = battle.State().Time(); now < end; now += 0.01) {
      log.clear();
      RunTo(now + 0.01);
      times.insert(times.end(), Told<M>().size(), std::round(battle.State().Time() * 1000) / 1000);
    }
    return times;
  }
  BattleTables tables;
  AttackAction attack;
  std::deque<HeroConfig> types;
  BattleSimulation battle;
  std::vector<BattleMessage> log;
  int32_t nextIndex = 0;
};

}  // namespace morvane::rules
