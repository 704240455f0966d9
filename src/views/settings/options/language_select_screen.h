#pragma once
// All languages that the game speaks, each called by its own name. Answers with the one to go on in.
#include <vector>

#include "foundation/text/language.h"
#include "ui/screens/screen.h"

namespace morvane::views {

// Stands on a button of the list.
class LanguageButton final : public Component {
 public:
  SupportedLanguages language = SupportedLanguages::EN;
  void Serialize(Archive& ar) override { ar("language", language); }
};

struct LanguageSelectConfig {
  SupportedLanguages currentLanguage = SupportedLanguages::EN;
};

class LanguageSelectScreen final : public CloseableScreen<LanguageSelectConfig, SupportedLanguages> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override { Close(config.currentLanguage); }

  std::vector<Part<LanguageButton>> languageButtonList_;
};

}  // namespace morvane::views
