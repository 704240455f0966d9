#include "views/settings/options/language_select_screen.h"

#include "engine/templates/templates.h"
#include "ui/controls/localizable_text.h"

namespace morvane::views {

void LanguageSelectScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  for (const SupportedLanguages language : LanguageManager::Instance()->SupportedLanguageList()) {
    StatefulButton& button = Templates::Instance()->Copy(languageButton_, *languageButtonList_);
    button.Text()->SetText(OwnNameOf(language));
    button.SetState(language != config.currentLanguage);
    Listen(button.Clicked, [this, language] { Close(language); });
  }
}

void LanguageSelectScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("languageButtonList", languageButtonList_);
  ar("languageButton", languageButton_);
}

}  // namespace morvane::views
