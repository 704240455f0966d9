#pragma once
// How the camera follows a fight: it keeps the living in sight, and one finger turns it.
#include "ui/camera/camera_states.h"

namespace morvane::views {

class BattleDirector;
class EntityViewManager;

class CameraBattleState : public SimpleCamera::State {
 public:
  CameraBattleState(const BattleDirector& director, const EntityViewManager& views)
      : director_(director), views_(views) {}
  void BeginState() override;
  void OnUpdate() override;

 protected:
  // It comes nearer while everybody stands in this part of the picture.
  struct Window {
    glm::vec2 from, to;
    bool Holds(glm::vec2 at) const { return at.x >= from.x && at.x <= to.x && at.y >= from.y && at.y <= to.y; }
  };
  void FollowFighters(float seconds, const Window& center);

 private:
  void Rotate();
  void Zoom(float seconds, const Window& center);
  const BattleDirector& director_;
  const EntityViewManager& views_;
  TouchCameraInputHelper input_;
};

class CameraBossBattleState final : public CameraBattleState {
 public:
  using CameraBattleState::CameraBattleState;
  void OnUpdate() override;
};

}  // namespace morvane::views
