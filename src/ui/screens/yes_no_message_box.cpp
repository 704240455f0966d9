#include "ui/screens/yes_no_message_box.h"

#include "engine/scene/world.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"

namespace morvane::ui {

static void Say(const Part<LocalizableText>& text, const std::string& words) {
  if (text && !words.empty()) text->SetWords(words);
}

void YesNoMessageBox::OnShow(bool firstTime) {
  if (!firstTime) return;
  constexpr double kGlance = 0.35;  // the second tap of a double tap must not answer what the first one asked
  Listen(okButton_->Clicked, [this, shownAt = GetWorld().time.realNow] {
    if (GetWorld().time.realNow - shownAt >= kGlance) Close(ScreenResult::Yes);
  });
  Listen(cancelButton_->Clicked, [this] { Close(ScreenResult::No); });
  Say(headerText_, config.headerMessage);
  Say(messageText_, config.message);
  for (size_t i = 0; i < texts_.size() && i < config.texts.size(); ++i) Say(texts_[i], config.texts[i]);
}

void YesNoMessageBox::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("okButton", okButton_);
  ar("cancelButton", cancelButton_);
  ar.Optional("headerText", headerText_);
  ar.Optional("messageText", messageText_);
  ar("texts", texts_);
}

}  // namespace morvane::ui
