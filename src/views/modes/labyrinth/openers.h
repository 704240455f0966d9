#pragma once
// The doors of the labyrinth and of its shop, and the marks that call the player to them.
#include "foundation/content/asset.h"
#include "views/common/classes.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::views {

class LabyrinthScreen;
class LabyrinthShopScreen;

// A section of the main configuration.
struct LabyrinthScreensConfig final : Asset {
  TemplateRef<LabyrinthScreen> labyrinthScreen;
  TemplateRef<LabyrinthShopScreen> labyrinthShopScreen;
  TemplateRef<IScreen> labyrinthLockedScreen;
  void Serialize(Archive& ar) override;
};

// Once, when the game starts.
void AddLabyrinth(CommonViews& views, LocaTextFillManager& texts);

}  // namespace morvane::views
