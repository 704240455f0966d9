#pragma once
// The one way into a battle, for areas, the adventure map, siege, hunt and labyrinth. The rules of a mode prepare the
// battle: who is fought, and what is stored of it.
//
//   StartBattle(MakeBattle(&BattleContextScreenConfigs::huntBattles, scene, hunt.PrepareBattle(index)),
//               WayBack(DungeonReturnConfig::ReturnType::VillageHunt));
//
// A battle that does not start from the main scene sets `returnScene`, and needs no way back.
#include "views/battle/handover.h"
#include "views/common/return_records.h"

namespace morvane::rules {
class AdventurePath;
class DungeonArea;
}  // namespace morvane::rules

namespace morvane::views {

// With the player's heroes and his last formation.
BattleContextConfig MakeBattle(AssetRef<BattleContextScreenFlowConfig> BattleContextScreenConfigs::*flow,
                               TemplateRef<PlaceMark> scene, BattleRef prepared);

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
