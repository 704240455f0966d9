#pragma once
// Opens the screens of the dungeon in which the player is. Other topics reach them by the links of
// `views/common/screen_links.h`.
#include <string>

#include "foundation/content/asset.h"
#include "views/common/screen_links.h"

namespace morvane::views {

class AdventureScreen;
class DungeonStatisticsScreen;
class MapScreen;
class PayGemForRewardConfirmScreen;
class QuestScreen;
class UpgradeAreaScreen;
class UpgradeCrystalScreen;
class UpgradeWispScreen;
class VillageScreen;

// A section of the main configuration.
struct DungeonScreensConfig final : Asset {
  TemplateRef<UpgradeAreaScreen> upgradeAreaScreen;
  TemplateRef<UpgradeWispScreen> upgradeWispScreen;
  TemplateRef<UpgradeCrystalScreen> upgradeCrystalScreen;
  TemplateRef<DungeonStatisticsScreen> statisticsScreen;
  TemplateRef<PayGemForRewardConfirmScreen> payRefillCrystals;
  TemplateRef<AdventureScreen> adventureScreen;
  TemplateRef<QuestScreen> questScreen;
  TemplateRef<MapScreen> mapScreen;
  TemplateRef<VillageScreen> villageScreen;
  void Serialize(Archive& ar) override;
};
const DungeonScreensConfig& DungeonScreens();

// In a dungeon that is finished there is nothing to upgrade any more, and these four do nothing.
void OpenUpgradeArea(const LinkRequest& request);  // only of an open area
void OpenUpgradeWisp();
void OpenUpgradeCrystal();
void OpenStatistics();

void OpenCrystalRefill();
void OpenAdventure();
void OpenQuest(const std::string& questId);

// Once, when the game starts.
void AddDungeonLinks(ScreenLinks& links);

}  // namespace morvane::views
