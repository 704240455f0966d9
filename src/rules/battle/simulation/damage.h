#pragma once
// What a hit does to the one it meets.
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::rules {

// Before shield and resistance. Draws once.
double CalcDamage(const BattleEntity& target, const DamageMessage& message, IRandomManager& random);
void TakeDamage(BattleSimulation& battle, BattleEntity& target, const DamageMessage& message);

HeroAttributeType GetDefenseAttributeType(DamageType type);  // throws for `Unknown`

}  // namespace morvane::rules
