#pragma once
// What lies and moves between the nodes of a floor: bridges, the markers that run along them, and the player's figure.
#include <optional>

#include "engine/animation/animator.h"
#include "engine/geometry/place.h"
#include "foundation/flow/easing.h"

namespace morvane::views {

// Leads from one node to the next. The player's thread lies on those that he has crossed.
class LabyrinthBridge final : public Component {
 public:
  void Span(glm::vec3 from, glm::vec3 to);
  void ShowThread(bool show);
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> planks_, thread_;
  float length_ = 1;  // for which it is drawn, along x
};

// Starts the animator of its object a little later, so that bridges do not float in step.
class LabyrinthBridgeAnimationOffset final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override { Run(Float()); }
  Routine Float();
  std::string animationStateName_ = "Bridge_Float";
  float randomness_ = 2.5f;  // seconds at most
};

// Runs from the current node to one that the player may choose, over and over.
class LabyrinthPath final : public Component {
 public:
  void Init(glm::vec3 from, glm::vec3 to);
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void DoReset() { easing_.emplace(0.f, 1.f, timing_, easingMethod_); }
  SplineEasing easingMethod_ = SplineEasing::Linear;
  float timing_ = 1;  // seconds for one run
  glm::vec3 offset_{0}, from_{0}, to_{0};
  std::optional<ValueEasing> easing_;
};

class LabyrinthPlayer final : public Component {
 public:
  void MoveTo(glm::vec3 position);
  void HopTo(glm::vec3 position);  // he is there at once, and his figure follows
  void PlayJump();
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  Part<Animator> figure_;
  float hopSeconds_ = 0.7f;
  std::optional<Easing<glm::vec3>> hop_;
};

}  // namespace morvane::views
