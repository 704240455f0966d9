#include "ui/guidance/ui_manager.h"

#include <algorithm>

#include "engine/scene/part_names.h"
#include "engine/scene/world.h"
#include "engine/widgets/widget.h"
#include "foundation/base/log.h"
#include "ui/camera/simple_camera.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/screen.h"

namespace morvane::ui {

UiElement::~UiElement() { Unregister(); }

void UiElement::Unregister() {
  UIManager* manager = UIManager::Instance();
  if (std::exchange(isRegistered_, false) && manager) std::erase(manager->elements_[id_], this);
}

void UiElement::Register() {
  UIManager* manager = UIManager::Instance();
  if (isRegistered_ || !manager) return;
  if (id_.empty()) id_ = PartName(Object());
  Logger("UIManager").Debug("Registering UI Object with Id: " + id_);
  manager->elements_[id_].push_back(this);
  isRegistered_ = true;
}

void UiElement::OverrideInterfaceId(std::string id) {
  const bool wasRegistered = isRegistered_;
  Unregister();
  id_ = std::move(id);
  if (wasRegistered) Register();
}

bool UiElement::IsCalled(std::string_view id) const {
  if (id.find('#') == std::string_view::npos) return id == id_;
  return FindPart(owner_.GetWorld().Root(), id) == &Object();
}

bool UiElement::TakePress() {
  const IScreen* screen = Object().GetAbove<IScreen>();
  if (screen && screen->IsClosing()) return false;
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  const std::string* name = tutorial ? tutorial->NameOfPress(*this) : &id_;
  if (!name && !ignoreTutorial) return false;
  const std::string reported = name ? *name : id_;  // a tutorial that hears it may forget the name
  if (UIManager* manager = UIManager::Instance()) manager->NotifyButtonClicked(reported);
  return true;
}

void UiElement::Serialize(Archive& ar) {
  ar("interfaceId", id_);
  ar("ignoreTutorial", ignoreTutorial);
}

std::vector<UiElement*> UIManager::GetUIObjects(std::string_view id) const {
  std::vector<UiElement*> found;
  const auto alike = elements_.find(id.substr(0, id.find('#')));
  if (alike == elements_.end()) return found;
  for (UiElement* element : alike->second) {
    if (!element->Object().IsGone() && element->IsCalled(id)) found.push_back(element);
  }
  return found;
}

bool UIManager::IsRegistered(std::string_view id) const {
  const auto alike = elements_.find(id.substr(0, id.find('#')));
  return alike != elements_.end() && std::any_of(alike->second.begin(), alike->second.end(), [id](const UiElement* e) {
           return !e->Object().IsGone() && e->IsCalled(id);
         });
}

glm::vec2 ScreenPositionOf(const SceneObject& object) {
  if (const Widget* widget = object.Get<Widget>()) return widget->ScreenPosition();
  const SimpleCamera* camera = SimpleCamera::Instance();
  return camera ? camera->GetCamera().GetView().See(object.WorldPlace().position).at : glm::vec2(0);
}

}  // namespace morvane::ui
