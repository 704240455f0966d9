#include "ui/guidance/ui_manager.h"

#include <algorithm>

#include "engine/engine.h"
#include "engine/scene/part_names.h"
#include "engine/scene/world.h"
#include "engine/stage/solid.h"
#include "engine/widgets/selectable.h"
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

bool UiElement::IsWithinReach() const {
  if (!IsShown()) return false;
  const Engine& engine = *Engine::Instance();
  const glm::vec2 at = AreaOf(Object()).Center() * engine.renderer.Scale(), window(engine.renderer.Size());
  if (!Rect{0, 0, window.x, window.y}.Contains(at)) return false;
  const SceneObject* hit = engine.display.At(at);
  if (!Object().Get<Widget>()) return !hit;
  const Selectable* button = Object().Get<Selectable>();
  return hit && (hit->IsInside(Object()) || Object().IsInside(*hit)) && (!button || button->IsInteractable());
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

Rect AreaOf(const SceneObject& object) {
  if (const Widget* widget = object.Get<Widget>()) return widget->Area();
  const SimpleCamera* camera = SimpleCamera::Instance();
  const Solid* solid = object.Get<Solid>();
  if (!camera || !solid) return {};
  const Volume volume = solid->GetVolume();
  const View::Point seen = camera->GetCamera().GetView().See(volume.place.position);
  const float scale = Engine::Instance()->renderer.Scale();
  const glm::vec2 size = glm::vec2(volume.size.x, std::max(volume.size.y, volume.size.z)) * seen.scale / scale;
  const glm::vec2 corner = seen.at / scale - size / 2.f;
  return {corner.x, corner.y, size.x, size.y};
}

}  // namespace morvane::ui
