#pragma once
// All languages that the game speaks, each called by its own name. Answers with the one to go on in.
#include "foundation/text/language.h"
#include "ui/controls/button.h"
#include "ui/screens/screen.h"

namespace morvane::views {

struct LanguageSelectConfig {
  SupportedLanguages currentLanguage = SupportedLanguages::EN;
};

class LanguageSelectScreen final : public CloseableScreen<LanguageSelectConfig, SupportedLanguages> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override { Close(config.currentLanguage); }

  Part<SceneObject> languageButtonList_;
  TemplateRef<StatefulButton> languageButton_;
};

}  // namespace morvane::views
