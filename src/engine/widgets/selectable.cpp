#include "engine/widgets/selectable.h"

#include "engine/scene/group.h"
#include "engine/scene/scene_object.h"

namespace morvane::engine {

bool Selectable::IsInteractable() const {
  if (!interactable) return false;
  for (const SceneObject* o = &Object(); o; o = o->Parent()) {
    const Group* group = o->Get<Group>();
    if (group && !group->interactable) return false;
  }
  return true;
}

void Selectable::OnPointerDown(const Pointer&) {
  isDown_ = true;
  Refresh();
}

void Selectable::OnPointerUp(const Pointer&) {
  isDown_ = false;
  Refresh();
}

void Selectable::OnClick(const Pointer& pointer) {
  const bool isTooSoon = pointer.isSecondClick ? mustBeRead || !takesDoubleClicks : mustBeRead && pointer.isLateHalf;
  if (IsInteractable() && !isTooSoon) OnClicked();
}

void Selectable::SetUnderFinger(bool is) {
  isUnderFinger_ = is;
  Refresh();
}

void Selectable::OnDisable() { isDown_ = isUnderFinger_ = isPointedAt_ = false; }

void Selectable::Refresh() {
  const State state = !IsInteractable() ? State::Disabled : isDown_ && isUnderFinger_ ? State::Pressed : State::Normal;
  if (state == state_) return;
  state_ = state;
  OnStateChanged(state);
}

const Picture* Selectable::ShownPicture() const {
  const PictureRef& look = state_ == State::Pressed    ? pressedSprite
                           : state_ == State::Disabled ? disabledSprite
                                                       : sprite;
  return look ? look.Get() : sprite.Get();
}

void Selectable::Serialize(Archive& ar) {
  Image::Serialize(ar);
  ar.Optional("pressedSprite", pressedSprite);
  ar.Optional("disabledSprite", disabledSprite);
  ar("interactable", interactable);
}

}  // namespace morvane::engine
