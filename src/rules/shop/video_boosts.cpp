#include "rules/shop/video_boosts.h"

#include "gamestate/transactions/boosts.h"

namespace morvane::rules {

bool ExtendBoost(Dungeons& game, GlobalBoostType type) {
  const TimedAdBoostConfig* config = game.boosts.Config().GetTimesAdBoostConfig(type);
  if (!config) return false;
  const DateTime now = game.clock.UtcNow();
  const GlobalBoostEntry* running = game.db.Live().inventory.globalBoosts.GetBoost(type);
  if (running && running->IsActive(now)) {
    const DateTime end = std::min(running->EndTime() + config->BoostDuration(), now + config->MaxBoostDuration());
    return game.db.ApplyTransaction(GlobalBoostExtendTransaction{type, ToUnixtime(end)});
  }
  if (running && !game.db.ApplyTransaction(GlobalBoostRemoveTransaction{type})) return false;
  return game.db.ApplyTransaction(
      GlobalBoostAddTransaction{type, ToUnixtime(now), ToUnixtime(now + config->BoostDuration())});
}

}  // namespace morvane::rules
