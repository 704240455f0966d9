#pragma once
// Leads each finger to the interface elements under it.
#include <functional>
#include <vector>

#include "engine/input/click_run.h"
#include "engine/input/input.h"
#include "engine/input/pointer_listener.h"
#include "engine/scene/component.h"

namespace morvane::engine {

class Pointers {
 public:
  // The topmost element at a point that takes fingers, or null: then the world lies under it.
  using HitTest = std::function<SceneObject*(glm::vec2 position)>;
  explicit Pointers(HitTest hit) : hit_(std::move(hit)) {}

  void Send(Input& input, double now);
  // What the mouse rests on, or null.
  void PointAt(SceneObject* hit);

 private:
  template <class Listener>
  struct Target {
    Ref<Component> component;
    Listener* listener = nullptr;
    bool operator==(const Target& other) const { return component == other.component; }
  };
  struct Press {
    Pointer pointer;
    Page page;
    Target<PointerListener> under, pressed;
    Target<DragListener> dragged;
    bool isDragging = false;
  };

  template <class Listener>
  static Target<Listener> FindAbove(SceneObject* object);
  template <class Listener, class... Args>
  static void Tell(const Target<Listener>& target, const char* name, void (Listener::*event)(Args...), Args... args);

  void Follow(Press& press, const Touch& touch, SceneObject* hit, float dragThreshold);

  HitTest hit_;
  std::vector<Press> presses_;
  ClickRun clicks_;
  Target<PointerListener> pointedAt_;
};

}  // namespace morvane::engine
