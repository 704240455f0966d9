#pragma once
// Levels a hero for XP, and valor on the way to a milestone. The prices stand in `HeroManagementConfig`.
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::rules {

bool IsMaxLevel(const HeroManager& heroes, const HeroData& hero);
bool CanUpgradeHero(const HeroManager& heroes, const HeroData& hero);
// False when nothing changed: he is at his limit, the player cannot pay or does not own him.
bool UpgradeHero(HeroManager& heroes, const HeroData& hero);

}  // namespace morvane::rules
