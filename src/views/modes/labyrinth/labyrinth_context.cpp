#include "views/modes/labyrinth/labyrinth_context.h"

#include "engine/templates/scenes.h"
#include "foundation/base/context_store.h"
#include "foundation/base/log.h"
#include "foundation/ports.h"
#include "rules/modes/labyrinth/run/support.h"
#include "ui/camera/camera_states.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/handover.h"
#include "views/modes/labyrinth/screens/artifact_screens.h"
#include "views/modes/labyrinth/screens/hero_screens.h"
#include "views/modes/labyrinth/screens/run_screens.h"

namespace morvane::views {

static const Logger kLog("LabyrinthContext");

// ---- the scene

void LabyrinthContext::Awake() {
  summonReturn_ = TakeRecord<SummonReturnConfig>();
  shopReturn_ = TakeRecord<ShopReturnConfig>();
  const auto record = ContextConfigStore::Instance()->GetConfig<LabyrinthContextConfig>();
  const LabyrinthConfig& config = Lifecycle::Instance()->Config().Get<LabyrinthConfig>();
  const LabyrinthInstanceConfig* labyrinth = record ? config.GetConfig(record->labyrinthId) : nullptr;
  if (labyrinth) run_.emplace(Rules(), *labyrinth);
}

void LabyrinthContext::Start() {
  if (!run_) return GiveUp("There is no such labyrinth.");
  AudioManager::Instance()->EnterPlace(music_);
  SimpleCamera::Instance()->SetState(std::make_shared<CameraDungeonState>());
  SetDefaultCamera();
  Keep(BackButtonStack::Instance()->SetContextCallback([this] {
    if (!TutorialIsActive()) Leave();
  }));
  Scenes::Instance()->Add(run_->Floor().labyrinthSceneReference.Get(), *this,
                          [this](SceneObject* scene) { OnLoaded(scene); });
}

void LabyrinthContext::OnLoaded(SceneObject* scene) {
  LabyrinthManager* floor = scene ? scene->Get<LabyrinthManager>() : nullptr;
  if (!floor) return GiveUp("The floor of " + run_->Id() + " cannot be loaded.");

  const bool wasOver = run_->Stored().hasStarted && !run_->CanBeContinued();
  if (wasOver) kLog.Warn("Calculating last progress!");
  const float lastProgress = run_->Progress();
  if (!run_->Begin()) return GiveUp("No run could be started.");

  LoadingScreenContext::StopLoading();
  if (wasOver) OpenResetScreen(lastProgress);
  floor->OnShow(*run_);
  isFloorShown_ = true;

  if (CanStartTutorial()) return;
  if (summonReturn_) Open(ScreenLink::Summon);
  if (shopReturn_ && shopReturn_->shop == ScreenLink::LabyrinthShop) Open(ScreenLink::LabyrinthShop);
}

// The curtain is still down.
void LabyrinthContext::GiveUp(const std::string& why) {
  kLog.Warn(why);
  Lifecycle::Instance()->SwitchState(SceneMapping::Dungeon);
}

// Begins anew when the run's time is over, but not while the player is on his way to another scene: a battle of this
// run must not begin in the next one. Nor during a video or a purchase, whose reward would be lost with the scene.
void LabyrinthContext::Update() {
  if (!isFloorShown_ || run_->CanBeContinued() || LoadingScreenContext::BlocksInput()) return;
  if (BackButtonStack::Instance()->HasLayerAboveMenus()) return;
  LoadingScreenContext::TriggerLoading();
  Lifecycle::Instance()->SwitchState(SceneMapping::Labyrinth);
}

void LabyrinthContext::Leave() {
  LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Dungeon); });
}

// ---- the camera

void LabyrinthContext::SetCameraConfig(const SimpleCameraConfig& config) {
  currentCameraConfig_ = &config;
  SimpleCamera::Instance()->ApplyConfig(config);
  SimpleCamera::Instance()->SetLensShift({0, 0});
}

// The player stands low, so that he sees what lies ahead.
void LabyrinthContext::SetDefaultCamera() {
  SetCameraConfig(*defaultCameraConfig_);
  SimpleCamera::Instance()->SetLensShift({0, 0.36f});
}

