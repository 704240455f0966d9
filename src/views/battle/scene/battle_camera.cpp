#include "views/battle/scene/battle_camera.h"

#include "engine/scene/world.h"
#include "foundation/base/log.h"
#include "ui/guidance/tutorials.h"
#include "views/battle/fighters/entity_view_manager.h"
#include "views/battle/scene/director.h"

namespace morvane::views {

void CameraBattleState::BeginState() { LogPlain(LogSeverity::Info, "CameraBattleState.BeginState"); }

void CameraBattleState::OnUpdate() {
  const float seconds = context->GetWorld().time.frame;
  FollowFighters(seconds, {{0.275f, 0.1f}, {0.725f, 0.9f}});
  context->intendInfo.targetPosition.y = 0;
  GlidePivot(*context);
}

void CameraBossBattleState::OnUpdate() {
  const float seconds = context->GetWorld().time.frame;
  FollowFighters(seconds, {{0.1f, 0.1f}, {0.5f, 0.5f}});
  GlidePivot(*context);
}

void CameraBattleState::FollowFighters(float seconds, const Window& center) {
  input_.Update();
  if (!CanStartTutorial()) Rotate();
  if (director_.IsTimeRunning()) {
    std::optional<std::pair<glm::vec3, glm::vec3>> box;
    views_.Each([&](const BattleEntityView& view) {
      if (!view.Entity().IsAlive()) return;
      const glm::vec3 at = view.Position();
      box = box ? std::pair(glm::min(box->first, at), glm::max(box->second, at)) : std::pair(at, at);
    });
    glm::vec3& target = context->intendInfo.targetPosition;
    if (box) target += ((box->first + box->second) / 2.f - target) * std::clamp(seconds, 0.f, 1.f);
  }
  Zoom(seconds, center);
}

void CameraBattleState::Rotate() {
  const auto panning = input_.CheckPanning();
  const float width = context->GetCamera().GetView().size.x;
  if (!panning || width <= 0) return;
  const glm::vec2 delta = panning->delta * (context->scrollSensitivity * 100 / width);
  context->AddYRot(-delta.x);
  context->AddXRot(-delta.y);
}

void CameraBattleState::Zoom(float seconds, const Window& center) {
  constexpr Window kSafe{{0.1f, 0.1f}, {0.9f, 0.9f}};
  const View view = context->GetCamera().GetView();
  bool isTooNear = false, isTooFar = true;
  views_.Each([&](const BattleEntityView& each) {
    const glm::vec2 at(view.ToViewport(each.Position()));
    isTooNear |= each.Entity().IsAlive() && !kSafe.Holds(at);
    isTooFar &= center.Holds(at);
  });
  if (isTooNear) {
    context->SetRadius(1 + seconds * 0.5f);
  } else if (isTooFar) {
    context->SetRadius(1 - seconds * 0.5f);
  }
}

}  // namespace morvane::views
