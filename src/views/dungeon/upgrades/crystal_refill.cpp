// Gems buy what the dungeon would earn in some hours.
#include "ui/screens/screen_controller.h"
#include "views/common/money/rewards.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"

namespace morvane::views {

void OpenCrystalRefill() {
  Dungeon& dungeon = DungeonContext::Instance()->ShownDungeon();
  const DungeonGlobalConfig& config = Rules().Section<DungeonGlobalConfig>();
  const PayGemForRewardConfig offer{.duration = config.CrystalRefillDuration(),
                                    .rewardAmount = dungeon.GetQuickCrystalRefillAmount(),
                                    .gemCost = config.CrystalsRefillGemCost()};
  Menu().PushScreen(DungeonScreens().payRefillCrystals, offer, [&dungeon](bool pays) {
    if (pays && dungeon.TriggerQuickCrystalRefill()) FlyCash();
  });
}

}  // namespace morvane::views
