#include "views/dungeon/openers.h"

#include "ui/lifecycle.h"
#include "views/dungeon/dungeon_context.h"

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

// All of them lead nowhere until a dungeon is on the stage.
void AddDungeonLinks(ScreenLinks& links) {
  const auto add = [&links](ScreenLink link, ScreenLinks::Opener open) {
    links.Add(link, [open](const LinkRequest& request) {
      if (DungeonContext::Instance() && DungeonContext::Instance()->Scene()) open(request);
    });
  };
  add(ScreenLink::Dungeon, [](const auto&) { DungeonContext::Instance()->OpenDungeon(); });
  add(ScreenLink::Map, [](const auto&) { DungeonContext::Instance()->OpenMap(); });
  add(ScreenLink::Village, [](const auto& request) { DungeonContext::Instance()->OpenVillage(request); });
  add(ScreenLink::UpgradeArea, OpenUpgradeArea);
  add(ScreenLink::UpgradeWisp, [](const auto&) { OpenUpgradeWisp(); });
  add(ScreenLink::UpgradeCrystal, [](const auto&) { OpenUpgradeCrystal(); });
  add(ScreenLink::Adventure, [](const auto&) { OpenAdventure(); });
  add(ScreenLink::Statistics, [](const auto&) { OpenStatistics(); });
  add(ScreenLink::CrystalRefill, [](const auto&) { OpenCrystalRefill(); });
}

}  // namespace morvane::views
