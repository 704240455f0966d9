#pragma once
// The one way into a battle. Areas and the adventure map:
//
//   if (result == BattleInfoResult::Attack) StartMilestoneFight(area);
//
// Other modes say what is special about theirs, and bring the calls that pay for it:
//
//   BattleContextConfig battle = MakeBattle(&BattleContextScreenConfigs::huntBattles, scene, waves);
//   battle.battleWonAction = [id] { ... };
//   StartBattle(std::move(battle));
//
// They leave their `DungeonReturnConfig` in the `ContextConfigStore` before.
#include "views/battle/handover.h"

namespace morvane::rules {
class AdventurePath;
class DungeonArea;
}  // namespace morvane::rules

namespace morvane::views {

// With the player's heroes, his last formation and the shield that a video gave.
BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, Waves waves);
void StartBattle(BattleContextConfig battle);

// The next battle of an area, or of a path on the adventure map. The dungeon is saved before.
void StartMilestoneFight(DungeonArea& area);
void StartAdventureFight(AdventurePath& path, int32_t point);

}  // namespace morvane::views
