#include "views/modes/labyrinth/classes.h"

#include "views/modes/labyrinth/entry/labyrinth_screen.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/labyrinth_context.h"
#include "views/modes/labyrinth/labyrinth_hud.h"
#include "views/modes/labyrinth/openers.h"
#include "views/modes/labyrinth/screens/artifact_screens.h"
#include "views/modes/labyrinth/screens/hero_screens.h"
#include "views/modes/labyrinth/screens/run_screens.h"
#include "views/modes/labyrinth/shop/shop_screen.h"

namespace morvane::views {

ComponentClasses LabyrinthViewComponents() {
  static const ComponentClass classes[] = {
      // its door, and its shop
      ComponentClassOf<LabyrinthScreen, IScreen>("LabyrinthScreen"),
      ComponentClassOf<LabyrinthEnterCard>("LabyrinthEnterCard"),
      ComponentClassOf<LabyrinthShopScreen, IScreen>("LabyrinthShopScreen"),
      ComponentClassOf<LabyrinthShopEntry>("LabyrinthShopEntry"),
      ComponentClassOf<LabyrinthShopPrice>("LabyrinthShopPrice"),
      ComponentClassOf<LabyrinthShopItemView>("LabyrinthShopItemView"),
      ComponentClassOf<LabyrinthShopConfirmScreen, IScreen>("LabyrinthShopConfirmScreen"),
      // a run
      ComponentClassOf<LabyrinthContext>("LabyrinthContext"),
      ComponentClassOf<LabyrinthHud>("LabyrinthHud"),
      ComponentClassOf<LabyrinthTimer>("LabyrinthTimer"),
      ComponentClassOf<LabyrinthManager>("LabyrinthManager"),
      ComponentClassOf<LabyrinthNode>("LabyrinthNode"),
      ComponentClassOf<LabyrinthBridge>("LabyrinthBridge"),
      ComponentClassOf<LabyrinthBridgeAnimationOffset>("LabyrinthBridgeAnimationOffset"),
      ComponentClassOf<LabyrinthPath>("LabyrinthPath"),
      ComponentClassOf<LabyrinthPlayer>("LabyrinthPlayer"),
      ComponentClassOf<LabyrinthArtifactCard>("LabyrinthArtifactCard"),
      ComponentClassOf<LabyrinthRewardRow>("LabyrinthRewardRow"),
      ComponentClassOf<LabyrinthWayHint>("LabyrinthWayHint"),
      ComponentClassOf<FloatingNodeUI, FloatingUI, Poolable>("FloatingNodeUI"),
      ComponentClassOf<LabyrinthHeroesManageScreen, IScreen>("LabyrinthHeroesManageScreen"),
      ComponentClassOf<LabyrinthHeroesHealScreen, IScreen>("LabyrinthHeroesHealScreen"),
      ComponentClassOf<LabyrinthHeroesResurrectScreen, IScreen>("LabyrinthHeroesResurrectScreen"),
      ComponentClassOf<LabyrinthPhoenixAshScreen, IScreen>("LabyrinthPhoenixAshScreen"),
      ComponentClassOf<LabyrinthSupportHeroScreen, IScreen>("LabyrinthSupportHeroScreen"),
      ComponentClassOf<LabyrinthArtifactScreen, IScreen>("LabyrinthArtifactScreen"),
      ComponentClassOf<LabyrinthArtifactSelectionScreen, IScreen>("LabyrinthArtifactSelectionScreen"),
      ComponentClassOf<LabyrinthBattlePrepareScreen, IScreen>("LabyrinthBattlePrepareScreen"),
      ComponentClassOf<LabyrinthChestPreviewScreen, IScreen>("LabyrinthChestPreviewScreen"),
      ComponentClassOf<LabyrinthOverviewScreen, IScreen>("LabyrinthOverviewScreen"),
      ComponentClassOf<LabyrinthSpyGlassScreen, IScreen>("LabyrinthSpyGlassScreen"),
      ComponentClassOf<LabyrinthExpeditionResetScreen, IScreen>("LabyrinthExpeditionResetScreen"),
  };
  return classes;
}

AssetClasses LabyrinthViewAssets() {
  static const AssetClass classes[] = {AssetClassOf<LabyrinthScreensConfig>("LabyrinthScreensConfig")};
  return classes;
}

}  // namespace morvane::views
