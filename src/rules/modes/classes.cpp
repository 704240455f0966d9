#include "rules/modes/classes.h"

#include "rules/modes/labyrinth/config/labyrinth_config.h"

namespace morvane::rules {

AssetClasses ModeAssets() {
  static const AssetClass classes[] = {
      // the labyrinth
      AssetClassOf<LabyrinthConfig>("LabyrinthConfig"),
      AssetClassOf<LabyrinthInstanceConfig>("LabyrinthInstanceConfig"),

      // the village
  };
  return classes;
}

}  // namespace morvane::rules
