#include "ui/clickable_info.h"

#include "ui/tutorial_ui_manager.h"
#include "ui/vector_field.h"

namespace morvane::ui {

void ClickableInfo::OnClick() {
  if (element.TakePress()) Clicked();
}

Volume ClickableInfo::GetVolume() const {
  Place place = Object().WorldPlace();
  place.position = place.ToOutside(glm::vec3(0, size_.y / 2, 0));
  return {place, size_};
}

void ClickableInfo::Update() {
  if (!highlight_) return;
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  highlight_->SetActive(tutorial && tutorial->IsHighlighted(element));
}

void ClickableInfo::Serialize(Archive& ar) {
  element.Serialize(ar);
  ReadVector(ar, "size", size_);
  ar.Optional("highlight", highlight_);
}

}  // namespace morvane::ui
