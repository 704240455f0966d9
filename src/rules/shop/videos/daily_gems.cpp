#include "rules/shop/videos/daily_gems.h"

#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "gamestate/transactions/boosts.h"

namespace morvane::rules {

DateTime GetDayKey(const Clock& clock) {
  return DateTime::FromTicks(clock.LocalNow().Date().Ticks(), DateTime::Kind::Utc);
}

// By the clock on the player's wall.
static TimeSpan UntilMidnightAfter(int32_t stored, const Clock& clock) {
  return FromUnixtime(stored).Date().AddDays(1) - clock.LocalNow();
}

static const AdRewardCalculationConfig& Config(const GameRules& game) {
  return game.Section<AdConfig>().adRewardCalculationConfig;
}

static bool Grant(GameRules& game, Transaction gems) {
  if (game.db.ApplyTransaction(std::move(gems))) return true;
  Logger("AdRewardCalculationConfig").Warn("The gems could not be stored");
  return false;
}

// ---- in the shop

bool FreeGemsEnabled(const GameRules& game) {
  return RemoteValue("shop.freeGems.enabled", false) && Config(game).FreeGemsDailyLimit() > 0;
}

int32_t GetFreeGemsWatchCount(const GameRules& game) {
  return game.db.Live().statistics.freeGemsAd.GetWatchCount(ToUnixtime(GetDayKey(game.clock)));
}

// A clock that was turned back begins no new day.
bool CanWatchFreeGemsAd(const GameRules& game) {
  return game.db.Live().statistics.freeGemsAd.lastWatched <= ToUnixtime(GetDayKey(game.clock)) &&
         GetFreeGemsWatchCount(game) < Config(game).FreeGemsDailyLimit();
}

bool TriggerWatchedFreeGemsAd(GameRules& game) {
  if (!CanWatchFreeGemsAd(game)) return false;
  return Grant(game,
               ShopFreeGemsVideoAdTransaction{ToUnixtime(GetDayKey(game.clock)), Config(game).FreeGemsRewardAmount()});
}

TimeSpan GetTimeToNextFreeGems(const GameRules& game) {
  return UntilMidnightAfter(game.db.Live().statistics.freeGemsAd.lastWatched, game.clock);
}

// ---- at the shrines

BonusGemsState GetBonusGemsState(const GameRules& game) {
  const StatisticsWatchBoostForGems& watched = game.db.Live().statistics.watchBoostForGems;
  if (GetDayKey(game.clock) < watched.LastReward()) return BonusGemsState::WaitForTimer;
  const bool isDue = watched.watchCount >= Config(game).gemRewardVideoAdBoostConfig.TargetWatchCount();
  return isDue ? BonusGemsState::CanClaim : BonusGemsState::NeedMoreAds;
}

bool TriggerClaimBonusGems(GameRules& game) {
  if (GetBonusGemsState(game) != BonusGemsState::CanClaim) return false;
  const DateTime wallTime = DateTime::FromTicks(game.clock.LocalNow().Ticks(), DateTime::Kind::Utc);
  return Grant(game, DoubleIncomeClaimRewardTransaction{ToUnixtime(wallTime),
                                                        Config(game).gemRewardVideoAdBoostConfig.GemReward()});
}

TimeSpan GetTimeToNextBonusGems(const GameRules& game) {
  return UntilMidnightAfter(game.db.Live().statistics.watchBoostForGems.lastReward, game.clock);
}

}  // namespace morvane::rules
