#include "rules/dungeon/economy/premium_boost_condition.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

bool PremiumBoostCondition::Evaluate() {
  const GameRules* game = GameRules::Instance();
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
