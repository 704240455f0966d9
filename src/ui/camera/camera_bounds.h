#pragma once
// Where the player may drag the camera to.
#include <glm/vec3.hpp>
#include <vector>

#include "engine/geometry/ray.h"
#include "engine/scene/component.h"
#include "foundation/base/signal.h"

namespace morvane::ui {

// A box around its place. It also tells when the camera's pivot comes and goes. The farther away the camera is, the
// more fits on the screen, and the less there is to drag: `farSize` holds at its farthest.
class Bounds final : public Component {
 public:
  Signal<> Touched;
  Signal<> Left;

  Volume GetVolume(float farness) const;                     // 0 is near, 1 far
  static const std::vector<Bounds*>& All() { return all_; }  // that are active
  static glm::vec3 Clamp(glm::vec3 point, float farness);    // the nearest place inside any of them

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override { all_.push_back(this); }
  void OnDisable() override { std::erase(all_, this); }

  static inline std::vector<Bounds*> all_;
  glm::vec3 size_{1}, farSize_{1};
};

// Remembers which bounds the pivot is in, and which ones it has left.
class CameraTargetCollider {
 public:
  bool IsInCollider() const;
  // The nearest point in those that it has left last; the place itself when there are none.
  glm::vec3 GetLastClosestPoint(glm::vec3 position) const;
  void ResetCollider();

  void Follow(glm::vec3 pivot, float farness);  // in each frame

 private:
  std::vector<Ref<Bounds>> inside_;
  std::vector<Ref<Bounds>> left_;  // the oldest first, six at most
  float farness_ = 0;
};

}  // namespace morvane::ui
