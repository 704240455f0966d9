#include "tutorial/conditions/mode_conditions.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"
#include "rules/shop/videos/daily_gems.h"

namespace morvane::tutorial {

bool CanWatchFreeGemsCondition::Evaluate() { return GameRules::Instance() && CanWatchFreeGemsAd(Rules()); }

bool VillageSiegeXpFullCondition::Evaluate() { return GameRules::Instance() && VillageSiege(Rules()).IsXpFull(); }

bool HuntCondition::Evaluate() { return GameRules::Instance() && Eval(comparator, Holds(VillageHunt(Rules()))); }

void HuntCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("comparator", comparator);
}

bool VillageSiegeHuntEnabledCondition::Holds(const VillageHunt& hunt) const { return hunt.HuntEnabled(); }
bool VillageSiegeHuntUnlockedCondition::Holds(const VillageHunt& hunt) const { return hunt.HuntModeUnlocked(); }
bool VillageSiegeStaminaFullCondition::Holds(const VillageHunt& hunt) const { return hunt.stamina.IsFull(); }

bool LabyrinthResetOrUnlockedCondition::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game && instanceConfig && game->Section<LabyrinthConfig>().IsUnlocked(game->db.Live()) &&
         !instanceConfig->CanBeContinued(game->db.Live(), game->clock.UtcNow());
}

void LabyrinthResetOrUnlockedCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("instanceConfig", instanceConfig);
}

}  // namespace morvane::tutorial
