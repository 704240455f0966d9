#include "foundation/text/language.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"

namespace morvane::foundation {

namespace {

const Logger kLog("LanguageManager");
const std::string kFile = "lang.dat";

std::string FolderOf(SupportedLanguages language) {
  std::string folder(NameOf(language));
  for (char& c : folder) c = static_cast<char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
  return folder;
}

// "##1##", "##0_Damage##"
std::vector<std::string_view> Placeholders(std::string_view text) {
  std::vector<std::string_view> found;
  for (size_t at = text.find("##"); at != std::string_view::npos; at = text.find("##", at)) {
    const size_t end = text.find("##", at + 2);
    if (end == std::string_view::npos) break;
    found.push_back(text.substr(at, end + 2 - at));
    at = end + 2;
  }
  std::sort(found.begin(), found.end());
  return found;
}

}  // namespace

EnumNames NamesOf(SupportedLanguages) {
  static const char* const names[] = {"EN", "DE", "FR", "IT", "ES_ES", "RU", "PT_BR", "JA", "KO"};
  return MakeNames(names);
}

SupportedLanguages LanguageOfDevice(std::string_view locale) {
  const EnumNames names = NamesOf(SupportedLanguages::EN);
  for (int i = 0; i < names.count; ++i) {
    const auto language = static_cast<SupportedLanguages>(i);
    if (FolderOf(language).substr(0, 2) == locale.substr(0, 2)) return language;
  }
  return SupportedLanguages::EN;
}

LanguageManager::LanguageManager(Files& files, const AssetStore& content, std::string_view deviceLocale)
    : files_(files) {
  texts_[SupportedLanguages::EN];
  for (int i = 0; i < NamesOf(language_).count; ++i) {
    const auto language = static_cast<SupportedLanguages>(i);
    const auto folder = content.Translations().find(FolderOf(language));
    if (folder == content.Translations().end()) continue;
    for (const ContentNode* file : folder->second) {
      for (const ContentNode& line : file->children) texts_[language].try_emplace(line.key, line.word);
    }
  }
  language_ = LanguageOfDevice(deviceLocale);
  if (const std::optional<std::string> chosen = files_.Read(kFile)) {
    language_ = chosen->empty() ? SupportedLanguages::EN
                                : static_cast<SupportedLanguages>(static_cast<uint8_t>(chosen->front()));
  }
  if (!texts_.contains(language_)) language_ = SupportedLanguages::EN;
}

void LanguageManager::SetLanguage(SupportedLanguages language) {
  const char byte = static_cast<char>(language);
  if (!files_.Replace(kFile, {&byte, 1})) kLog.Error("Could not write " + kFile);
  language_ = language;
  LanguageChanged();
}

std::vector<SupportedLanguages> LanguageManager::SupportedLanguageList() const {
  std::vector<SupportedLanguages> all;
  for (const auto& language : texts_) all.push_back(language.first);
  return all;
}

const std::string* LanguageManager::Translate(const std::string& english, SupportedLanguages language) const {
  const auto texts = texts_.find(language);
  if (texts == texts_.end()) return nullptr;
  const auto found = texts->second.find(english);
  return found == texts->second.end() || found->second.empty() ? nullptr : &found->second;
}

void CheckTranslations(AssetStore& content) {
  const std::vector<std::string_view> words(content.Words().begin(), content.Words().end());
  for (const auto& [language, files] : content.Translations()) {
    std::map<std::string_view, const ContentNode*> known;
    for (const ContentNode* file : files) {
      for (const ContentNode& line : file->children) {
        const auto [first, isNew] = known.try_emplace(line.key, &line);
        if (!isNew) content.problems.AddAt(line, line.key, "is also in " + std::string(first->second->file));
        if (!content.Words().contains(line.key)) {
          content.problems.AddAt(line, line.key, "no text of the game says this" + DidYouMean(line.key, words));
        } else if (!line.IsWord()) {
          content.problems.AddAt(line, line.key, "a text is expected");
        } else if (Placeholders(line.key) != Placeholders(line.word)) {
          content.problems.AddAt(line, line.key, "the ## differ");
        }
      }
    }
  }
}

}  // namespace morvane::foundation
