#include "ui/camera/touch_camera_input.h"

#include <glm/geometric.hpp>

namespace morvane::ui {

static const std::vector<Touch>& Fingers() {
  static const std::vector<Touch> none;
  return Input::Instance() ? Input::Instance()->Touches() : none;
}

static bool IsOverInterface() { return !Fingers().empty() && Fingers().front().isOverInterface; }

std::optional<glm::vec2> TouchCameraInputHelper::CheckClicked() const {
  if (Fingers().size() != 1 || wasPinching_ || isDragging_ || IsOverInterface()) return std::nullopt;
  const Touch& finger = Fingers().front();
  if (finger.phase != Touch::Phase::Ended || finger.isStray) return std::nullopt;
  return finger.position;
}

std::optional<TouchCameraInputHelper::Panning> TouchCameraInputHelper::CheckPanning() const {
  if (Fingers().size() != 1 || IsOverInterface()) return std::nullopt;
  const Touch& finger = Fingers().front();
  return Panning{finger.position, -finger.movement};
}

std::optional<TouchCameraInputHelper::Pinch> TouchCameraInputHelper::CheckZoom() const {
  if (Fingers().size() == 2 && !IsOverInterface()) {
    const Touch &a = Fingers()[0], &b = Fingers()[1];
    const float now = glm::distance(a.position, b.position);
    const float before = glm::distance(a.position - a.movement, b.position - b.movement);
    if (now < 1 || before < 1) return std::nullopt;  // two fingers on one spot say nothing
    return Pinch{(a.position + b.position) / 2.f, before / now};
  }
  const Input* input = Input::Instance();
  if (!input || input->WheelPinch() == 1) return std::nullopt;
  return Pinch{input->WheelPosition(), input->WheelPinch()};
}

void TouchCameraInputHelper::Update() {
  if (Fingers().empty()) wasPinching_ = false;
  if (Fingers().size() > 1) wasPinching_ = true;
  if (Fingers().size() != 1) {
    isDragging_ = false;
    return;
  }
  const Touch& finger = Fingers().front();
  if (finger.phase == Touch::Phase::Began) {
    start_ = finger.position;
    isDragging_ = false;
  } else if (glm::distance(start_, finger.position) > Input::Instance()->DragThreshold()) {
    isDragging_ = true;
  }
}

}  // namespace morvane::ui
