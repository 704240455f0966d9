#pragma once
// Common heroes can be dismissed for hero dust, and for what was spent on levelling them.
#include <memory>

#include "gamestate/rewards/rewards.h"
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::rules {

enum class DismissCondition { Good, AllCommon };  // AllCommon: refused, as one of them is not common
DismissCondition CanDismissHeroes(const HeroList& selected);
// Without available heroes nothing in the dungeon goes on: the screen does not let the last ones go.
bool AnyHeroRemains(const HeroManager& heroes, const HeroList& selected);
// The player would miss him: he has trained or fused him, or fought with him last.
bool IsDear(const HeroManager& heroes, const HeroData& hero);
// Whom the game may choose for the player: never the team, and the least trained first.
HeroList SuggestHeroesToDismiss(const HeroManager& heroes);
HeroRef FindUntrainedHeroToDismiss(const HeroManager& heroes);  // null when there is none

// What the player would get; empty when it is refused.
RewardsContainer GetRewardForDismiss(const HeroManager& heroes, const HeroList& selected);
// What he got; null when it was refused.
std::shared_ptr<const RewardsContainer> DismissHeroes(HeroManager& heroes, const HeroList& selected);

}  // namespace morvane::rules
