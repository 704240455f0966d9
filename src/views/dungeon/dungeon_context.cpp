#include "views/dungeon/dungeon_context.h"

#include "engine/scene/world.h"
#include "engine/templates/scenes.h"
#include "engine/templates/templates.h"
#include "foundation/base/context_store.h"
#include "foundation/base/log.h"
#include "rules/heroes/roster/hero_manager.h"
#include "services/platform/support/support_desk.h"
#include "ui/camera/camera_states.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/reward_flight.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/back_button.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/highlights.h"
#include "views/common/hud/navigation.h"
#include "views/common/hud/places.h"
#include "views/common/reviews.h"
#include "views/dungeon/map/village.h"
#include "views/dungeon/map/world_map.h"
#include "views/dungeon/progress/adventure_screen.h"
#include "views/dungeon/progress/quest_screen.h"
#include "views/dungeon/upgrades/offline_income_screen.h"
#include "views/dungeon/upgrades/statistics_screen.h"
#include "views/dungeon/upgrades/upgrade_area_screen.h"
#include "views/dungeon/upgrades/upgrade_building_screens.h"
#include "views/dungeon/world/dungeon_finished_fx.h"

namespace morvane::views {

static const Logger kLog("DungeonContext");
// Where the camera was in each view.
static constexpr const char *kDungeon = "dungeon", *kWorldMap = "worldmap", *kVillage = "village";

// From the bar below to the counter.
static void FlyCash() {
  const SceneObject* bar = FindPlace(kNavigationBar);
  if (bar) PlayFx(LookOf(DungeonCurrencyType::MainCurrency), ScreenPositionOf(*bar));
}

template <class T>
static std::shared_ptr<T> Take() {
  ContextConfigStore& store = *ContextConfigStore::Instance();
  std::shared_ptr<T> record = store.GetConfig<T>();
  store.ClearConfig<T>();
  return record;
}

// ---- the scene

// Common heroes can be dismissed. Who has only a few should not think of it yet.
static void SpareFewHeroes() {
  static constexpr size_t kFew = 6;
  HighlightManager* marks = HighlightManager::Instance();
  if (marks && HeroManager::Instance()->GetWasteHeroes().size() <= kFew) marks->Acknowledge("heroDismissHighlight");
}

void DungeonContext::Awake() {
  SpareFewHeroes();
  delvehold_.emplace(*Dungeons::Instance(), InTurn(*HeroManager::Instance()));
  if (const auto record = Take<DungeonReturnConfig>()) return_ = *record;
  summonReturn_ = Take<SummonReturnConfig>();
  shopReturn_ = Take<ShopReturnConfig>();

  Listen(Lifecycle::Instance()->Resumed, [this] { Pay(delvehold_->OnResume(!CanStartTutorial())); });
  Listen(delvehold_->FinishedDuringRuntime, [this] { OnFinished(); });
  Keep(BackButtonStack::Instance()->SetContextCallback([this] { AskToLeave(); }));
  Keep(GlobalEventBus::Instance()->Listen<MilestoneReachedMessage>([this](const auto&) { FlyStar(); }));
}

void DungeonContext::Start() {
  SimpleCamera::Instance()->SetState(std::make_shared<CameraDungeonState>());
  AudioManager::Instance()->PlayMusic(music_);
  SupportDesk::Instance()->RequestUnreadMessageCount();
  Enter(ChooseDungeon());
  Run(PlaceQuests());
}

// Beside the dungeon, where the bars leave room for them.
Routine DungeonContext::PlaceQuests() {
  co_await Until([&] { return FindPlace(kQuestPlace) && delvehold_->Current(); });
  quests_ = &Templates::Instance()->Copy(questHud_, *FindPlace(kQuestPlace));
}

void DungeonContext::Update() { delvehold_->Update(FrameTime()); }
void DungeonContext::OnDestroy() { delvehold_.reset(); }

// ---- the way into a dungeon

Dungeon& DungeonContext::ChooseDungeon() const {
  Dungeons& game = *Dungeons::Instance();
  if (Dungeon* dungeon = game.Find(return_.locationId, return_.dungeonId)) return *dungeon;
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
  if (quests_) quests_->Refresh();
  Scenes::Instance()->Add(dungeon.config.scene.Get(), *this, [this](SceneObject* scene) { OnLoaded(scene); });
}

void DungeonContext::OnLoaded(SceneObject* scene) {
  scene_ = scene ? scene->Get<DungeonInstance>() : nullptr;
  if (!scene_) {
    kLog.Error("What was loaded is no dungeon: " + CurrentDungeon().Id());
    return LoadingScreenContext::StopLoading();
  }
  delvehold_->OnSceneLoaded();
  scene_->Show(*delvehold_);

  SimpleCamera::Instance()->ClearIntention(kDungeon);
  Show(WorldState::Dungeon);
  LoadingScreenContext::StopLoading();

  const bool tutorialWaits = CanStartTutorial();
  const bool mayAsk = !tutorialWaits && Arrive();
  RememberReturn();
  const ActiveDelvehold::OfflineIncome* income = delvehold_->HandleOfflineTime(mayAsk);
  income ? Pay(income) : HandleReviews();
}

// Goes on where the player left for another scene.
bool DungeonContext::Arrive() {
  using ReturnType = DungeonReturnConfig::ReturnType;
  const DungeonReturnConfig from = std::exchange(return_, {});
  const auto shop = std::exchange(shopReturn_, nullptr);
  const auto summon = std::exchange(summonReturn_, nullptr);
  const auto openInVillage = [this](ScreenLink building, bool opens = true) {
    OpenVillage({.building = building});
    if (opens) views::Open(building);
  };
  switch (from.returnType) {
    case ReturnType::None:
      if (shop && shop->shop == ScreenLink::LabyrinthShop) {
        openInVillage(ScreenLink::GearShop, false);
        views::Open(ScreenLink::LabyrinthShop);
      } else if (summon) {
        openInVillage(ScreenLink::Summon);
      } else {
        return true;
      }
      break;
    case ReturnType::Village: OpenVillage({}); break;
    case ReturnType::VillageLabyrinth: openInVillage(ScreenLink::Labyrinth, false); break;
    case ReturnType::VillageSiege: openInVillage(ScreenLink::VillageSiege); break;
    case ReturnType::VillageHunt:
      openInVillage(ScreenLink::VillageHunt);
      views::Open(ScreenLink::HuntSelection, {.id = from.huntId});
      break;
    case ReturnType::AreaFight: from.unlockedNewArea ? ShowNewArea() : OpenUpgradeArea({.id = from.areaId}); break;
    case ReturnType::Adventure: from.unlockedNewArea ? ShowNewArea() : OpenAdventure(); break;
  }
  return false;
}

void DungeonContext::ShowNewArea() {
  const DungeonArea* area = CurrentDungeon().GetNewestArea();
  const AreaInstance* view = area ? scene_->GetArea(area->Id()) : nullptr;
  Tutorials* tutorials = Tutorials::Instance();
  if (!view) return OpenAdventure();
  if (tutorials) tutorials->PushCommands(view->UnlockCommands().GetCommandList(), "AreaUnlock");
}

// Scenes that leave no record of their own lead back to the same dungeon.
void DungeonContext::RememberReturn() const {
  const Dungeon& here = CurrentDungeon();
  ContextConfigStore::Instance()->StoreConfig(
      DungeonReturnConfig{.locationId = here.location.Id(), .dungeonId = here.Id()});
}

// What came in while the player was away. When there is something to tell he is asked first.
void DungeonContext::Pay(const ActiveDelvehold::OfflineIncome* income) {
  if (!income) return;
  const OfflineIncomeConfig config{income->idleTime, income->maxIdleTime, income->reward};
  Menu().PushScreen(dungeonRewardScreen_, config, [this](bool isDoubled) {
    delvehold_->GrantOfflineIncome(isDoubled);
    FlyCash();
    HandleReviews();
  });
}

void DungeonContext::SwitchDungeon(const Dungeon& to) {
  LoadingScreenContext::TriggerLoading([location = to.location.Id(), id = to.Id()] {
    DungeonContext* context = Instance();
    Dungeon* dungeon = Dungeons::Instance()->Find(location, id);
    if (!context || !dungeon) return LoadingScreenContext::StopLoading();
    context->OpenDungeon();
    context->Enter(*dungeon);
  });
}

// ---- reviews

static void Tell(const char* line) { LogPlain(LogSeverity::Info, line); }

void DungeonContext::HandleReviews() {
  const auto request = Take<ReviewRequestConfig>();
  if (!request) return;
  Tell("[DungeonContext] A reviewRequest has been detected!");
  if (!Dungeons::Instance()->AllowedToShowReview()) {
    return Tell("[DungeonContext] But canceling, review condition are not met yet!");
  }
  Run(ShowReview(request->reviewFlow));
}

Routine DungeonContext::ShowReview(std::shared_ptr<ReviewFlow> review) {
  Tell("[DungeonContext] Triggering platforms review after short delay!");
  const WorldTime& time = GetWorld().time;
  const double due = time.realNow + 1;
  co_await Until([&] { return time.realNow >= due; });
  if (TutorialIsActive()) {
    Tell("[DungeonContext] Canceling review due to tutorial active atm!");
    co_return;
  }
  Tell("[DungeonContext] Showing review flow!");
  ReviewManager::Instance()->LaunchReviewFlow(review);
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
        const SceneObject* here = TutorialCameraAnchor::Get(CurrentDungeon().Id());
        if (here) camera.StandAt(here->WorldPlace().position);
      }
      break;
    case WorldState::Village:
      camera.ApplyConfig(village_->CameraConfig());
      camera.LoadIntention(kVillage);
      if (const auto there = village_->PlaceOf(building)) camera.SetTargetPosition(*there);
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
  Menu().PushScreen(mapScreen_, {}, [this] { OpenDungeon(); });
}

