#pragma once
// Summons a hero: the player pays, and chance decides.
#include "rules/heroes/roster/hero_manager.h"
#include "rules/heroes/summon/summoning_config.h"

namespace morvane::rules {

bool CanSummonX1(const GameDatabase& db, const SummoningPoolConfig& pool, SummonType type);
// The new hero; null when nothing changed and nothing was paid.
HeroRef SummonHeroX1(HeroManager& heroes, const SummoningPoolConfig& pool, SummonType type, Random& random);

}  // namespace morvane::rules
