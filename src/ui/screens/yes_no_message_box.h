#pragma once
// Asks a question:
//
//   Menu().PushScreen(exitBox, {}, [](ScreenResult answer) { ... });
#include <string>
#include <vector>

#include "ui/screens/screen.h"
#include "ui/screens/tap_guard.h"

namespace morvane::ui {

class LocalizableText;

enum class ScreenResult : int32_t { Yes, No, Back };

// Texts that are empty leave the words of the template.
struct YesNoMessageBoxConfig {
  std::string message;
  std::string headerMessage;
  std::vector<std::string> texts;
};

class YesNoMessageBox final : public CloseableScreen<YesNoMessageBoxConfig, ScreenResult> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override { Close(ScreenResult::Back); }

  Part<StatefulButton> okButton_, cancelButton_;
  Part<LocalizableText> headerText_, messageText_;
  std::vector<Part<LocalizableText>> texts_;
  TapGuard guard_;  // some come by themselves, such as after a lost battle
};

}  // namespace morvane::ui
