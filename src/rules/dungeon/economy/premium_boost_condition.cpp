#include "rules/dungeon/economy/premium_boost_condition.h"

#include <algorithm>

#include "rules/dungeon/dungeons.h"

namespace morvane::rules {

bool PremiumBoostCondition::Evaluate() {
  const Dungeons* game = Dungeons::Instance();
  return Eval(comp, std::ranges::all_of(premiumBoosts, [game](PremiumBoostType boost) {
                return game && game->boosts.HasBoost(boost);
              }));
}

void PremiumBoostCondition::Serialize(Archive& ar) {
  if (ar.Version(1) == 0) return;
  ar("comp", comp);
  ar.Main("premiumBoosts", premiumBoosts);
}

}  // namespace morvane::rules
