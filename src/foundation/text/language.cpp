#include "foundation/text/language.h"

#include <algorithm>
#include <array>
#include <cctype>
#include <set>

#include "foundation/content/asset_store.h"

namespace morvane::foundation {

namespace {

const std::string kFile = "lang.dat";

// By number. The folder in content/texts/ has the same name, in small letters.
struct {
  const char* name;
  const char* ownName;
} constexpr kLanguages[] = {
    {"EN", "English"}, {"DE", "Deutsch"},      {"FR", "Français"}, {"IT", "Italiano"}, {"ES_ES", "Español"},
    {"RU", "Русский"}, {"PT_BR", "Português"}, {"JA", "日本語"},   {"KO", "한국어"},
};

std::string FolderOf(SupportedLanguages language) {
  std::string folder(NameOf(language));
  for (char& c : folder) c = static_cast<char>(c >= 'A' && c <= 'Z' ? c - 'A' + 'a' : c);
  return folder;
}

// All that stands between these two, with them: "##0_Damage##", "<sprite=cash>". Sorted; `text` keeps the rest.
std::vector<std::string> TakeAll(std::string& text, std::string_view open, std::string_view close) {
  std::vector<std::string> found;
  for (size_t at = text.find(open); at != std::string::npos; at = text.find(open, at)) {
    const size_t end = text.find(close, at + open.size());
    if (end == std::string::npos) break;
    found.push_back(text.substr(at, end + close.size() - at));
    text.erase(at, found.back().size());
  }
  std::sort(found.begin(), found.end());
  return found;
}

// A text taken apart: its words, and the placeholders and marks that every translation must repeat.
struct Pieces {
  explicit Pieces(std::string text) : words(std::move(text)) {}
  std::string words;
  std::vector<std::string> placeholders = TakeAll(words, "##", "##");
  std::vector<std::string> marks = TakeAll(words, "<", ">");
};

std::vector<SupportedLanguages> TranslatedLanguages(const AssetStore& content) {
  std::vector<SupportedLanguages> all;
  for (int i = 1; i < NamesOf(SupportedLanguages::EN).count; ++i) {
    const auto language = static_cast<SupportedLanguages>(i);
    if (content.Translations().contains(FolderOf(language))) all.push_back(language);
  }
  return all;
}

}  // namespace

EnumNames NamesOf(SupportedLanguages) {
  static constexpr auto kNames = [] {
    std::array<const char*, std::size(kLanguages)> names{};
    std::ranges::transform(kLanguages, names.begin(), [](const auto& each) { return each.name; });
    return names;
  }();
  return {kNames.data(), static_cast<int>(kNames.size())};
}

std::string_view OwnNameOf(SupportedLanguages language) { return kLanguages[static_cast<size_t>(language)].ownName; }

SupportedLanguages LanguageOfDevice(std::string_view locale) {
  const EnumNames names = NamesOf(SupportedLanguages::EN);
  for (int i = 0; i < names.count; ++i) {
    const auto language = static_cast<SupportedLanguages>(i);
    if (FolderOf(language).substr(0, 2) == locale.substr(0, 2)) return language;
  }
  return SupportedLanguages::EN;
}

LanguageManager::LanguageManager(Files& files, const AssetStore& content, std::string_view deviceLocale)
    : file_(files, kFile), content_(content) {
  language_ = LanguageOfDevice(deviceLocale);
  if (const std::optional<std::string> chosen = files.Read(kFile)) {
    language_ = chosen->empty() ? SupportedLanguages::EN
                                : static_cast<SupportedLanguages>(static_cast<uint8_t>(chosen->front()));
  }
  if (std::ranges::count(TranslatedLanguages(content), language_) == 0) language_ = SupportedLanguages::EN;
}

void LanguageManager::SetLanguage(SupportedLanguages language) {
  file_.Save(std::string(1, static_cast<char>(language)));
  language_ = language;
  LanguageChanged();
}

std::vector<SupportedLanguages> LanguageManager::SupportedLanguageList() const {
  std::vector<SupportedLanguages> all = TranslatedLanguages(content_);
  all.insert(all.begin(), SupportedLanguages::EN);
  return all;
}

const std::string* LanguageManager::Translate(const std::string& english, SupportedLanguages language) const {
  const auto [texts, isNew] = texts_.try_emplace(language);
  if (isNew) {
    Problems unheard;  // the content check reports them
    for (ContentNode& line : ReadTranslations(content_, language, unheard)) {
      texts->second.try_emplace(std::move(line.key), std::move(line.word));
    }
  }
  const auto found = texts->second.find(english);
  return found == texts->second.end() || found->second.empty() ? nullptr : &found->second;
}

std::vector<ContentNode> ReadTranslations(const AssetStore& content, SupportedLanguages language, Problems& problems) {
  std::vector<ContentNode> lines;
  const auto folder = content.Translations().find(FolderOf(language));
  if (folder == content.Translations().end()) return lines;
  for (const auto& [path, text] : folder->second) {
    if (auto file = ParseContent(path, text, problems)) std::ranges::move(file->children, std::back_inserter(lines));
  }
  return lines;
}

void CheckTranslations(AssetStore& content) {
  std::set<std::string> folders;
  for (const SupportedLanguages language : TranslatedLanguages(content)) folders.insert(FolderOf(language));
  for (const auto& [folder, files] : content.Translations()) {
    if (!folders.contains(folder)) content.problems.AddAt(files.front().path, 1, "", folder + " is no language");
  }
  std::vector<std::string_view> words;
  for (const auto& word : content.Words()) words.push_back(word.first);
  for (const SupportedLanguages language : TranslatedLanguages(content)) {
    std::map<std::string, std::string_view> files;
    for (const ContentNode& line : ReadTranslations(content, language, content.problems)) {
      const auto report = [&](const std::string& what) { content.problems.AddAt(line, line.key, what); };
      const auto [first, isNew] = files.try_emplace(line.key, line.file);
      if (!isNew) report("is also in " + std::string(first->second));
      const Pieces english(line.key), translated(line.word);
      if (!content.Words().contains(line.key)) {
        report("no text of the game says this" + DidYouMean(line.key, words));
      } else if (!line.IsWord() || line.word.empty()) {
        report("a text is expected");
      } else if (english.placeholders != translated.placeholders) {
        report("the ## differ");
      } else if (english.marks != translated.marks) {
        report("the marks in <> differ");
      }
    }
  }
}

void CheckNothingIsUntranslated(AssetStore& content) {
  std::map<std::string, std::set<std::string>> known;
  Problems unheard;
  for (const SupportedLanguages language : TranslatedLanguages(content)) {
    std::set<std::string>& keys = known[FolderOf(language)];
    for (ContentNode& line : ReadTranslations(content, language, unheard)) keys.insert(std::move(line.key));
  }
  for (const auto& [english, place] : content.Words()) {
    if (std::ranges::none_of(Pieces(english).words, [](unsigned char c) { return std::isalpha(c); })) continue;
    std::string lacking;
    for (const auto& [folder, keys] : known) lacking += keys.contains(english) ? "" : " " + folder;
    if (!lacking.empty()) content.problems.AddAt(place.file, place.line, english, "is missing in" + lacking);
  }
}

}  // namespace morvane::foundation
