#pragma once
// Gems for videos, so many a day: free ones in the shop, and a bonus for doubling the income several times. Their days
// are those of the player's own calendar.
#include "rules/dungeon/dungeons.h"
#include "rules/shop/videos/ad_config.h"

namespace morvane::rules {

// How such a day is stored: the local date, as if it were one in UTC.
DateTime GetDayKey(const Clock& clock);

// ---- in the shop

bool FreeGemsEnabled();
int32_t GetFreeGemsWatchCount(const Dungeons& game);  // today
bool CanWatchFreeGemsAd(const Dungeons& game);
[[nodiscard]] bool TriggerWatchedFreeGemsAd(Dungeons& game);  // false when there are none, or they could not be stored
TimeSpan GetTimeToNextFreeGems(const Dungeons& game);

// ---- at the shrines

enum class BonusGemsState : int32_t { NeedMoreAds, CanClaim, WaitForTimer };
BonusGemsState GetBonusGemsState(const Dungeons& game);
[[nodiscard]] bool TriggerClaimBonusGems(Dungeons& game);  // false when they are not due, or could not be stored
TimeSpan GetTimeToNextBonusGems(const Dungeons& game);

}  // namespace morvane::rules
