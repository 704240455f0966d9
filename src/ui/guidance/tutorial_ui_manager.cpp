#include "ui/guidance/tutorial_ui_manager.h"

#include <algorithm>
#include <limits>

#include "engine/templates/templates.h"
#include "engine/widgets/widget.h"
#include "foundation/time/timer.h"

namespace morvane::ui {

void TutorialUIManager::BlockButtons() {
  blockButtons_ = true;
  allowedButtons_.clear();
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

void HighlightMarkers::LateUpdate() {
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  const UIManager* manager = UIManager::Instance();
  if (!tutorial || !manager || (tutorial->Highlighted().empty() && markers_.empty())) return;

  Object().SetSiblingIndex(std::numeric_limits<int>::max());  // also above the guide
  for (Marker& marker : markers_) marker.isWanted = false;
  for (const std::string& id : tutorial->Highlighted()) {
    for (const UiElement* element : manager->GetUIObjects(id)) {
      if (element->IsShown()) MarkerOn(element->Object()).isWanted = true;
    }
  }
  std::erase_if(markers_, [](const Marker& marker) {
    if (marker.isWanted) {
      marker.object->Get<Widget>()->MoveTo(ScreenPositionOf(*marker.on));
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
