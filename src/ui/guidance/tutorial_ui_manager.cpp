#include "ui/guidance/tutorial_ui_manager.h"

#include <algorithm>
#include <limits>

#include "engine/templates/templates.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/widget.h"
#include "foundation/time/timer.h"
#include "ui/camera/simple_camera.h"

namespace morvane::ui {

int TutorialUIManager::BlockButtons() {
  blockButtons_ = true;
  allowedButtons_.clear();
  return ++lastBlock_;
}

bool TutorialUIManager::CanPressAllowedButton() const {
  return std::ranges::any_of(allowedButtons_, [](const std::string& id) {
    return std::ranges::any_of(UIManager::Instance()->GetUIObjects(id), &UiElement::IsWithinReach);
  });
}

void TutorialUIManager::QuickHighlight(float seconds, const std::string& id) {
  HighlightUI(id);
  Timer::Instance()->ScheduleCallback(TimeSpan::FromSeconds(seconds), [id] {
    if (TutorialUIManager* manager = Instance()) manager->UnhighlightUI(id);
  });
}

void TutorialUIManager::Reset() {
  UnblockButtons();
  highlighted_.clear();
}

const std::string* TutorialUIManager::NameOfPress(const UiElement& element) const {
  if (!blockButtons_) return &element.InterfaceId();
  const auto name = std::find_if(allowedButtons_.begin(), allowedButtons_.end(),
                                 [&element](const std::string& id) { return element.IsCalled(id); });
  return name == allowedButtons_.end() ? nullptr : &*name;
}

bool TutorialUIManager::IsHighlighted(const UiElement& element) const {
  return std::any_of(highlighted_.begin(), highlighted_.end(),
                     [&element](const std::string& id) { return element.IsCalled(id); });
}

// ---- markers

void HighlightMarkers::Serialize(Archive& ar) { ar("marker", marker_); }

// A list scrolls to it. The camera turns to what stands near the edge of the picture, where the bars are.
static void BringIntoSight(const SceneObject& object) {
  const Rect area = AreaOf(object);
  if (const Widget* widget = object.Get<Widget>()) {
    ScrollView* list = object.GetAbove<ScrollView>();
    if (list && area.Shared(AreaOf(list->Object())).height < area.height - 1) list->Center(*widget, true);
  } else if (SimpleCamera* camera = SimpleCamera::Instance()) {
    const glm::vec2 at = ScreenPositionOf(object) / camera->GetCamera().GetView().size;
    if (!Rect{0.1f, 0.15f, 0.8f, 0.68f}.Contains(at)) camera->SetTargetPosition(object.WorldPlace().position);
  }
}

// Right of the middle and below it, on small buttons at the lower edge: there it covers no words. On the lowest ones it
// moves up, to stay on the stage.
static glm::vec2 PlaceOfFinger(const SceneObject& object) {
  constexpr float kLowest = 904, kRightmost = 492, kSmall = 80;  // in points
  const Rect area = AreaOf(object);
  if (area.IsEmpty()) return ScreenPositionOf(object);
  const glm::vec2 aside = area.height < kSmall ? glm::vec2(0.36f, 0.45f) : glm::vec2(0.28f, 0.05f);
  glm::vec2 place = area.Center() + area.Size() * aside;
  place = glm::min(place, glm::vec2(kRightmost, kLowest));
  return place * Painter::Instance()->renderer.Scale();
}

void HighlightMarkers::LateUpdate() {
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  const UIManager* manager = UIManager::Instance();
  if (!tutorial || !manager || (tutorial->Highlighted().empty() && markers_.empty())) return;

  Object().SetSiblingIndex(std::numeric_limits<int>::max());  // also above the guide
  for (Marker& marker : markers_) marker.isWanted = false;
  for (const std::string& id : tutorial->Highlighted()) {
    const std::vector<UiElement*> elements = manager->GetUIObjects(id);
    const auto first = std::ranges::find_if(elements, &UiElement::IsShown);
    if (first != elements.end()) BringIntoSight((*first)->Object());
    for (const UiElement* element : elements) {
      if (element->IsWithinReach()) MarkerOn(element->Object()).isWanted = true;
    }
  }
  std::erase_if(markers_, [](const Marker& marker) {
    if (marker.isWanted) {
      marker.object->Get<Widget>()->MoveTo(PlaceOfFinger(*marker.on));
    } else if (marker.object) {
      marker.object->Destroy();
    }
    return !marker.isWanted;
  });
}

HighlightMarkers::Marker& HighlightMarkers::MarkerOn(SceneObject& object) {
  for (Marker& marker : markers_) {
    if (marker.on.Get() == &object) return marker;
  }
  return markers_.emplace_back(Marker{&object, &Templates::Instance()->Copy(*marker_.Get(), Object()), true});
}

}  // namespace morvane::ui
