#include "views/dungeon/dungeon_context.h"

#include "engine/templates/scenes.h"
#include "foundation/base/context_store.h"
#include "foundation/base/log.h"
#include "rules/heroes/roster/hero_manager.h"
#include "services/platform/support/support_desk.h"
#include "ui/camera/camera_states.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/highlights.h"
#include "views/common/hud/navigation.h"
#include "views/dungeon/map/village.h"
#include "views/dungeon/map/world_map.h"
#include "views/dungeon/openers.h"
#include "views/dungeon/scene/close_up.h"

namespace morvane::views {

static const Logger kLog("DungeonContext");
// Where the camera was in each view.
static constexpr const char *kDungeon = "dungeon", *kWorldMap = "worldmap", *kVillage = "village";

// ---- the scene

// Common heroes can be dismissed. A player who has only a few of them is not reminded of it yet.
static void SpareFewHeroes() {
  static constexpr size_t kFew = 6;
  HighlightManager* marks = HighlightManager::Instance();
  if (marks && Rules().heroes.GetWasteHeroes().size() <= kFew) marks->Acknowledge("heroDismissHighlight");
}

void DungeonContext::Awake() {
  SpareFewHeroes();
  delvehold_.emplace(Rules(), InTurn(Rules().heroes));
  records_ = TakeReturnRecords();
}

void DungeonContext::Start() {
  SimpleCamera::Instance()->SetState(std::make_shared<CameraDungeonState>());
  AudioManager::Instance()->EnterPlace(music_);
  SupportDesk::Instance()->RequestUnreadMessageCount();
  Enter(ShownDungeon());
}

void DungeonContext::Update() { delvehold_->Update(FrameTime()); }
void DungeonContext::OnDestroy() { delvehold_.reset(); }

// ---- the way into a dungeon

Dungeon& DungeonContext::ShownDungeon() const {
  if (delvehold_ && delvehold_->Current()) return *delvehold_->Current();
  GameRules& game = Rules();
  if (Dungeon* dungeon = game.Find(records_.from.locationId, records_.from.dungeonId)) return *dungeon;
  DungeonLocation& location = game.locations.front();
  Dungeon* last = location.GetLastUnlockedDungeon();
  return last ? *last : location.dungeons.front();
}

void DungeonContext::Enter(Dungeon& dungeon) {
  if (!dungeon.config.scene) kLog.Error(dungeon.Id() + " has no scene");
  if (!dungeon.config.scene || !delvehold_->LoadDungeon(dungeon)) {
    return LoadingScreenContext::StopLoading();  // the old one stays
  }
  if (scene_) scene_->Object().Destroy();
  Scenes::Instance()->Add(dungeon.config.scene.Get(), *this, [this](SceneObject* scene) { OnLoaded(scene); });
}

void DungeonContext::OnLoaded(SceneObject* scene) {
  const ReturnRecords records = std::exchange(records_, {});  // the next dungeon must not act on them
  scene_ = scene ? scene->Get<DungeonInstance>() : nullptr;
  if (!scene_) {
    kLog.Error("What was loaded is no dungeon: " + ShownDungeon().Id());
    return LoadingScreenContext::StopLoading();
  }
  delvehold_->OnSceneLoaded();
  scene_->Show(*delvehold_);

  SimpleCamera::Instance()->ClearIntention(kDungeon);
  Show(WorldState::Dungeon);
  LoadingScreenContext::StopLoading();

  const bool tutorialWaits = CanStartTutorial();
  const std::vector<ArrivalStep> steps = tutorialWaits ? std::vector<ArrivalStep>() : ArrivalSteps(records);
  for (const ArrivalStep& step : steps) Take(step);
  RememberReturn();
  NotifyAll(ArrivedInDungeon{.mayAsk = !tutorialWaits && steps.empty()});
}

void DungeonContext::Take(const ArrivalStep& step) const {
  if (!step.showsNewArea) return Open(step.opens, {.id = step.id, .building = step.building});
  const DungeonArea* area = ShownDungeon().GetNewestArea();
  const AreaInstance* view = area ? scene_->GetArea(area->Id()) : nullptr;
  Tutorials* tutorials = Tutorials::Instance();
  if (!view) return Open(ScreenLink::Adventure);
  if (tutorials) tutorials->PushCommands(view->UnlockCommands().GetCommandList(), "AreaUnlock");
}

// Scenes that leave no record of their own lead back to the same dungeon.
void DungeonContext::RememberReturn() const {
  const Dungeon& here = ShownDungeon();
  ContextConfigStore::Instance()->StoreConfig(
      DungeonReturnConfig{.locationId = here.location.Id(), .dungeonId = here.Id()});
}

void DungeonContext::SwitchDungeon(const Dungeon& to) {
  LoadingScreenContext::TriggerLoading([location = to.location.Id(), id = to.Id()] {
    DungeonContext* context = Instance();
    Dungeon* dungeon = Rules().Find(location, id);
    if (!context || !dungeon) return LoadingScreenContext::StopLoading();
    context->OpenDungeon();
    context->Enter(*dungeon);
  });
}

// ---- views

bool DungeonContext::Leave() {
  if (!scene_) return false;
  Menu().PopAllScreens();
  LookBack();
  static constexpr const char* kNames[] = {kDungeon, kWorldMap, kVillage};
  SimpleCamera::Instance()->SaveIntention(kNames[static_cast<size_t>(state_)]);
  return true;
}

void DungeonContext::Show(WorldState state, ScreenLink building) {
  state_ = state;
  scene_->Object().SetActive(state == WorldState::Dungeon);
  worldMap_->Object().SetActive(state == WorldState::WorldMap);
  village_->Object().SetActive(state == WorldState::Village);
  if (DungeonHud* hud = DungeonHud::Instance()) hud->SetInDungeon(state == WorldState::Dungeon);
  static constexpr const char* kContexts[] = {"dungeon", "world", "village"};
  if (HighlightManager* marks = HighlightManager::Instance()) {
    marks->SetCurrentContext(kContexts[static_cast<size_t>(state)]);
  }

  SimpleCamera& camera = *SimpleCamera::Instance();
  camera.cameraCollider.ResetCollider();
  camera.SetTargetPosition(glm::vec3(0));  // each of them is seen whole
  camera.SetPivotPosition(glm::vec3(0));
  switch (state) {
    case WorldState::Dungeon:
      camera.ApplyConfig(scene_->CameraConfig());
      camera.LoadIntention(kDungeon);
      SelectInNavigation(NavState::Home);
      break;
    case WorldState::WorldMap:
      camera.ApplyConfig(worldMap_->CameraConfig());
      camera.LoadRadius(kWorldMap);
      if (camera.intendInfo.radius < worldMap_->CameraConfig().radius) {  // too near to see all of it
        const SceneObject* here = TutorialCameraAnchor::Get(ShownDungeon().Id());
        if (here) camera.StandAt(here->WorldPlace().position);
      }
      break;
    case WorldState::Village:
      camera.ApplyConfig(village_->CameraConfig());
      camera.LoadIntention(kVillage);
      // A player who comes out of a building sees that first, and then all of the village.
      if (const auto there = village_->PlaceOf(building)) camera.SetPivotPosition(*there);
      break;
  }
  camera.SetLensShift({0, 0});
  camera.InstantApplyIntend();
}

void DungeonContext::OpenDungeon() {
  if (Leave()) Show(WorldState::Dungeon);
}

void DungeonContext::OpenMap() {
  if (!Leave()) return;
  Show(WorldState::WorldMap);
  Menu().PushScreen(DungeonScreens().mapScreen, {}, [this] { OpenDungeon(); });
}

void DungeonContext::OpenVillage(const LinkRequest& request) {
  if (!Leave()) return;
  if (state_ != WorldState::Village) Show(WorldState::Village, request.building);
  Menu().PushScreen(
      DungeonScreens().villageScreen, {}, request.closed ? request.closed : [this] { OpenDungeon(); });
}

void DungeonContext::Serialize(Archive& ar) {
  ar("music", music_);
  ar("worldMap", worldMap_);
  ar("village", village_);
}

}  // namespace morvane::views
