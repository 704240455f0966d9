/*
 * Checks how texts written in English find their translation, how the language is chosen and
 * stored, and what the content checks report. The fixture fills a store with signs and with German
 * and Japanese files that use the English text as key. A LanguageManager then sets the language
 * that the signs answer in, although they are never given the manager. The remaining tests cover
 * the filling of numbered placeholders and texts looked up by name.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"
#include "foundation/storage/memory_files.h"
#include "foundation/text/text.h"

namespace morvane::foundation {
namespace {

using testing::ElementsAre;

// The field passed to Main can be given without its name: "close: Close" sets text, whereas hint
// would have to be named.
struct Sign final : Asset {
  LocalizableTextProperty text;
  LocalizableTextProperty hint;
  void Serialize(Archive& ar) override {
    ar.Main("text", text);
    ar("hint", hint);
  }
};

struct TextTest : testing::Test {
  AssetStore content;
  MemoryFiles files;
  TextTest() {
    static const AssetClass classes[] = {AssetClassOf<Sign>("Sign")};
    content.AddClasses(classes);
    // What follows the bar tells apart two uses of one English word. It is part of the key but
    // isn't shown: untranslated, "Close|near" reads "Close".
    content.AddFile("texts/de/signs.yaml", "Close|near: Nah\nClose: Schließen\n\"Level ##1##\": \"Stufe ##1##\"\n");
    content.AddFile("texts/ja/signs.yaml", "Close: 閉じる\n");
    content.AddFile("ui/signs.yaml", R"(
class: Sign
assets:
  close: Close
  near: Close|near
  level: "Level ##1##"
  help: Help
)");
    content.Read();
  }
  std::string Say(const char* sign) { return content.Find<Sign>(sign)->text.LocalizedText(); }
};

TEST_F(TextTest, SpeaksTheLanguageOfTheDeviceUntilThePlayerChooses) {
  LanguageManager languages(files, content, "de_AT");
  EXPECT_EQ(Say("close"), "Schließen");
  EXPECT_EQ(Say("near"), "Nah");
  EXPECT_EQ(Say("help"), "Help");  // not translated
  // English is listed without a file of its own, since the keys are already English.
  EXPECT_THAT(languages.SupportedLanguageList(),
              ElementsAre(SupportedLanguages::EN, SupportedLanguages::DE, SupportedLanguages::JA));

  int changes = 0;
  const Connection c = languages.LanguageChanged.Connect([&] { ++changes; });
  languages.SetLanguage(SupportedLanguages::JA);
  EXPECT_EQ(Say("close"), "閉じる");
  EXPECT_EQ(changes, 1);
  EXPECT_EQ(files.files["lang.dat"], std::string(1, 7));

  languages.SetLanguage(SupportedLanguages::EN);
  EXPECT_EQ(Say("near"), "Close");
}

TEST_F(TextTest, FindsTheLanguage) {
  // A stored choice goes before the device: byte 7 gives Japanese on a German phone. A file that
  // is there but of no use gives English, not the language of the device.
  struct Case {
    const char* device;
    std::optional<std::string> stored;
    SupportedLanguages expected;
  };
  const Case cases[] = {
      {"nl_NL", {}, SupportedLanguages::EN},
      {"ja-JP", {}, SupportedLanguages::JA},
      {"pt_BR", {}, SupportedLanguages::EN},  // known, but the game has no texts for it
      {"de_DE", std::string(1, 7), SupportedLanguages::JA},
      {"de_DE", std::string(1, 8), SupportedLanguages::EN},
      {"de_DE", "x", SupportedLanguages::EN},
      {"de_DE", "", SupportedLanguages::EN},
  };
  for (const Case& one : cases) {
    files.files.clear();
    if (one.stored) files.files["lang.dat"] = *one.stored;
    EXPECT_EQ(LanguageManager(files, content, one.device).Language(), one.expected) << one.device;
  }
  // The region need not match: Portuguese of Portugal gets the Brazilian texts.
  EXPECT_EQ(LanguageOfDevice("pt-PT"), SupportedLanguages::PT_BR);
}

TEST_F(TextTest, AFailedWriteKeepsTheOldChoice) {
  LanguageManager languages(files, content, "en");
  languages.SetLanguage(SupportedLanguages::DE);
  for (int step = 0; step < 3; ++step) {
    // Starting the count at zero makes step the number of the operation that fails within the next
    // save.
    files.steps = 0;
    files.failAt = step;
    languages.SetLanguage(SupportedLanguages::JA);
    files.failAt = -1;
    // The choice holds in memory even if it couldn't be written.
    EXPECT_EQ(languages.Language(), SupportedLanguages::JA);
    const auto kept = LanguageManager(files, content, "en").Language();
    // A new manager may find the old or the new choice, but not the English of its device, which
    // would mean that the file was lost.
    EXPECT_TRUE(kept == SupportedLanguages::DE || kept == SupportedLanguages::JA);
  }
}

TEST(TextFill, ReplacesOneAfterTheOther) {
  TextFill fill;
  EXPECT_TRUE(fill.Set(3, 5));
  // Set tells whether something changed; the numbers 3 and 5 were already kept as the same texts.
  EXPECT_FALSE(fill.Set({"3", "5"}));
  // Placeholders count from 1, may repeat, and stay as they are when there is no value for them.
  EXPECT_EQ(fill.Fill("##2## of ##1##, ##1## left, ##3##"), "5 of 3, 3 left, ##3##");
  EXPECT_TRUE(fill.Set({"<##2##>", "x"}));
  // The first value brings in ##2##, which is replaced in its turn: "##1##" becomes "<##2##>" and
  // then "<x>".
  EXPECT_EQ(fill.Fill("##1##"), "<x>");
  EXPECT_TRUE(fill.Set({}));
  EXPECT_EQ(fill.Fill("##1##"), "##1##");
}

TEST(LocaTextFillManager, AnswersTextsByName) {
  std::vector<std::string> log;
  const LogSink before = SetLogSink([&](LogSeverity, std::string_view line) { log.emplace_back(line); });
  LocaTextFillManager texts;
  texts.Add("level", [] { return std::string("made"); });
  EXPECT_EQ(texts.GetValue("level"), "made");
  texts.AddToCache("level", "fixed");
  // A cached text goes before the function added under the same name.
  EXPECT_EQ(texts.GetValue("level"), "fixed");
  EXPECT_EQ(texts.GetValue(""), "");
  EXPECT_EQ(texts.GetValue("nothing"), "");
  // The sink refers to the local log, so the old one must be back before this test ends.
  SetLogSink(before);
  EXPECT_THAT(log, ElementsAre("[LocaTextFillManager] Missing Key: nothing"));
}

TEST_F(TextTest, ReportsWhatALanguageLacks) {
  // A text of nothing but tags and placeholders needs no translation and must not show up in the
  // report.
  content.AddFile("ui/number.yaml", "class: Sign\ntext: \"<b>##1##</b>\"");
  content.Read();
  CheckNothingIsUntranslated(content);
  EXPECT_THAT(content.problems.Lines(), ElementsAre("ui/signs.yaml:5: Close|near: is missing in ja",
                                                    "ui/signs.yaml:6: Level ##1##: is missing in ja",
                                                    "ui/signs.yaml:7: Help: is missing in de ja"));
}

TEST_F(TextTest, ReportsTranslationsOfWhatNobodySays) {
  content.AddFile("texts/fr/signs.yaml", "Clsoe: Fermer\n\"Level ##1##\": \"Niveau\"\nHelp: Aide\n");
  content.AddFile("texts/fr/more.yaml", "Help: Aide\n");
  content.AddFile("texts/nl/signs.yaml", "Help: Hulp\n");
  // The new files are checked without another Read().
  CheckTranslations(content);
  EXPECT_THAT(
      content.problems.Lines(),
      ElementsAre("texts/fr/more.yaml:1: Help: is also in texts/fr/signs.yaml",
                  "texts/fr/signs.yaml:1: Clsoe: no text of the game says this; did you mean Close?",
                  "texts/fr/signs.yaml:2: Level ##1##: the ## differ", "texts/nl/signs.yaml:1: nl is no language"));
}

}  // namespace
}  // namespace morvane::foundation
