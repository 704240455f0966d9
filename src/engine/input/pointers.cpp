#include "engine/input/pointers.h"

#include <algorithm>
#include <glm/geometric.hpp>
#include <utility>

#include "engine/scene/guarded.h"
#include "engine/scene/scene_object.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/selectable.h"

namespace morvane::engine {

template <class Listener>
Pointers::Target<Listener> Pointers::FindAbove(SceneObject* object) {
  for (; object; object = object->Parent()) {
    for (const auto& component : object->Components()) {
      if (!component->IsRunning()) continue;
      if (auto* listener = dynamic_cast<Listener*>(component.get())) return {component.get(), listener};
    }
  }
  return {};
}

template <class Listener, class... Args>
void Pointers::Tell(const Target<Listener>& target, const char* name, void (Listener::*event)(Args...), Args... args) {
  const Component* component = target.component.Get();
  if (!component || !component->IsRunning()) return;
  Guarded(component->Object().name, name, [&] { (target.listener->*event)(args...); });
}

// The wheel goes through the labels on the lowest layer.
static bool HangsOverWorld(const SceneObject& object) {
  const Canvas* const layer = object.GetAbove<Canvas>();
  return layer && layer->order <= 0;
}

static Page FindPage(SceneObject* hit) {
  if (!hit) return {};
  while (hit->Parent() && !hit->Parent()->Get<Canvas>()) hit = hit->Parent();
  return hit;
}

// The curtain between two scenes is a page that takes all clicks and does nothing with them.
static bool IsCurtain(const Page& page) {
  const Selectable* const cover = page && *page ? (*page)->Get<Selectable>() : nullptr;
  return cover && !cover->IsInteractable();
}

void Pointers::Send(Input& input, double now) {
  for (Touch& touch : input.touches_) {
    SceneObject* hit = hit_(touch.position);
    const Page page = FindPage(hit);
    touch.isOverInterface = hit != nullptr;
    if (touch.phase == Touch::Phase::Began) {
      const Pointer pointer = {.finger = touch.finger,
                               .start = touch.position,
                               .isSecondClick = clicks_.GoesOn(touch.position, now, input.dotsPerInch),
                               .isLateHalf = clicks_.IsLateHalf(touch.position, page, now, input.dotsPerInch)};
      touch.isStray = pointer.isSecondClick && !clicks_.IsMeantFor(page, now);
      presses_.push_back({.pointer = pointer, .page = page});
    }
    const auto press = std::find_if(presses_.begin(), presses_.end(),
                                    [&touch](const Press& p) { return p.pointer.finger == touch.finger; });
    if (press == presses_.end()) continue;
    if (touch.phase == Touch::Phase::Ended && !press->isDragging) {
      const glm::vec2 at = press->pointer.start;
      if (IsCurtain(press->page)) {
        clicks_.HitCurtain(at, press->page, now, input.dotsPerInch);
      } else {
        touch.isStray ? clicks_.Miss(now) : clicks_.Take(at, press->page, now);
      }
      touch.isStray |= page != press->page;
    }
    Follow(*press, touch, hit, input.DragThreshold());
    touch.isOverInterface |= press->isDragging;  // a finger that drags a list stays with it, wherever it goes
    if (touch.phase == Touch::Phase::Ended) presses_.erase(press);
  }

  if (input.wheel_ == 0) return;
  SceneObject* const hit = hit_(input.wheelAt_);
  if (hit && !HangsOverWorld(*hit)) {
    Tell(FindAbove<DragListener>(hit), "OnWheel", &DragListener::OnWheel, input.wheel_);
    input.wheel_ = 0;
  }
}

void Pointers::PointAt(SceneObject* hit) {
  const Target<PointerListener> now = FindAbove<PointerListener>(hit);
  if (now == pointedAt_) return;
  Tell(std::exchange(pointedAt_, now), "OnPointedAt", &PointerListener::OnPointedAt, false);
  Tell(now, "OnPointedAt", &PointerListener::OnPointedAt, true);
}

void Pointers::Follow(Press& press, const Touch& touch, SceneObject* hit, float dragThreshold) {
  using Event = const Pointer&;
  const auto tell = [&press](const auto& target, const char* name, auto event) {
    Tell<std::remove_pointer_t<decltype(target.listener)>, Event>(target, name, event, press.pointer);
  };
  press.pointer.position = touch.position;
  press.pointer.movement = touch.movement;

  const Target<PointerListener> under = FindAbove<PointerListener>(hit);
  if (under != press.under) {
    tell(press.under, "OnPointerExit", &PointerListener::OnPointerExit);
    press.under = under;
    tell(under, "OnPointerEnter", &PointerListener::OnPointerEnter);
  }
  if (touch.phase == Touch::Phase::Began) {
    if (!touch.isStray) press.pressed = under;
    press.dragged = FindAbove<DragListener>(hit);
    tell(press.pressed, "OnPointerDown", &PointerListener::OnPointerDown);
    return;
  }

  if (!press.isDragging && press.dragged.component &&
      glm::distance(press.pointer.start, touch.position) > dragThreshold) {
    press.isDragging = true;
    if (press.pressed.component && &press.pressed.component->Object() != &press.dragged.component->Object()) {
      tell(press.pressed, "OnPointerUp", &PointerListener::OnPointerUp);  // it was the list that the player meant
      press.pressed = {};
    }
    tell(press.dragged, "OnDragStart", &DragListener::OnDragStart);
  }
  if (press.isDragging && touch.movement != glm::vec2(0)) tell(press.dragged, "OnDrag", &DragListener::OnDrag);
  if (touch.phase != Touch::Phase::Ended) return;

  tell(press.pressed, "OnPointerUp", &PointerListener::OnPointerUp);
  const bool isClick = press.pressed == under && !press.isDragging && !touch.isStray;
  if (isClick) tell(under, "OnClick", &PointerListener::OnClick);
  if (press.isDragging) tell(press.dragged, "OnDragEnd", &DragListener::OnDragEnd);
  tell(press.under, "OnPointerExit", &PointerListener::OnPointerExit);
}

}  // namespace morvane::engine
