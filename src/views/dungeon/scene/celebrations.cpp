#include "views/dungeon/scene/celebrations.h"

#include "rules/dungeon/active_delvehold.h"
#include "ui/camera/simple_camera.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/dungeon_hud.h"
#include "views/common/hud/navigation.h"
#include "views/common/hud/places.h"

namespace morvane::views {

// ---- a milestone

void AdventureStarEffectTrigger::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<MilestoneReachedMessage>([this](const auto&) { FlyStar(); }));
}

void AdventureStarEffectTrigger::FlyStar() const {
  const SceneObject* button = FindPlace(kAdventureButton);
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!button || !camera) return;
  const glm::vec2 from = camera->GetCamera().GetView().size * glm::vec2(0.5f, 0.3f);  // where the upgraded thing is
  FXLayerManager::Instance()->PlayBezierFx(starBezierRewardFx_, from, ScreenPositionOf(*button), nullptr, star_);
}

void AdventureStarEffectTrigger::Serialize(Archive& ar) {
  ar("starBezierRewardFx", starBezierRewardFx_);
  ar("star", star_);
}

// ---- all of it is done

void FinishCelebration::Start() {
  Listen(ActiveDelvehold::Instance()->FinishedDuringRuntime, [this] { Celebrate(); });
  // The screen on which the last quest was claimed brings the bar back as it closes.
  Listen(Menu().ScreenChanged, [this] {
    if (needsRoom_) MakeRoom(true);
  });
}

void FinishCelebration::Celebrate() {
  const Dungeon& dungeon = *CurrentDungeon();
  const double boost = dungeon.location.GetFinishedBoost() - 1;
  const double step = Rules().Section<DungeonGlobalConfig>().dungeonFinishedBoost;
  DungeonFinishedFx& news = FXLayerManager::Instance()->PlayFx(dungeonFinishedFx_);
  news.Show(dungeon.Name(), boost - step, boost, dungeon.location.GainsFromBoost());
  MakeRoom(true);
  news.AddPlaybackFinishedCallback([self = Ref<FinishCelebration>(this)] {
    if (self) self->MakeRoom(false);
  });
}

void FinishCelebration::MakeRoom(bool room) {
  needsRoom_ = room;
  if (DungeonHud* hud = DungeonHud::Instance()) hud->ForceHide(room);
  room ? NotifyAll(HideNavigation{}) : NotifyAll(ShowNavigation{});
}

}  // namespace morvane::views
