#pragma once
// The languages of the game, and which one the player reads.
#include <map>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/record_file.h"

namespace morvane::foundation {

class AssetStore;
class Problems;
struct ContentNode;

// "lang.dat" holds the number. A new language is a row of the list in language.cpp and a folder in content/texts/. It
// only needs a name here when the code treats it apart.
enum class SupportedLanguages : int32_t { EN, DE, FR, IT, ES_ES, RU, PT_BR, JA, KO };
EnumNames NamesOf(SupportedLanguages);
std::string_view OwnNameOf(SupportedLanguages language);  // "Deutsch"

// What a device speaks: "de_AT" is German, an unknown language counts as English.
SupportedLanguages LanguageOfDevice(std::string_view locale);

class LanguageManager : public One<LanguageManager> {
 public:
  // Begins with what the player chose last, else with the device's language.
  LanguageManager(Files& files, const AssetStore& content, std::string_view deviceLocale);

  SupportedLanguages Language() const { return language_; }
  void SetLanguage(SupportedLanguages language);  // kept for the next start
  void SaveWhatWaits() { file_.SaveWhatWaits(); }
  Signal<> LanguageChanged;

  // English and each language that has texts, by number.
  std::vector<SupportedLanguages> SupportedLanguageList() const;

  // What stands for these English words; null when it is missing.
  const std::string* Translate(const std::string& english, SupportedLanguages language) const;

 private:
  using Texts = std::unordered_map<std::string, std::string>;
  ChoiceFile file_;
  const AssetStore& content_;
  mutable std::map<SupportedLanguages, Texts> texts_;  // of those that were asked for
  SupportedLanguages language_ = SupportedLanguages::EN;
};

// The lines of a language, each with the English words as its key.
std::vector<ContentNode> ReadTranslations(const AssetStore& content, SupportedLanguages language, Problems& problems);

// Mistakes in the translations: folders of no language, and words that the game does not say, or with other
// placeholders or marks. Everything that holds texts must have been read, templates too.
void CheckTranslations(AssetStore& content);
// What the game says, and one of its languages does not.
void CheckNothingIsUntranslated(AssetStore& content);

}  // namespace morvane::foundation
