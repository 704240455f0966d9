#pragma once
// A spinner that hangs over something in the world and fills while a timer charges.
//
//   FloatingUiManager::Instance()->AddFloatingUI(spinner, forge).SetTimer(timer);
#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "foundation/time/timer.h"
#include "ui/effects/floating_ui.h"

namespace morvane::ui {

class ChargingTimerUi final : public FloatingUI {
 public:
  // It goes back to its pool when the timer is done. Whoever drops the timer before releases the spinner first.
  void SetTimer(ChargingTimer& timer);
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  void LateUpdate() override;

  Part<Image> spinner_, filler_;
  const ChargingTimer* timer_ = nullptr;
  Connection done_;
};

}  // namespace morvane::ui
