#pragma once
// Turns rewards as designers write them into bundles that can be granted.
#include "foundation/main_config.h"
#include "foundation/random.h"
#include "gamestate/game_database.h"
#include "gamestate/reward_config.h"
#include "gamestate/rewards.h"

namespace morvane::rules {

RewardsContainer CreateRewardsContainer(const RewardConfig& reward, const MainConfig& config, const GameDatabase& db,
                                        Random& random);
void AddToRewardsContainer(RewardsContainer& bundle, const RewardConfig& reward, const MainConfig& config,
                           const GameDatabase& db, Random& random);

}  // namespace morvane::rules
