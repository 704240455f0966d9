#pragma once
// What the video of a bubble brings. Each call draws anew, so what is paid may differ a little from what was shown.
#include "rules/dungeon/active_delvehold.h"
#include "rules/shop/videos/ad_scheduler.h"

namespace morvane::rules {

double GetCashReward(Dungeon& dungeon);  // some minutes of its income
double GetXpReward(GameRules& game);
double GetValorReward(GameRules& game);

// Of the five heroes with the lowest levels, whom the slime is to help. 0 without heroes.
int32_t GetAverageTop5HeroLevel(const GameDatabase& db);

// Of its currency, or the factor of its boost. Cash is that of the dungeon in which the player is, if he is in one.
double GetAmount(GameRules& game, const ActiveDelvehold* here, const AdBubbleConfig& bubble);
// Pays, and counts the video. False when that could not be stored: then it may be tried again.
[[nodiscard]] bool PayReward(GameRules& game, ActiveDelvehold* here, AdBubbleWatchedCounter& watched,
                             const AdBubbleConfig& bubble);

}  // namespace morvane::rules
