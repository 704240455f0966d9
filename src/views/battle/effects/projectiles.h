#pragma once
// What flies from one fighter to another. Its template gives the way: straight, in an arc, wobbling.
#include <optional>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/ref.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/flow/easing.h"

namespace morvane::views {

class ProjectileInstance final : public Component {
 public:
  void Set(glm::vec3 from, glm::vec3 to, float seconds);
  bool UpdatePosition(float seconds);  // true when it has arrived
  void Serialize(Archive& ar) override;

 private:
  // A movement that is added to the way. Each phase lasts the same share of the flight.
  struct EasingPhase {
    SplineEasing type = SplineEasing::Linear;
    std::array<float, 3> start{}, end{};
    void Serialize(Archive& ar);
  };
  void StartNextPhase();
  void FaceTowards(glm::vec3 next);

  SplineEasing easing_ = SplineEasing::Linear;
  std::vector<EasingPhase> easingPhases_;
  float timeToHit_ = 0;
  float currentTime_ = 0;
  size_t easingIndex_ = 0;  // of the next phase
  std::optional<Easing<glm::vec3>> easingPosition_, easingPhase_;
};

class ProjectileManager final : public Component, public One<ProjectileManager> {
 public:
  void SpawnProjectile(TemplateRef<ProjectileInstance> which, glm::vec3 from, glm::vec3 to, float seconds);
  void Clear();

 private:
  void Update() override;
  std::vector<Ref<ProjectileInstance>> projectiles_;
};

}  // namespace morvane::views
