#pragma once
// The one way into a battle, for areas, the adventure map, siege, hunt and labyrinth. A mode says what is special about
// its battle, and brings the calls that store what happens in it:
//
//   BattleContextConfig battle = MakeBattle(&BattleContextScreenConfigs::huntBattles, scene, waves);
//   battle.rewardContainer = rewards;
//   battle.battleWonAction = [won, &db] { return db.ApplyTransaction(won); };
//   StartBattle(std::move(battle), WayBack(DungeonReturnConfig::ReturnType::VillageHunt));
//
// Who does not come from the main scene sets `returnScene` and names no way back.
#include "views/battle/handover.h"
#include "views/common/return_records.h"

namespace morvane::rules {
class AdventurePath;
class DungeonArea;
}  // namespace morvane::rules

namespace morvane::views {

// With the player's heroes and his last formation, which is stored anew when he changes it.
BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, Waves waves);
// The same for a battle that the rules have made whole: it shows its rewards, is tracked, and is stored when it is won.
BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, ProgressBattle prepared);
// A `modifierGetter` for the battles in which the shield that a video gave counts.
std::vector<const AbstractBattleModifierConfig*> VideoShield();

// Into the dungeon in which the player is now.
DungeonReturnConfig WayBack(DungeonReturnConfig::ReturnType type);

// With the switch `skipAndWinBattle` it is won at once, and the player is back.
void StartBattle(BattleContextConfig battle);
// From the main scene: the dungeon is saved before.
void StartBattle(BattleContextConfig battle, DungeonReturnConfig wayBack);

// The next battle of an area, or of a path on the adventure map.
void StartMilestoneFight(DungeonArea& area);
void StartAdventureFight(AdventurePath& path, int32_t point);

}  // namespace morvane::views
