#pragma once
// What the video of a bubble brings. Each call draws anew, so what is paid may differ a little from what was shown.
#include "rules/dungeon/dungeons.h"
#include "rules/shop/videos/ad_scheduler.h"

namespace morvane::rules {

double GetCashReward(Dungeon& dungeon);  // some minutes of its income
double GetXpReward(Dungeons& game);
double GetValorReward(Dungeons& game);

// Of the five heroes with the lowest levels, whom the slime is to help. 0 without heroes.
int32_t GetAverageTop5HeroLevel(const GameDatabase& db);

// Of its currency, or the factor of its boost. Cash is that of the dungeon in which the player is.
double GetAmount(Dungeons& game, const AdBubbleConfig& bubble);
// Pays, and counts the video. False when that could not be stored: then it may be tried again.
[[nodiscard]] bool PayReward(Dungeons& game, AdBubbleWatchedCounter& watched, const AdBubbleConfig& bubble);

}  // namespace morvane::rules
