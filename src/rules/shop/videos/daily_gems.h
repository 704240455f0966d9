#pragma once
// Gems for videos, so many a day: free ones in the shop, and a bonus for doubling the income several times. Their days
// are those of the player's own calendar.
#include "rules/dungeon/game_rules.h"
#include "rules/shop/videos/ad_config.h"

namespace morvane::rules {

// How such a day is stored: the local date, as if it were one in UTC.
DateTime GetDayKey(const Clock& clock);

// ---- in the shop

bool FreeGemsEnabled(const GameRules& game);
int32_t GetFreeGemsWatchCount(const GameRules& game);  // today
bool CanWatchFreeGemsAd(const GameRules& game);
[[nodiscard]] bool TriggerWatchedFreeGemsAd(GameRules& game);  // false when there are none, or they could not be stored
TimeSpan GetTimeToNextFreeGems(const GameRules& game);

// ---- at the shrines

enum class BonusGemsState : int32_t { NeedMoreAds, CanClaim, WaitForTimer };
BonusGemsState GetBonusGemsState(const GameRules& game);
[[nodiscard]] bool TriggerClaimBonusGems(GameRules& game);  // false when they are not due, or could not be stored
TimeSpan GetTimeToNextBonusGems(const GameRules& game);

}  // namespace morvane::rules
