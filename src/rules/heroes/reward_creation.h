#pragma once
// Turns rewards as designers write them into bundles that can be granted.
#include "foundation/base/random.h"
#include "foundation/content/main_config.h"
#include "gamestate/records/game_database.h"
#include "gamestate/rewards/reward_config.h"
#include "gamestate/rewards/rewards.h"

namespace morvane::rules {

RewardsContainer CreateRewardsContainer(const RewardConfig& reward, const MainConfig& config, const GameDatabase& db,
                                        Random& random);
void AddToRewardsContainer(RewardsContainer& bundle, const RewardConfig& reward, const MainConfig& config,
                           const GameDatabase& db, Random& random);

}  // namespace morvane::rules
