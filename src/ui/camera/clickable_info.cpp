#include "ui/camera/clickable_info.h"

#include "ui/guidance/tutorial_ui_manager.h"

namespace morvane::ui {

void ClickableInfo::OnClick() {
  if (element.TakePress()) Clicked();
}

void ClickableInfo::Update() {
  if (!highlight_) return;
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  highlight_->SetActive(tutorial && tutorial->IsHighlighted(element));
}

void ClickableInfo::Serialize(Archive& ar) {
  Solid::Serialize(ar);
  element.Serialize(ar);
  ar.Optional("highlight", highlight_);
}

}  // namespace morvane::ui
