#pragma once
// A handle that the player drags along a bar.
#include "engine/input/pointer_listener.h"
#include "engine/widgets/widget.h"
#include "foundation/base/signal.h"
#include "foundation/content/part.h"

namespace morvane::engine {

class Slider final : public Widget, public PointerListener, public DragListener {
 public:
  float Value() const { return value_; }  // from 0 to 1
  void SetValue(float value);
  Signal<float> Changed;  // by the player

  void OnPointerDown(const Pointer& pointer) override { Drag(pointer); }
  void OnDrag(const Pointer& pointer) override { Drag(pointer); }

  void Serialize(Archive& ar) override;

 protected:
  bool TakesFingers() const override { return true; }
  void LateUpdate() override;

 private:
  void Drag(const Pointer& pointer);

  float value_ = 0;
  Part<Widget> fill_, handle_;
};

}  // namespace morvane::engine
