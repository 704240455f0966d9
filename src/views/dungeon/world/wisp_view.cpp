#include "views/dungeon/world/wisp_view.h"

#include <algorithm>

#include "engine/animation/animator.h"
#include "engine/templates/templates.h"
#include "foundation/flow/easing.h"
#include "views/dungeon/world/dungeon_instance.h"

namespace morvane::views {

static constexpr float kSpread = 0.7f;  // how far from their targets they stop, so that each can be seen

// ---- one wisp

void WispView::Follow(const Wisp& wisp, const DungeonInstance& dungeon) {
  if (step_ != wisp.step) {
    Begin(wisp, dungeon);
    id_ = wisp.id;
    step_ = wisp.step;
  }
  const bool isFlying = wisp.doing == Wisp::Doing::FlyingToArea || wisp.doing == Wisp::Doing::FlyingToFountain;
  if (isFlying && wisp.duration > 0) {
    const float share = std::min(1.f, wisp.elapsed / wisp.duration);
    const float height = Ease(SplineEasing::QuadInOut, 1 - std::abs(2 * share - 1));
    Object().place.position = start_ + (end_ - start_) * Ease(SplineEasing::QuadInOut, share) + rise_ * height;
  }
  if (wisp.doing != Wisp::Doing::Loading) return load_.TakeDown();
  load_.Hang(loadLabel_, Object());
  if (!load_) return;
  load_->Show(wisp.crystals);
  load_->ShowShare(wisp.capacity > 0 ? static_cast<float>(wisp.crystals / wisp.capacity) : 1);
}

void WispView::Begin(const Wisp& wisp, const DungeonInstance& dungeon) {
  if (step_ < 0) Object().SetWorldPlace({dungeon.Fountain().WispTarget().WorldPlace().position});
  switch (wisp.doing) {
    case Wisp::Doing::Choosing: return;
    case Wisp::Doing::FlyingToArea: return FlyTo(dungeon.GetArea(wisp.area->area.Id())->WispDock());
    case Wisp::Doing::FlyingToFountain: return FlyTo(dungeon.Fountain().WispTarget());
    case Wisp::Doing::Loading: SpawnFx(crystalEmitter_, Object()); return;
    case Wisp::Doing::Unloading:
      if (wisp.unloaded > 0) SpawnFx(crystalEmitter_, Object());
      if (Random::Instance()->Between(0.f, 1.f) > 0.75f) Object().Get<Animator>()->SetTrigger("doLooping");
      return;
  }
}

void WispView::FlyTo(const SceneObject& target) {
  Random& random = *Random::Instance();
  const auto chance = [&random] { return random.Between(-1.f, 1.f); };
  start_ = Object().place.position;
  end_ = target.WorldPlace().position + glm::vec3(chance(), 0, chance()) * kSpread;
  rise_ = glm::vec3(chance(), 2 + chance(), chance());
}

void WispView::Serialize(Archive& ar) {
  ar("crystalEmitter", crystalEmitter_);
  ar("loadLabel", loadLabel_);
}

// ---- all of them

void WispViewManager::Update() {
  if (!live_) return;
  std::erase_if(views_, [this](const Ref<WispView>& view) {
    if (view && std::ranges::any_of(live_->wisps, [&](const Wisp& wisp) { return wisp.id == view->Id(); }))
      return false;
    if (view) view->Object().Destroy();
    return true;
  });
  for (const Wisp& wisp : live_->wisps) ViewOf(wisp).Follow(wisp, *dungeon_);
}

const SceneObject& WispViewManager::GetTutorialWisp() {
  const Wisp& wisp = live_->GetTutorialWisp();
  WispView& view = ViewOf(wisp);
  view.Follow(wisp, *dungeon_);  // it may have come this moment
  return view.Object();
}

WispView& WispViewManager::ViewOf(const Wisp& wisp) {
  const auto found = std::ranges::find_if(views_, [&](const Ref<WispView>& view) { return view->Id() == wisp.id; });
  if (found != views_.end()) return **found;
  return *views_.emplace_back(&Templates::Instance()->Copy(wisp.isAdView ? wispAdView_ : wispView_, Object()));
}

void WispViewManager::Serialize(Archive& ar) {
  ar("wispView", wispView_);
  ar("wispAdView", wispAdView_);
}

}  // namespace morvane::views
