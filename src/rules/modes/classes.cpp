#include "rules/modes/classes.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop_config.h"
#include "rules/modes/village/hunt/hunt_config.h"
#include "rules/modes/village/siege/siege_config.h"

namespace morvane::rules {

AssetClasses ModeAssets() {
  static const AssetClass classes[] = {
      // the labyrinth
      AssetClassOf<LabyrinthConfig>("LabyrinthConfig"),
      AssetClassOf<LabyrinthInstanceConfig>("LabyrinthInstanceConfig"),
      AssetClassOf<LabyrinthFloorConfig>("LabyrinthFloorConfig"),
      AssetClassOf<LabyrinthBattleConfig>("LabyrinthBattleConfig"),
      AssetClassOf<LabyrinthArtifactsConfig>("LabyrinthArtifactsConfig"),
      AssetClassOf<LabyrinthArtifactConfig>("LabyrinthArtifactConfig"),
      AssetClassOf<LabyrinthEmptyNodeConfig, LabyrinthAbstractNodeConfig>("LabyrinthEmptyNodeConfig"),
      AssetClassOf<LabyrinthBattleNodeConfig, LabyrinthAbstractNodeConfig>("LabyrinthBattleNodeConfig"),
      AssetClassOf<LabyrinthHealNodeConfig, LabyrinthAbstractNodeConfig>("LabyrinthHealNodeConfig"),
      AssetClassOf<LabyrinthResurrectNodeConfig, LabyrinthAbstractNodeConfig>("LabyrinthResurrectNodeConfig"),
      AssetClassOf<LabyrinthSupportHeroConfig, LabyrinthAbstractNodeConfig>("LabyrinthSupportHeroConfig"),
      AssetClassOf<LabyrinthEndNodeConfig, LabyrinthAbstractNodeConfig>("LabyrinthEndNodeConfig"),

      // the village
      AssetClassOf<VillageSiegeConfig>("VillageSiegeConfig"),
      AssetClassOf<VillageSiegeHuntConfig>("VillageSiegeHuntConfig"),
      AssetClassOf<VillageSiegeHuntModeConfig>("VillageSiegeHuntModeConfig"),
      AssetClassOf<VillageSiegeHuntEncounterConfig>("VillageSiegeHuntEncounterConfig"),
      AssetClassOf<HuntEncounterBalance>("HuntEncounterBalance"),

      // the labyrinth's shop
      AssetClassOf<LabyrinthShopConfig>("LabyrinthShopConfig"),
      AssetClassOf<LabyrinthShopItemReward, LabyrinthShopBaseItem>("LabyrinthShopItemReward"),
      AssetClassOf<LabyrinthShopSummonPoolItem, LabyrinthShopBaseItem>("LabyrinthShopSummonPoolItem"),
      AssetClassOf<LabyrinthShopSummonSpecificItem, LabyrinthShopBaseItem>("LabyrinthShopSummonSpecificItem"),
  };
  return classes;
}

}  // namespace morvane::rules
