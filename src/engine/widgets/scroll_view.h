#pragma once
// Moves the content of a widget whose layout is `scroll`: it follows the finger, rolls on and springs back at its ends.
#include <optional>

#include "engine/input/pointer_listener.h"
#include "engine/scene/component.h"

namespace morvane::engine {

class ScrollView final : public Component, public DragListener {
 public:
  // How far the content is pushed up, in points, and how far it can be.
  float Position() const { return position_; }
  float Range() const { return range_; }
  void ScrollTo(float position, bool glide = false);  // kept between 0 and the range
  // Brings a part of the content to the middle of the view.
  void Center(const class Widget& part, bool glide = false);

  // The layout tells how high view and content are, and learns where the content stands.
  float Follow(float view, float content);

  void OnDragStart(const Pointer& pointer) override;
  void OnDrag(const Pointer& pointer) override;
  void OnDragEnd(const Pointer& pointer) override;
  void OnWheel(float steps) override;

 private:
  void Update() override;

  float position_ = 0, range_ = 0;
  float speed_ = 0;  // points a second
  float dragged_ = 0;
  bool isDragged_ = false;
  std::optional<float> target_;
};

}  // namespace morvane::engine
