#include "views/battle/classes.h"

#include "views/battle/battle_context.h"
#include "views/battle/effects/floating_texts.h"
#include "views/battle/effects/projectiles.h"
#include "views/battle/scene/sandbox.h"
#include "views/battle/screens/hud.h"
#include "views/battle/screens/reward_screen.h"
#include "views/battle/screens/selection_screen.h"

namespace morvane::views {

ComponentClasses BattleViewComponents() {
  static const ComponentClass classes[] = {
      // fighters, also those in the dungeon
      ComponentClassOf<BattleEntityViewConfigV2>("BattleEntityViewConfigV2"),
      ComponentClassOf<BattleEntityView>("BattleEntityView"),
      ComponentClassOf<EntityViewManager>("EntityViewManager"),
      ComponentClassOf<BattleFxInstance, Poolable>("BattleFxInstance"),
      ComponentClassOf<BattleShieldFxInstance, BattleFxInstance, Poolable>("BattleShieldFxInstance"),
      ComponentClassOf<BattleFxManager>("BattleFxManager"),
      ComponentClassOf<ProjectileInstance>("ProjectileInstance"),
      ComponentClassOf<ProjectileManager>("ProjectileManager"),
      ComponentClassOf<DynamicBar>("DynamicBar"),
      ComponentClassOf<Healthbar>("Healthbar"),
      ComponentClassOf<HealthBarManager>("HealthBarManager"),
      // the battle scene
      ComponentClassOf<BattleContext>("BattleContext"),
      ComponentClassOf<BattleSandbox>("BattleSandbox"),
      ComponentClassOf<TeamFormationSlot, Solid>("TeamFormationSlot"),
      ComponentClassOf<TeamFormation>("TeamFormation"),
      ComponentClassOf<TeamFormationManager>("TeamFormationManager"),
      ComponentClassOf<BattleFormationTutorialContext>("BattleFormationTutorialContext"),
      ComponentClassOf<BattleUiTextFxInstance, Poolable>("BattleUiTextFxInstance"),
      ComponentClassOf<BattleUiTextFxManager>("BattleUiTextFxManager"),
      ComponentClassOf<LevelBar>("LevelBar"),
      ComponentClassOf<LevelBarManager>("LevelBarManager"),
      ComponentClassOf<BattleHudManager>("BattleHudManager"),
      ComponentClassOf<WaveHudUi>("WaveHudUi"),
      ComponentClassOf<BossHudUi>("BossHudUi"),
      ComponentClassOf<BattleTimer>("BattleTimer"),
      ComponentClassOf<BattleHudHeroCard>("BattleHudHeroCard"),
      // screens
      ComponentClassOf<BattleSelectionScreen, IScreen>("BattleSelectionScreen"),
      ComponentClassOf<BattleHudScreen, IScreen>("BattleHudScreen"),
      ComponentClassOf<BattlePauseScreen, IScreen>("BattlePauseScreen"),
      ComponentClassOf<BattleRewardScreen, IScreen>("BattleRewardScreen"),
  };
  return classes;
}

AssetClasses BattleViewAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<BattleFxConfig>("BattleFxConfig"),
      AssetClassOf<BattleSoundConfig>("BattleSoundConfig"),
      AssetClassOf<BattleContextScreenFlowConfig>("BattleContextScreenFlowConfig"),
      AssetClassOf<BattleContextScreenConfigs>("BattleContextScreenConfigs"),
      AssetClassOf<BattleDirectorConfig>("BattleDirectorConfig"),
  };
  return classes;
}

}  // namespace morvane::views