void DungeonContext::OpenVillage(const LinkRequest& request) {
  if (!Leave()) return;
  if (state_ != WorldState::Village) Show(WorldState::Village, request.building);
  Menu().PushScreen(
      villageScreen_, {}, request.closed ? request.closed : [this] { OpenDungeon(); });
}

// ---- screens

void DungeonContext::OpenUpgradeArea(const LinkRequest& request) {
  const DungeonArea* area = CurrentDungeon().FindArea(request.id);
  if (delvehold_->IsFinished() || !area || !area->IsUnlocked()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(upgradeAreaScreen_, {.areaId = request.id}, request.closed);
}

void DungeonContext::OpenUpgradeWisp() {
  if (delvehold_->IsFinished()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(upgradeWispScreen_);
}

void DungeonContext::OpenUpgradeCrystal() {
  if (delvehold_->IsFinished()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(upgradeCrystalScreen_);
}

void DungeonContext::OpenAdventure() {
  Menu().PopAllScreens();
  Menu().PushScreen(adventureScreen_);
}

void DungeonContext::OpenStatistics() {
  if (!delvehold_->IsFinished()) Menu().PushScreen(statisticsScreen_);
}

void DungeonContext::OpenQuest(Quest& quest) { Menu().PushScreen(questScreen_, {.questId = quest.id}); }

void DungeonContext::OpenCrystalRefill() {
  const DungeonGlobalConfig& config = Dungeons::Instance()->Section<DungeonGlobalConfig>();
  const PayGemForRewardConfig offer{.duration = config.CrystalRefillDuration(),
                                    .rewardAmount = CurrentDungeon().GetQuickCrystalRefillAmount(),
                                    .gemCost = config.CrystalsRefillGemCost()};
  Menu().PushScreen(payRefillCrystals_, offer, [this](bool pays) {
    if (pays && CurrentDungeon().TriggerQuickCrystalRefill()) FlyCash();
  });
}

void DungeonContext::AskToLeave() {
  if (TutorialIsActive()) return;
  Menu().PushScreen(leaveMessageBox_, {}, [](ScreenResult answer) {
    if (answer == ScreenResult::No) Lifecycle::Instance()->Quit();
  });
}

// ---- the camera

static constexpr glm::vec2 kAboveTheSheet{0, -0.37f};

void DungeonContext::LookAt(const SceneObject& what, float distance) {
  SimpleCamera& camera = *SimpleCamera::Instance();
  if (!before_) before_ = camera.intendInfo;
  camera.SetState(std::make_shared<CameraMoveToTargetState>());  // also beyond where the player may drag it
  camera.SetRadiusValue(distance);
  camera.SetLensShift(kAboveTheSheet);
  camera.SetTargetPosition(what.WorldPlace().position);
}

void DungeonContext::LookBack() {
  if (!before_) return;
  SimpleCamera& camera = *SimpleCamera::Instance();
  const CameraIntendInfo before = *std::exchange(before_, std::nullopt);
  camera.SetState(std::make_shared<CameraDungeonState>());
  camera.SetRadiusValue(before.radius);
  camera.SetTargetPosition(before.targetPosition);
  camera.SetLensShift({0, 0});
}

// ---- all of it is done

// The bars make room for the news.
void DungeonContext::OnFinished() {
  const double boost = CurrentDungeon().location.GetFinishedBoost() - 1;
  const double step = Dungeons::Instance()->Section<DungeonGlobalConfig>().dungeonFinishedBoost;
  DungeonFinishedFx& news = FXLayerManager::Instance()->PlayFx(dungeonFinishedFx_);
  news.Show(CurrentDungeon().Name(), boost - step, boost);

  const auto makeRoom = [](bool room) {
    if (DungeonHud* hud = DungeonHud::Instance()) hud->ForceHide(room);
    room ? NotifyAll(HideNavigation{}) : NotifyAll(ShowNavigation{});
  };
  makeRoom(true);
  news.AddPlaybackFinishedCallback([makeRoom] { makeRoom(false); });
}

// Each milestone is a star on the adventure map.
void DungeonContext::FlyStar() const {
  const SceneObject* button = FindPlace(kAdventureButton);
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!button || !camera) return;
  const glm::vec2 from = camera->GetCamera().GetView().size * glm::vec2(0.5f, 0.3f);  // where the upgraded thing is
  FXLayerManager::Instance()->PlayBezierFx(starFx_, from, ScreenPositionOf(*button), nullptr, star_);
}

void DungeonContext::Serialize(Archive& ar) {
  ar("music", music_);
  ar("worldMap", worldMap_);
  ar("village", village_);
  ar("upgradeAreaScreen", upgradeAreaScreen_);
  ar("upgradeWispScreen", upgradeWispScreen_);
  ar("upgradeCrystalScreen", upgradeCrystalScreen_);
  ar("adventureScreen", adventureScreen_);
  ar("villageScreen", villageScreen_);
  ar("mapScreen", mapScreen_);
  ar("dungeonRewardScreen", dungeonRewardScreen_);
  ar("questScreen", questScreen_);
  ar("questHud", questHud_);
  ar("statisticsScreen", statisticsScreen_);
  ar("leaveMessageBox", leaveMessageBox_);
  ar("payRefillCrystals", payRefillCrystals_);
  ar("dungeonFinishedFx", dungeonFinishedFx_);
  ar("starFx", starFx_);
  ar("star", star_);
}

}  // namespace morvane::views
