#include "rules/shop/videos/video_boosts.h"

#include "foundation/base/log.h"
#include "gamestate/transactions/boosts.h"
#include "rules/shop/videos/daily_gems.h"

namespace morvane::rules {

static bool Extend(GameRules& game, const TimedAdBoostConfig& config, BoostPlace place) {
  const GlobalBoostType type = config.adBoostType;
  const DateTime now = game.clock.UtcNow();
  const GlobalBoostEntry* stored = game.db.Live().inventory.globalBoosts.GetBoost(type);
  const bool runs = stored && stored->IsActive(now);
  const int32_t start = runs ? stored->start : ToUnixtime(now);
  const TimeSpan left = game.boosts.GetDuration(type);
  const TimeSpan sum = left + config.BoostDuration();
  const int32_t end = ToUnixtime(now + (left > TimeSpan() ? std::min(sum, config.MaxBoostDuration()) : sum));

  if (stored && !runs && !game.db.ApplyTransaction(GlobalBoostRemoveTransaction{type})) return false;
  if (type == GlobalBoostType::Boost_Cash && place == BoostPlace::Shrine) {
    return game.db.ApplyTransaction(DoubleIncomeBoostTransaction{start, end, ToUnixtime(GetDayKey(game.clock))});
  }
  if (runs) return game.db.ApplyTransaction(GlobalBoostExtendTransaction{type, end});
  return game.db.ApplyTransaction(GlobalBoostAddTransaction{type, start, end});
}

bool ExtendBoost(GameRules& game, GlobalBoostType type, BoostPlace place) {
  const TimedAdBoostConfig* config = game.boosts.Config().GetTimesAdBoostConfig(type);
  if (config && Extend(game, *config, place)) return true;
  Logger("VideoBoosts").Warn(std::string(NameOf(type)) + " could not be extended");
  return false;
}

}  // namespace morvane::rules
