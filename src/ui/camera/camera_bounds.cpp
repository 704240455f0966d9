#include "ui/camera/camera_bounds.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/geometry/vector_field.h"
#include "engine/scene/scene_object.h"

namespace morvane::ui {

Volume Bounds::GetVolume(float farness) const { return {Object().WorldPlace(), glm::mix(size_, farSize_, farness)}; }

glm::vec3 Bounds::Clamp(glm::vec3 point, float farness) {
  glm::vec3 nearest = point;
  float least = INFINITY;
  for (const Bounds* bounds : all_) {
    const glm::vec3 inside = bounds->GetVolume(farness).ClosestPoint(point);
    if (const float distance = glm::distance(inside, point); distance < least) least = distance, nearest = inside;
  }
  return nearest;
}

void Bounds::Serialize(Archive& ar) {
  ReadVector(ar, "size", size_);
  farSize_ = size_;  // unless it says otherwise
  ReadVector(ar, "farSize", farSize_);
}

static bool IsThere(const Ref<Bounds>& bounds) { return bounds && bounds->IsRunning(); }

bool CameraTargetCollider::IsInCollider() const { return std::any_of(inside_.begin(), inside_.end(), IsThere); }

glm::vec3 CameraTargetCollider::GetLastClosestPoint(glm::vec3 position) const {
  glm::vec3 closest = position;
  float least = INFINITY;
  for (const Ref<Bounds>& bounds : left_) {
    if (!IsThere(bounds)) continue;
    const glm::vec3 point = bounds->GetVolume(farness_).ClosestPoint(position);
    const float distance = glm::distance(point, position);
    if (distance >= least) continue;
    least = distance;
    closest = point;
  }
  return closest;
}

void CameraTargetCollider::ResetCollider() {
  inside_.clear();
  left_.clear();
}

void CameraTargetCollider::Follow(glm::vec3 pivot, float farness) {
  farness_ = farness;
  for (size_t i = 0; i < Bounds::All().size(); ++i) {
    Bounds& bounds = *Bounds::All()[i];
    const auto known = std::find(inside_.begin(), inside_.end(), Ref<Bounds>(&bounds));
    const bool wasInside = known != inside_.end();
    const bool isInside = bounds.GetVolume(farness).Contains(pivot);
    if (isInside == wasInside) continue;
    if (isInside) {
      inside_.emplace_back(&bounds);
      bounds.Touched();
      continue;
    }
    inside_.erase(known);
    if (std::find(left_.begin(), left_.end(), Ref<Bounds>(&bounds)) == left_.end()) left_.emplace_back(&bounds);
    if (left_.size() > 6) left_.erase(left_.begin());
    bounds.Left();
  }
}

}  // namespace morvane::ui
