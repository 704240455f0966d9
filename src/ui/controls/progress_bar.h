#pragma once
// A bar that glides to its value and throws sparks while it grows.
#include "engine/stage/burst.h"
#include "engine/widgets/widget.h"
#include "foundation/content/part.h"

namespace morvane::ui {

class ResponsiveProgressBar final : public Widget {
 public:
  // All from 0 to 1.
  void SetValue(float value);
  void SetTargetValue(float value) { targetValue_ = value; }
  void ClearSlider();  // with a burst

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void Show(float value);

  Part<Widget> fillRect_;
  Part<Burst> fillFx_, clearFx_;
  float particleEmission_ = 200;  // for a whole bar
  float sensitivity_ = 10;
  float value_ = 0;
  float targetValue_ = 0;
};

}  // namespace morvane::ui
