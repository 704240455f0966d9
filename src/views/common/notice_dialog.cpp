#include "views/common/notice_dialog.h"

#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

EnumNames NamesOf(NoticeDialog::BackKey) {
  static constexpr const char* names[] = {"Confirms", "Cancels", "DoesNothing"};
  return MakeNames(names);
}

void NoticeDialog::OnShow(bool firstTime) {
  guard_.Start(*this);
  if (!firstTime) return;
  messageText_->SetText(config.text);
  Listen(messageText_->LinkClicked, [](const std::string&) {});  // or a link in a letter would open the browser
  Listen(okButton_->Clicked, [this] { Answer(true); });
  Listen(cancelButton_->Clicked, [this] { Answer(false); });
}

void NoticeDialog::OnDefaultCloseAction() {
  if (backKey_ != BackKey::DoesNothing) Answer(backKey_ == BackKey::Confirms);
}

void NoticeDialog::Answer(bool confirmed) {
  if (guard_.Holds(*this)) return;
  if (confirmed && config.action) {
    config.action();
  } else {
    Close(confirmed);
  }
}

void NoticeDialog::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("messageText", messageText_);
  ar("okButton", okButton_);
  ar("cancelButton", cancelButton_);
  ar("backKey", backKey_);
}

}  // namespace morvane::views
