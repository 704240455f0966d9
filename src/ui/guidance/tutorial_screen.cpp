#include "ui/guidance/tutorial_screen.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "foundation/base/to_int.h"
#include "ui/controls/localizable_text.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/guidance/tutorial_veil.h"

namespace morvane::ui {

void TutorialScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  if (tutorialText_) tutorialText_->visibleLetters = 0;
  if (arrow_) arrow_->SetActive(false);
  if (auto* tutorial = TutorialUIManager::Instance(); tutorial && blocksButtons_) {
    block_ = tutorial->BlockButtons();
    tutorial->AllowButton(InterfaceId());
  }
}

void TutorialScreen::OnHide(bool) {
  if (auto* tutorial = TutorialUIManager::Instance()) tutorial->UnblockButtons(block_);
}

bool TutorialScreen::IsAllShown() const {
  return !tutorialText_ || tutorialText_->visibleLetters < 0 ||
         tutorialText_->visibleLetters >= tutorialText_->Letters();
}

void TutorialScreen::Update() {
  screenTime_ += FrameTime();
  if (!IsAllShown()) {
    visibleChars_ += GetWorld().time.realFrame * charactersPerSecond_;
    tutorialText_->visibleLetters = std::min(ToInt(visibleChars_), tutorialText_->Letters());
  }
  if (arrow_) arrow_->SetActive(IsAllShown() && screenTime_ >= minScreenTime_);
}

// It stays where it is until it would cover something.
void TutorialScreen::LateUpdate() {
  if (!box_ || IsClosing() || box_->Area().IsEmpty() || !TutorialUIManager::Instance()) return;
  constexpr float kForFinger = 40, kBelowValance = 84, kAboveBar = 100;
  const Rect lit = FindLitArea(GetWorld()), box = box_->Area(), stage = AreaOf(Object());
  if (lit.IsEmpty() || lit.Bottom() + kForFinger < box.y || lit.y > box.Bottom()) return;
  const bool goesUp = lit.Center().y > stage.Center().y;
  box_->layout.at.side.y = goesUp ? -1 : 1;
  box_->layout.margin.y = goesUp ? kBelowValance : kAboveBar;
}

void TutorialScreen::OnDefaultCloseAction() {
  if (!IsAllShown()) {
    tutorialText_->visibleLetters = -1;
    return guard_.Start(*this, 0.35);
  }
  const bool isTooSoon = guard_.Holds(*this) || (tutorialText_ && screenTime_ <= minScreenTime_);
  if (isTooSoon) return;
  if (auto* manager = UIManager::Instance()) manager->NotifyButtonClicked(InterfaceId());
}

void TutorialScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("interfaceId", interfaceId_);
  ar.Optional("tutorialText", tutorialText_);
  ar.Optional("arrow", arrow_);
  ar("charactersPerSecond", charactersPerSecond_);
  ar("minScreenTime", minScreenTime_);
  ar("blocksButtons", blocksButtons_);
  ar.Optional("box", box_);
}

}  // namespace morvane::ui
