#pragma once
// A switch whose knob slides. A tap flips it, and so does a drag, once, whichever way it goes.
#include "engine/widgets/selectable.h"
#include "foundation/base/signal.h"
#include "ui/guidance/ui_manager.h"
#include "ui/sound/sounds.h"

namespace morvane::ui {

class SliderToggleButton final : public Selectable, public DragListener {
 public:
  SliderToggleButton() { takesDoubleClicks = false; }

  Signal<bool> Toggled;  // whenever it is set, by whomever

  void SetState(bool on);
  bool State() const { return state_; }

  void Serialize(Archive& ar) override;

 private:
  void OnEnable() override;
  void OnClicked() override { Flip(); }
  void OnDragStart(const Pointer&) override { Flip(); }
  void Flip();

  UiElement element_{*this};  // obeys tutorials, but none can point at it
  AudioClipWithVolumeConfig sound_;
  bool state_ = false;
};

}  // namespace morvane::ui
