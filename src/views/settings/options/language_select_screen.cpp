#include "views/settings/options/language_select_screen.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "ui/controls/button.h"

namespace morvane::views {

void LanguageSelectScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  const std::vector<SupportedLanguages> spoken = LanguageManager::Instance()->SupportedLanguageList();
  for (const auto& choice : languageButtonList_) {
    const SupportedLanguages language = choice->language;
    choice->Object().SetActive(std::ranges::count(spoken, language) > 0);
    auto* button = choice->Object().Get<StatefulButton>();
    button->SetState(language != config.currentLanguage);
    Listen(button->Clicked, [this, language] { Close(language); });
  }
}

void LanguageSelectScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("languageButtonList", languageButtonList_);
}

}  // namespace morvane::views
