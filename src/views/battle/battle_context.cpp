#include "views/battle/battle_context.h"

#include "engine/engine.h"
#include "engine/graphics/painting_in_turns.h"
#include "engine/templates/scenes.h"
#include "foundation/base/context_store.h"
#include "foundation/base/log.h"
#include "foundation/storage/settings.h"
#include "rules/dungeon/dungeon_config_service.h"
#include "rules/dungeon/game_rules.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/battle/effects/presenter.h"
#include "views/battle/effects/projectiles.h"
#include "views/battle/fighters/bars.h"
#include "views/battle/scene/battle_camera.h"
#include "views/battle/scene/sandbox.h"
#include "views/battle/screens/hud.h"
#include "views/battle/screens/reward_screen.h"
#include "views/battle/screens/selection_screen.h"
#include "views/common/refusals.h"

namespace morvane::views {

static const Logger kLog("BattleContext");
using Hold = BattleDirector::Hold;

// ---- before the fight

void BattleContext::Awake() {
  config_ = ContextConfigStore::Instance()->GetConfig<BattleContextConfig>();
  director_.emplace(Rules().heroes.battleTables);
}

void BattleContext::Start() {
  SimpleCamera& camera = *SimpleCamera::Instance();
  camera.SetState(std::make_shared<CameraBattleState>(*director_, *entityViewManager_));
  camera.ApplyConfig(*cameraSelectionConfig_);
  camera.SetLensShift({0, 0});
  camera.LockRotation();
  camera.InstantApplyIntend();
  AudioManager::Instance()->PlayMusic(selectMusic_);  // without one, the place's tune plays on
  if (!config_) {
    kLog.Error("There is no battle to fight");
    return SwitchBackToScene();
  }
  Listen(director_->Message, [this](const BattleMessage& message) {
    Present(message, director_->Simulation()->State(), *entityViewManager_);
  });
  Listen(director_->WaveEntered, [this](BattleEntity* boss) { EnterWave(boss); });
  Listen(director_->BattleFinished, [this](BattleDirector::Finished how) { OnBattleFinished(how); });
  Listen(Lifecycle::Instance()->Suspended, [this] {
    if (state_ == BattleState::Running) Pause(true);
  });
  PrepareFighters();
  SetSandboxMode(config_->sandboxModeEnabled);
  Scenes::Instance()->Add(config_->sceneReference.Get(), *this, [this](SceneObject* scene) {
    if (!scene) {
      kLog.Error("The place of the battle is missing");
      return SwitchBackToScene();
    }
    if (!config_->sandboxModeEnabled) OpenHeroSelection();
    Run(OpenCurtain());
  });
}

// The camera of the fight is nearer. What it will see is painted too, or the fight would begin with a jolt.
Routine BattleContext::OpenCurtain() {
  for (int look = 0; look < 2; ++look) {
    SimpleCamera::Instance()->ApplyConfig(look == 0 ? *cameraDefaultConfig_ : *cameraSelectionConfig_);
    SimpleCamera::Instance()->InstantApplyIntend();
    PaintingInTurns painting;
    do { co_await NextFrame(); } while (!painting.IsDone());
  }
  if (isLeaving_) co_return;
  LoadingScreenContext::StopLoading();
  if (config_->sandboxModeEnabled) BeginFight();
}

std::vector<HeroStateData> BattleContext::HeroStates() const {
  return config_->battle->HeroStates().value_or(std::vector<HeroStateData>());
}

// Under another screen nobody can be dragged.
bool BattleContext::HasSomethingToDo() const {
  return state_ == BattleState::Running || (BattleFormationTutorialContext::IsShown() && Menu().ScreenCount() == 1);
}

void BattleContext::AddWaves(const Waves& waves) {
  for (const EncounterFormation& wave : waves) {
    BattleDirector::Wave enemies = CreateBattleEntities(wave, Rules().heroes.battleTables);
    formation_->PrepareWave(enemies, static_cast<int32_t>(director_->Waves().size()));
    director_->AddWave(std::move(enemies));
  }
  const auto& durations = Lifecycle::Instance()->Config().Get<BattleDirectorConfig>();
  const MVTimeSpan& limit = director_->IsBossBattle() ? durations.bossBattleDuration : durations.waveBattleDuration;
  director_->SetTimeLimit(static_cast<float>(limit.Timespan().TotalSeconds()));
}

void BattleContext::PrepareFighters() {
  const auto custom = ContextConfigStore::Instance()->GetConfig<CustomBattleConfig>();
  if (custom && config_->sandboxModeEnabled) {
    int32_t slot = 0;
    for (const EntityRef& hero : CreateBattleEntities(custom->team0, Rules().heroes.battleTables)) {
      Heroes().SetHero(hero, slot++);
    }
    return AddWaves(custom->team1);
  }
  const std::vector<HeroStateData> states = HeroStates();
  Waves waves = config_->battle->waves;
  if (config_->battle->HeroStates()) RemoveClearedWaves(waves, states);
  AddWaves(waves);

  const BattleDirector::Wave* first = director_->NextWave();
  for (size_t i = 0; first && i < first->size(); ++i) {  // the player sees whom he will fight
    BattleEntity& enemy = *(*first)[i];
    if (IsDead(states, enemy.db.id)) continue;
    entityViewManager_->GetView(enemy).LookAt(formation_->OppositeOf(kEnemyTeam, i), true);
  }
}

void BattleContext::OpenHeroSelection() {
  Menu().PushScreen(config_->screenFlowConfig->battleSelectionScreen, {},
                    [this] { Menu().PushScreen(config_->screenFlowConfig->battleHudScreen); });
}

// ---- the fight

// A fallen hero keeps his place until he can fight again, unless somebody else has taken it.
std::vector<std::string> BattleContext::ChosenFormation() const {
  std::vector<std::string> chosen = Heroes().HeroIds();
  const std::vector<HeroStateData> states = HeroStates();
  for (size_t i = 0; i < std::min(chosen.size(), config_->formation.size()); ++i) {
    const std::string& before = config_->formation[i];
    if (chosen[i] == TeamFormation::kNobody && IsDead(states, before)) chosen[i] = before;
  }
  return chosen;
}

bool BattleContext::StartBattle() {
  if (state_ != BattleState::Prepare || isLeaving_) return false;
  config_->formation = ChosenFormation();
  config_->battle->OnFormationSelected(config_->formation);
  if (!config_->battle->OnStart()) return false;
  TrackEvent("battleStartedWithHeroes/" + std::to_string(Heroes().BattleEntities().size()));
  BeginFight();
  return true;
}

void BattleContext::BeginFight() {
  state_ = BattleState::Running;
  AudioManager::Instance()->PlayMusic(battleMusic_);
  SimpleCamera::Instance()->ApplyConfig(*cameraDefaultConfig_);  // also when the player has turned it
  formation_->EndArranging();
  CreateSimulation();
  for (const EntityRef& hero : Heroes().BattleEntities()) entityViewManager_->GetView(*hero);
  entityViewManager_->Each([](BattleEntityView& view) {
    if (!view.Entity().isBoss) HealthBarManager::Instance()->CreateHealthBar(view);
  });
  SetSpeedMode(BattleSettingsManager::Instance()->BattleSpeedActive());
  HealthBarManager::Instance()->InstantSetDelayedFill();
}

void BattleContext::CreateSimulation() {
  BattleSimulation& simulation =
      director_->CreateSimulation(config_->randomSeed, Heroes().BattleEntities(), HeroStates());
  for (const AbstractBattleModifierConfig* modifier : config_->battle->Modifiers()) simulation.AddModifier(*modifier);
  simulation.isTutorialBattle = config_->tutorialBattle || TutorialIsActive();
  // The guide asks for a tap on the first hero who is ready.
  const bool teachesTap = TutorialIsActive() && BattleSettingsManager::HasManualAbilities();
  simulation.isAutoBattle =
      config_->sandboxModeEnabled || (BattleSettingsManager::Instance()->AutoBattle() && !teachesTap);
  usedAutoBattle_ = simulation.isAutoBattle;
  director_->Start();
}

void BattleContext::Update() { director_->Update(FrameTime()); }

void BattleContext::EnterWave(BattleEntity* boss) {
  if (boss) {
    battleHudManager_->ShowBossHud(*boss);
    Run(IntroduceBoss(&entityViewManager_->GetView(*boss)));
  } else {
    battleHudManager_->ShowWaveHud();
    waveSfx_.PlayAsMenuSound();
    SimpleCamera::Instance()->SetState(std::make_shared<CameraBattleState>(*director_, *entityViewManager_));
  }
}

Routine BattleContext::IntroduceBoss(BattleEntityView* boss) {
  SimpleCamera& camera = *SimpleCamera::Instance();
  director_->Set(Hold::BossIntro, true);
  boss->TakeTheStage(true);
  AudioManager::Instance()->PlayMusic(bossMusic_);
  camera.SetState(std::make_shared<CameraMoveToTargetState>());
  camera.SaveIntention("battle");
  camera.ApplyConfig(*cameraBossPreviewConfig_);
  camera.SetTargetPosition(boss->Position());
  camera.SetLensShift({0, 0.25f});
  camera.UnlockRotation();
  camera.lerpSpeed = 4;
  co_await Seconds(0.1f);
  if (state_ != BattleState::Paused) boss->SetSpeed(1);
  boss->PlayAnimationState("Win", 0.1f);
  co_await Seconds(2);
  boss->TakeTheStage(false);
  camera.SetState(std::make_shared<CameraBossBattleState>(*director_, *entityViewManager_));
  camera.ApplyConfig(*cameraDefaultConfig_);
  camera.SetLensShift({0, 0});
  camera.LockRotation();
  camera.lerpSpeed = 7.5f;
  camera.LoadRadius("battle");
  co_await Seconds(1);
  boss->SetSpeed(state_ == BattleState::Paused ? 0 : entityViewManager_->AnimationSpeed());
  camera.lerpSpeed = 10;
  director_->Set(Hold::BossIntro, false);
}

void BattleContext::Pause(bool showsMenu) {
  if (state_ != BattleState::Running) return kLog.Warn("Cannot pause, since battle is not running!");
  state_ = BattleState::Paused;
  director_->Set(Hold::PlayerPause, true);
  entityViewManager_->Each([](BattleEntityView& view) { view.SetSpeed(0); });
  if (!showsMenu) return;
  Menu().PushScreen(pauseScreen_, {}, [this](BattlePauseResult result) {
    result == BattlePauseResult::Continue ? Continue() : Cancel();
  });
}

void BattleContext::Cancel() {
  Report(BattleResult::Cancel);
  SwitchBackToScene();
}

void BattleContext::Continue() {
  if (state_ != BattleState::Paused) return kLog.Warn("Cannot continue, since battle is not paused!");
  state_ = BattleState::Running;
  entityViewManager_->SetAnimationSpeed(entityViewManager_->AnimationSpeed());
  director_->Set(Hold::PlayerPause, false);
}

void BattleContext::SetSpeedMode(bool activated) {
  if (!DungeonConfigService::BattleSpeedButton()) return;
  director_->SetSpeedUp(activated);
  entityViewManager_->SetAnimationSpeed(activated ? 2 : 1);
  BattleSettingsManager::Instance()->SetBattleSpeedActive(activated);
}

void BattleContext::SetSandboxMode(bool enabled) {
  config_->sandboxModeEnabled = enabled;
  battleSandbox_->SetEnabled(enabled);
}

// ---- the end

void BattleContext::OnBattleFinished(BattleDirector::Finished how) {
  if (config_->sandboxModeEnabled) return;
  GetWorld().time.scale = 1;
  if (how == BattleDirector::Finished::Team0) {
    entityViewManager_->Each([](BattleEntityView& view) {
      if (view.Entity().teamId == kPlayerTeam) view.PlayAnimationState("Win", 0.1f);
    });
    if (wonFx_) SpawnFx(wonFx_, entityViewManager_->Object());
    Report(BattleResult::Won);
  } else {
    Report(how == BattleDirector::Finished::Team1 ? BattleResult::Lost : BattleResult::Cancel);
  }
  Run(OpenEndScreen(how));
}

void BattleContext::Report(BattleResult result) {
  if (state_ == BattleState::Finished) return;
  state_ = BattleState::Finished;
  director_->Set(Hold::Ended, true);
  if (result == BattleResult::Won) AudioManager::Instance()->PlayMusicOneShot(battleWonMusic_);
  if (result == BattleResult::Lost) AudioManager::Instance()->PlayMusicOneShot(battleLostMusic_);
  RetryUntilStored([this, result] { return Store(result); }, [this] { isEndStored_ = true; });
  SendTracking();
}

// Runs again after a refusal, and then leaves out the health that is stored already.
bool BattleContext::Store(BattleResult result) {
  const PreparedBattle& battle = *config_->battle;
  if (result != BattleResult::Cancel && !isHealthStored_) {
    isHealthStored_ = battle.OnHealthResult(director_->Simulation()->State().HeroStates());
    if (!isHealthStored_) return false;
  }
  if (result == BattleResult::Won) return StoreVictory(battle);
  battle.OnLost();
  return true;
}

void BattleContext::SendTracking() const {
  if (DungeonConfigService::ManuallyTriggerAbilitiesEnabled()) {
    TrackEvent(usedAutoBattle_ ? "battle/autoBattle" : usedAbilities_ ? "battle/manualBattle" : "battle/noInputBattle");
  }
  if (DungeonConfigService::BattleSpeedButton()) {
    TrackEvent(director_->WasSpeedUp() ? "battleSpeedMode/x2" : "battleSpeedMode/x1");
  }
}

Routine BattleContext::OpenEndScreen(BattleDirector::Finished how) {
  using Finished = BattleDirector::Finished;
  const float delay = how == Finished::TimeOut ? 0.f : director_->IsSpeedUp() ? 1.f : 2.f;
  co_await Seconds(delay);
  if (!isEndStored_) co_await Until([this] { return isEndStored_; });
  battleHudManager_->ClearCurrentHud();
  if (how == Finished::Team0) OpenRewards();
  if (how == Finished::Team1) OpenRetry(config_->screenFlowConfig->retryScreen);
  if (how == Finished::TimeOut) OpenRetry(config_->screenFlowConfig->timeoutScreen);
}

void BattleContext::OpenRewards() {
  Menu().PushScreen(battleRewardScreen_, {config_->battle});
  if (battleRewardMusic_.clip) {
    AudioManager::Instance()->PlayMusic(battleRewardMusic_);
  } else {
    AudioManager::Instance()->PlayMusicOfPlace();
  }
}

void BattleContext::OpenRetry(TemplateRef<YesNoMessageBox> question) {
  const bool canRetry = config_->battle->CanRetry();
  if (!canRetry) question = config_->screenFlowConfig->cannotRetryScreen;
  if (!question) return SwitchBackToScene();
  Menu().PushScreen(question, {}, [this, canRetry](ScreenResult result) {
    if (canRetry && result == ScreenResult::Yes) return Leave(SceneMapping::Battle);
    SwitchBackToScene();
  });
}

void BattleContext::Leave(SceneMapping to) {
  if (std::exchange(isLeaving_, true)) return;
  LoadingScreenContext::TriggerLoading([to] { Lifecycle::Instance()->SwitchState(to); });
}

void BattleContext::OnDestroy() {
  if (auto* projectiles = ProjectileManager::Instance()) projectiles->Clear();
}

void BattleContext::Serialize(Archive& ar) {
  ar("cameraSelectionConfig", cameraSelectionConfig_);
  ar("cameraDefaultConfig", cameraDefaultConfig_);
  ar("cameraBossPreviewConfig", cameraBossPreviewConfig_);
  ar("selectMusic", selectMusic_);
  ar("battleMusic", battleMusic_);
  ar("bossMusic", bossMusic_);
  ar("battleWonMusic", battleWonMusic_);
  ar("battleLostMusic", battleLostMusic_);
  ar("battleRewardMusic", battleRewardMusic_);
  ar("waveSfx", waveSfx_);
  ar.Optional("wonFx", wonFx_);
  ar("entityViewManager", entityViewManager_);
  ar("formation", formation_);
  ar("battleSandbox", battleSandbox_);
  ar("battleHudManager", battleHudManager_);
  ar("battleRewardScreen", battleRewardScreen_);
  ar("pauseScreen", pauseScreen_);
}

}  // namespace morvane::views
