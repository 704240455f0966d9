#pragma once
// Parts of the interface by their id, for tutorials, flights and screens that do not know each other. The id is the
// name that designers know it by ("upgrade_area.upgradeButton"), unless the file or the code gives another one.
#include <glm/vec2.hpp>
#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/rect.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::ui {

// Makes a component known by an id, as a member of it.
class UiElement {
 public:
  explicit UiElement(Component& owner) : owner_(owner) {}
  ~UiElement();
  UiElement(const UiElement&) = delete;
  UiElement& operator=(const UiElement&) = delete;

  // For the component's OnEnable: it is known from the first time that it is shown until it is destroyed.
  void Register();

  const std::string& InterfaceId() const { return id_; }
  void OverrideInterfaceId(std::string id);
  // Also as "hero_card.button#2", the second of several alike.
  bool IsCalled(std::string_view id) const;

  // A press on it: false when its screen closes, or a tutorial waits for another one. Otherwise the click is reported.
  bool TakePress();
  // It can be pressed whatever a tutorial allows.
  bool ignoreTutorial = false;

  SceneObject& Object() const { return owner_.Object(); }
  bool IsShown() const { return owner_.IsRunning() && !Object().IsGone(); }
  bool IsWithinReach() const;  // a finger on its middle would hit it

  void Serialize(Archive& ar);  // among the fields of the component

 private:
  void Unregister();

  Component& owner_;
  std::string id_;
  bool isRegistered_ = false;
};

// A place that others look for, such as the counter where coins fly to. May be put on any part.
class HighlightAbleObject final : public Component {
 public:
  UiElement element{*this};
  void Serialize(Archive& ar) override { element.Serialize(ar); }

 private:
  void OnEnable() override { element.Register(); }
};

class UIManager : public One<UIManager> {
 public:
  std::vector<UiElement*> GetUIObjects(std::string_view id) const;  // in the order in which they appeared
  bool IsRegistered(std::string_view id) const;

  // Before the button's own listeners hear of it. Ids without a button count as well.
  Signal<const std::string&> ButtonClicked;
  void NotifyButtonClicked(const std::string& id) { ButtonClicked(id); }

 private:
  friend class UiElement;
  std::map<std::string, std::vector<UiElement*>, std::less<>> elements_;
};

// Where something is on the screen, in pixels: a part of the interface, or an object of the world.
glm::vec2 ScreenPositionOf(const SceneObject& object);
Rect AreaOf(const SceneObject& object);  // the same with its size, in points

}  // namespace morvane::ui
