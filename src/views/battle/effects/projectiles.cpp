#include "views/battle/effects/projectiles.h"

#include <cmath>

#include "engine/templates/templates.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

// ---- one flight

void ProjectileInstance::Set(glm::vec3 from, glm::vec3 to, float seconds) {
  timeToHit_ = seconds;
  easingPosition_.emplace(from, to, seconds, easing_);
  Object().SetWorldPlace({from, {1, 0, 0, 0}, Object().place.scale});
  FaceTowards(to);
  easingIndex_ = 0;
  StartNextPhase();
}

void ProjectileInstance::StartNextPhase() {
  easingPhase_.reset();
  if (easingIndex_ == easingPhases_.size()) return;
  const EasingPhase& phase = easingPhases_[easingIndex_++];
  const auto point = [](const std::array<float, 3>& at) { return glm::vec3(at[0], at[1], at[2]); };
  easingPhase_.emplace(point(phase.start), point(phase.end), timeToHit_ / static_cast<float>(easingPhases_.size()),
                       phase.type);
}

bool ProjectileInstance::UpdatePosition(float seconds) {
  currentTime_ += seconds;
  easingPosition_->Increase(seconds);
  glm::vec3 next = easingPosition_->Current();
  if (easingPhase_) {
    easingPhase_->Increase(seconds);
    next += easingPhase_->Current();
    if (easingPhase_->EndReached()) StartNextPhase();
  }
  FaceTowards(next);
  Place place = Object().WorldPlace();
  place.position = next;
  Object().SetWorldPlace(place);
  return timeToHit_ <= currentTime_;
}

// Its picture points to the right, and turns on the screen.
void ProjectileInstance::FaceTowards(glm::vec3 next) {
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  const View view = camera->GetCamera().GetView();
  const glm::vec2 way = view.See(next).at - view.See(Object().WorldPlace().position).at;
  if (glm::dot(way, way) > 0) Object().motion.turn = glm::degrees(std::atan2(way.y, way.x));
}

void ProjectileInstance::EasingPhase::Serialize(Archive& ar) {
  ar("type", type);
  ar("start", start);
  ar("end", end);
}

void ProjectileInstance::Serialize(Archive& ar) {
  ar("easing", easing_);
  ar("easingPhases", easingPhases_);
}

// ---- all of them

void ProjectileManager::SpawnProjectile(TemplateRef<ProjectileInstance> which, glm::vec3 from, glm::vec3 to,
                                        float seconds) {
  if (!which) return;
  ProjectileInstance& projectile = Templates::Instance()->Copy(which, Object());
  projectile.Set(from, to, seconds);
  projectiles_.emplace_back(&projectile);
}

void ProjectileManager::Update() {
  std::erase_if(projectiles_, [this](const Ref<ProjectileInstance>& projectile) {
    if (!projectile) return true;
    if (!projectile->UpdatePosition(FrameTime())) return false;
    projectile->Object().Destroy();
    return true;
  });
}

void ProjectileManager::Clear() {
  for (const auto& projectile : projectiles_) {
    if (projectile) projectile->Object().Destroy();
  }
  projectiles_.clear();
}

}  // namespace morvane::views