void LabyrinthContext::SwitchCameraConfig() {
  currentCameraConfig_ == defaultCameraConfig_.Get() ? SetOverviewCamera() : SetDefaultCamera();
}

// ---- what the bars open

template <class Screen>
static void OpenAlone(TemplateRef<Screen> which, typename Screen::Config config = {},
                      typename Screen::Closed closed = {}) {
  const IScreen* top = Menu().GetCurrentScreen();
  if (top && !top->IsClosing() && top->ScreenId() == which.Get()->name) return;
  Menu().PopAllScreens();
  Menu().PushScreen(which, std::move(config), std::move(closed));
}

static int32_t CountOf(InventoryItemType item) {
  return TransactionDBManager::Instance()->Live().inventory.currencies.GetItem(item);
}

void LabyrinthContext::OpenLabyrinth() { Menu().PopAllScreens(); }
void LabyrinthContext::OpenHeroesScreen() { OpenAlone(heroesManage_); }
void LabyrinthContext::OpenArtifactsScreen() { OpenAlone(artifactScreen_); }
void LabyrinthContext::OpenOverviewScreen() { OpenAlone(overviewScreen_); }

void LabyrinthContext::OpenSpyGlassScreen() {
  const LabyrinthSpyGlassConfig config{CountOf(InventoryItemType::SpyGlass), run_->Stored().floor.usedSpyGlass};
  OpenAlone(spyGlassScreen_, config, [this](bool uses) {
    if (uses && UseSpyGlass(*run_)) LabyrinthManager::Instance()->LiftAllFog();
  });
}

void LabyrinthContext::OpenPhoenixAshScreen() {
  const LabyrinthHeroesConfig config{.heroes = GetHeroesBelowFullHealth(*run_),
                                     .healPercentage = 1,
                                     .phoenixAshCount = CountOf(InventoryItemType::PhoenixAsh)};
  OpenAlone(phoenixAshScreen_, config, [this](const HeroChoice& choice) {
    if (choice.confirmed && UsePhoenixAsh(*run_)) Run(PlayPhoenixAshFx());
  });
}

Routine LabyrinthContext::PlayPhoenixAshFx() {
  const SceneObject* figure = &LabyrinthManager::Instance()->Player().Object();
  SimpleCamera::Instance()->SetTargetPosition(figure->WorldPlace().position);
  SimpleCamera::Instance()->SetRadius(0.5f);
  co_await Seconds(0.25f);
  SpawnFx(phoenixAshHealFx_, *figure);
  PlayMenuSound(phoenixAshHealSfx_);
}

// ---- what the run opens

void LabyrinthContext::OpenResetScreen(float progress) { Menu().PushScreen(expeditionResetScreen_, {progress}); }

void LabyrinthContext::OpenFinishedScreen() {
  Menu().PushScreen(expeditionFinishedScreen_, {}, [this] { Leave(); });
}

void LabyrinthContext::OpenArtifactSelectionScreen(std::vector<std::string> offer,
                                                   std::function<bool(const std::string&)> onSelected) {
  Menu().PushScreen(artifactSelectionScreen_, {offer}, [offer, onSelected](const std::string& chosen) {
    if (!onSelected(chosen)) return;
    for (const std::string& id : offer) TrackEvent("artifact/" + id + "/shown");
    TrackEvent("artifact/" + chosen + "/selected");
  });
}

void LabyrinthContext::Serialize(Archive& ar) {
  ar("defaultCameraConfig", defaultCameraConfig_);
  ar("overviewCameraConfig", overviewCameraConfig_);
  ar("music", music_);
  ar("phoenixAshHealFx", phoenixAshHealFx_);
  ar("phoenixAshHealSfx", phoenixAshHealSfx_);
  ar("heroesManage", heroesManage_);
  ar("artifactScreen", artifactScreen_);
  ar("artifactSelectionScreen", artifactSelectionScreen_);
  ar("overviewScreen", overviewScreen_);
  ar("expeditionResetScreen", expeditionResetScreen_);
  ar("expeditionFinishedScreen", expeditionFinishedScreen_);
  ar("spyGlassScreen", spyGlassScreen_);
  ar("phoenixAshScreen", phoenixAshScreen_);
}

}  // namespace morvane::views
