#include "rules/modes/classes.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"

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
  };
  return classes;
}

}  // namespace morvane::rules
