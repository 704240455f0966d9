#pragma once
// Finds the parts of a template by their names, for code that fills templates which have no class of their own:
//
//   row.GetComponent<LocalizableText>("areaName")->SetText(area.name);
#include <string_view>

#include "engine/scene/scene_object.h"
#include "ui/screens/screen.h"

namespace morvane::ui {

class ReferenceHoldingObject : public Component {
 public:
  // What is not there is logged, and answered with the object itself.
  SceneObject& operator[](std::string_view name) const;
  template <class T>
  T* GetComponent(std::string_view name) const {
    return (*this)[name].GetBelow<T>();
  }
};

// A screen that is filled and cleared by whoever opens it.
struct GenericReferencedScreenConfig {
  std::function<void(bool firstTime, ReferenceHoldingObject& references)> show;
  std::function<void(bool lastTime, ReferenceHoldingObject& references)> hide;
};
class GenericReferencedScreen final : public CloseableScreen<GenericReferencedScreenConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Part<ReferenceHoldingObject> references_;
};

}  // namespace morvane::ui
