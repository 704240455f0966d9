#pragma once
// The battle scene from the first look at the enemies to the way back. It reads who fights from the record that the
// launcher left, lets the player choose his heroes, shows the fight, and reports how it ended, once.
#include <functional>

#include "foundation/base/one.h"
#include "ui/camera/simple_camera.h"
#include "ui/effects/world_fx.h"
#include "ui/guidance/live_scene.h"
#include "ui/sound/sounds.h"
#include "views/battle/fighters/entity_view_manager.h"
#include "views/battle/handover.h"
#include "views/battle/scene/director.h"
#include "views/battle/scene/formation.h"

namespace morvane::views {

class BattleHudManager;
class BattlePauseScreen;
class BattleRewardScreen;
class BattleSandbox;

class BattleContext final : public Component, public One<BattleContext>, public LiveScene {
 public:
  using One<BattleContext>::Instance;
  enum class BattleState { Prepare, Running, Paused, Finished };
  enum class BattleResult { Won, Lost, Cancel };

  const BattleContextConfig& ContextConfig() const { return *config_; }
  BattleDirector& Director() { return *director_; }
  EntityViewManager& Views() const { return *entityViewManager_; }
  TeamFormation& Heroes() const { return formation_->Team1(); }
  BattleState State() const { return state_; }
  bool HasSomethingToDo() const override;
  std::vector<HeroStateData> HeroStates() const;  // empty when all begin in full health

  // The player has chosen. False when it does not begin: it runs already, or its price could not be stored.
  bool StartBattle();
  void Pause(bool showsMenu);
  void Continue();
  void Cancel();  // the player gives up
  void SetSpeedMode(bool activated);
  void SetSandboxMode(bool enabled);
  void NoteAutoBattle() { usedAutoBattle_ = true; }  // it was switched, in whatever direction
  void NoteAbilityInput() { usedAbilities_ = true; }
  // Back to where the player came from. Whoever leaves first decides where to.
  void SwitchBackToScene() { Leave(config_ ? config_->returnScene : SceneMapping::Dungeon); }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Start() override;
  void Update() override;
  void OnDestroy() override;
  void PrepareFighters();
  void AddWaves(const Waves& waves);
  Routine OpenCurtain();  // once all that stands behind it is painted
  void OpenHeroSelection();
  std::vector<std::string> ChosenFormation() const;
  void BeginFight();
  void CreateSimulation();
  void EnterWave(BattleEntity* boss);
  Routine IntroduceBoss(BattleEntityView* boss);
  void OnBattleFinished(BattleDirector::Finished how);
  void Report(BattleResult result);
  bool Store(BattleResult result);
  void SendTracking() const;
  Routine OpenEndScreen(BattleDirector::Finished how);
  void OpenRewards();
  void OpenRetry(TemplateRef<YesNoMessageBox> question);
  void Leave(SceneMapping to);

  AssetRef<SimpleCameraConfig> cameraSelectionConfig_, cameraDefaultConfig_, cameraBossPreviewConfig_;
  AudioClipWithVolumeConfig selectMusic_, battleMusic_, bossMusic_;
  AudioClipWithVolumeConfig battleWonMusic_, battleLostMusic_, battleRewardMusic_;
  SoundEvent waveSfx_;
  TemplateRef<WorldFxInstance> wonFx_;
  Part<EntityViewManager> entityViewManager_;
  Part<TeamFormationManager> formation_;
  Part<BattleSandbox> battleSandbox_;
  Part<BattleHudManager> battleHudManager_;
  TemplateRef<BattleRewardScreen> battleRewardScreen_;
  TemplateRef<BattlePauseScreen> pauseScreen_;

  std::shared_ptr<BattleContextConfig> config_;
  std::optional<BattleDirector> director_;
  BattleState state_ = BattleState::Prepare;
  bool isHealthStored_ = false;
  bool isEndStored_ = false;
  bool isLeaving_ = false;
  bool usedAutoBattle_ = false;
  bool usedAbilities_ = false;
};

inline BattleContext& Battle() { return *BattleContext::Instance(); }

}  // namespace morvane::views
