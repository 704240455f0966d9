#pragma once
// Something to press. It shows its state, and tells derived classes when that changes and when it is clicked.
#include "engine/input/pointer_listener.h"
#include "engine/widgets/image.h"

namespace morvane::engine {

class Selectable : public Image, public PointerListener {
 public:
  enum class State : uint8_t { Normal, Pressed, Disabled };
  State GetState() const { return state_; }
  // A finger holds it down.
  bool IsHeld() const { return state_ == State::Pressed; }

  // The mouse is on it, and presses nothing. Then it is brighter, with all that stands on it.
  bool IsPointedAt() const { return isPointedAt_; }

  // Off: it looks disabled and cannot be clicked. One whose component is switched off keeps its look.
  bool interactable = true;
  bool IsInteractable() const;  // also as the groups say in which it stands

  // Off: quick clicks are one click, for what the second would only undo.
  bool takesDoubleClicks = true;
  // On: so is a slow double click whose first half has opened this page, for what costs something or gives it away.
  bool mustBeRead = false;

  // Its looks; where one is missing, `sprite` is shown.
  PictureRef pressedSprite, disabledSprite;

  void OnPointerEnter(const Pointer&) override { SetUnderFinger(true); }
  void OnPointerExit(const Pointer&) override { SetUnderFinger(false); }
  void OnPointerDown(const Pointer&) override;
  void OnPointerUp(const Pointer&) override;
  void OnClick(const Pointer&) override;
  void OnPointedAt(bool is) override { isPointedAt_ = is; }

  void Serialize(Archive& ar) override;

 protected:
  virtual void OnStateChanged(State) {}
  virtual void OnClicked() {}

  void Update() override { Refresh(); }
  void OnDisable() override;
  const Picture* ShownPicture() const override;
  bool TakesFingers() const override { return true; }
  bool IsLit() const override { return isPointedAt_ && state_ == State::Normal; }
  bool IsBlank() const override { return Image::IsBlank() && Widget::IsBlank(); }

 private:
  void SetUnderFinger(bool is);
  void Refresh();

  State state_ = State::Normal;
  bool isDown_ = false, isUnderFinger_ = false, isPointedAt_ = false;
};

}  // namespace morvane::engine
