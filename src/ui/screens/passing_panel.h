#pragma once
// A panel that opens over what is there without being a screen. It goes with the back key, and when a screen opens or
// closes: then it would stand over something else. One of its kind beside it makes way for it.
#include "engine/scene/component.h"
#include "foundation/base/signal.h"

namespace morvane::ui {

class PassingPanel final : public Component {
 private:
  void OnEnable() override;
  void Update() override;
  void OnDisable() override;

  Connection back_;
  int32_t screens_ = 0;  // that were open below it
};

}  // namespace morvane::ui
