#include "views/battle/fighters/entity_view_manager.h"

#include <algorithm>

#include "engine/templates/templates.h"

namespace morvane::views {

BattleEntityView& EntityViewManager::GetView(BattleEntity& entity) {
  if (BattleEntityView* view = TryGetView(entity.id)) return *view;
  BattleEntityView& view = Templates::Instance()->Copy(viewTemplate_, Object());
  view.OnShow(entity.shared_from_this(), Object());
  view.InstantSyncPosition();
  view.SetSpeed(animationSpeed_);
  if (gaps_.empty()) {
    views_.emplace_back(&view);
  } else {
    views_[gaps_.back()] = &view;
    gaps_.pop_back();
  }
  return view;
}

BattleEntityView* EntityViewManager::TryGetView(EntityId entity) const {
  for (const Ref<BattleEntityView>& view : views_) {
    if (view && view->Entity().id == entity) return view.Get();
  }
  return nullptr;
}

void EntityViewManager::RemoveView(EntityId entity) {
  for (size_t i = 0; i < views_.size(); ++i) {
    BattleEntityView* const view = views_[i].Get();
    if (!view || view->Entity().id != entity) continue;
    ClearFxBelow(view->Object());
    view->OnHide();
    view->Object().Destroy();
    views_[i] = {};
    gaps_.push_back(i);
    return;
  }
}

void EntityViewManager::Clear() {
  for (BattleEntityView* view : AllViews()) RemoveView(view->Entity().id);
  views_.clear();
  gaps_.clear();
}

std::vector<BattleEntityView*> EntityViewManager::AllViews() const {
  std::vector<BattleEntityView*> all;
  Each([&](BattleEntityView& view) { all.push_back(&view); });
  return all;
}

void EntityViewManager::SetAnimationSpeed(float speed) {
  animationSpeed_ = speed;
  Each([speed](BattleEntityView& view) { view.SetSpeed(speed); });
}

void EntityViewManager::Update() {
  if (elbowRoom_[0] <= 0) return;
  const auto eachStanding = [this](const auto& visit) {
    Each([&](BattleEntityView& view) {
      if (view.Config() && view.Entity().IsAlive()) visit(view);
    });
  };
  elbows_.clear();
  float speed = 0;  // paused, nobody moves
  eachStanding([&](const BattleEntityView& view) {
    elbows_.push_back(view.GetElbows());
    speed = std::max(speed, view.TimeSpeed());
  });
  StepAside(elbows_, {elbowRoom_[0], elbowRoom_[1]}, FrameTime() * speed);
  if (floorRadius_ > 0) KeepOnFloor(elbows_, {floorMiddle_[0], floorMiddle_[1]}, floorRadius_, floorWidth_);
  size_t next = 0;
  eachStanding([&](BattleEntityView& view) { view.SetAside(elbows_[next++].aside); });
}

void EntityViewManager::Serialize(Archive& ar) {
  ar("viewTemplate", viewTemplate_);
  ar("elbowRoom", elbowRoom_);
  ar("floorMiddle", floorMiddle_);
  ar("floorRadius", floorRadius_);
  ar("floorWidth", floorWidth_);
}

}  // namespace morvane::views
