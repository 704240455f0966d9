#include "ui/screens/yes_no_message_box.h"

#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"

namespace morvane::ui {

static void Say(const Part<LocalizableText>& text, const std::string& words) {
  if (text && !words.empty()) text->SetWords(words);
}

void YesNoMessageBox::OnShow(bool firstTime) {
  if (!firstTime) return;
  guard_.Start(*this, 0.35);
  okButton_->mustBeRead = true;  // it may lie where the last button was, and a quick click is meant for that
  Listen(okButton_->Clicked, [this] {
    if (!guard_.Holds(*this)) return Close(ScreenResult::Yes);
    okButton_->mustBeRead = false;  // he has begun to click here, and will be heard as soon as he can have read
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
