#pragma once
// A label on the map or in the village. The nearer the camera, the larger it is.
#include "ui/effects/floating_ui.h"

namespace morvane::views {

class WorldLabel : public FloatingUI {
 public:
  void Serialize(Archive& ar) override;

 protected:
  void LateUpdate() override;

 private:
  float baseSize_ = 0;
  float sizeFactor_ = 40;  // over the distance
};

}  // namespace morvane::views
