#pragma once
// Tells the player something that must not be missed, or asks before something that cannot be taken back. Its file,
// based on `notice_dialog`, has the words and says what the back key does.
//
//   Menu().PushScreen(purchaseFailed_, {.text = reason}, [](bool confirmed) { ... });
#include <string>

#include "ui/screens/screen.h"
#include "ui/screens/tap_guard.h"

namespace morvane::ui {
class LocalizableText;
}

namespace morvane::views {

struct NoticeConfig {
  std::string text;              // for "##1##". It may come from outside: it is not translated, and opens no link
  std::function<void()> action;  // with one, the main button does this and the notice stays
};

class NoticeDialog : public CloseableScreen<NoticeConfig, bool> {
 public:
  // A tap beside the box does the same, when its file has a `clickCatcher`.
  enum class BackKey : int32_t { Confirms, Cancels, DoesNothing };

  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override;
  void Answer(bool confirmed);

  Part<LocalizableText> messageText_;
  Part<StatefulButton> okButton_, cancelButton_;
  BackKey backKey_ = BackKey::Confirms;
  TapGuard guard_;
};
EnumNames NamesOf(NoticeDialog::BackKey);

}  // namespace morvane::views
