#include "views/dungeon/openers.h"

#include "ui/lifecycle.h"

namespace morvane::views {

void DungeonScreensConfig::Serialize(Archive& ar) {
  ar("upgradeAreaScreen", upgradeAreaScreen);
  ar("upgradeWispScreen", upgradeWispScreen);
  ar("upgradeCrystalScreen", upgradeCrystalScreen);
  ar("statisticsScreen", statisticsScreen);
  ar("payRefillCrystals", payRefillCrystals);
  ar("adventureScreen", adventureScreen);
  ar("questScreen", questScreen);
  ar("mapScreen", mapScreen);
  ar("villageScreen", villageScreen);
}

const DungeonScreensConfig& DungeonScreens() { return Lifecycle::Instance()->Config().Get<DungeonScreensConfig>(); }

}  // namespace morvane::views
