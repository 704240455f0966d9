// Where lines break, in all languages of the game.
#include "engine/graphics/line_starts.h"

#include <gtest/gtest.h>

#include "engine/graphics/utf8.h"

namespace morvane::engine {
namespace {

// The text with a bar wherever a line may begin.
std::string Mark(std::u32string_view text, bool onlyGood) {
  std::vector<LineStart> starts;
  FindLineStarts(text, starts);
  std::u32string marked;
  for (size_t i = 0; i < text.size(); ++i) {
    if (starts[i] == LineStart::Good || (starts[i] == LineStart::WithinPhrase && !onlyGood)) marked += '|';
    marked += text[i];
  }
  return ToUtf8(marked);
}

std::u32string WithoutBars(std::u32string text) {
  std::erase(text, U'|');
  return text;
}

TEST(LineStartsTest, LinesBeginWhereReadersExpectIt) {
  for (const char32_t* text : {
           U"",
           U"Crystals |pile |up.",
           U"Earns |1.5 / s |now, |and |+10K / h |later",
           U"Stunned |for |3 s. |Then |50 % |more",
           U"Stage |3 / 10 |or |Rare / |Warrior",
           U"на |5 сек. |быстрее",
           U"Сцена — |это |жизнь",
           U"из-|за",
           U"Victoire !",
           U"분수가 |수정을 |바꿔요",
           U"噴水が|マネーに|変えてくれる。|さあ！　|開幕だよ！",
           U"次の|バトルは|「戦う」を|タップ",
           U"最長3時間まで",
           U"one\n|two",
       }) {
    EXPECT_EQ(Mark(WithoutBars(text), true), ToUtf8(text));
  }
}

TEST(LineStartsTest, JapaneseWordsBreakWhereNothingBetterIsNear) {
  for (const char32_t* text : {
           U"あ|あ|あ|あああ",           // three letters at least for the last line
           U"あ|あ|ああま。",            //
           U"あ|あ|あああ\n|い|いいい",  //
           U"あっ|と|いうま",            // no line begins with a small kana
           U"あ|と|3秒|間|だ|け待つ",    // a number stays with what is counted
           U"あ|アップデート|で待つ",    // a word in katakana stays whole
           U"強化",
       }) {
    EXPECT_EQ(Mark(WithoutBars(text), false), ToUtf8(text));
  }
}

}  // namespace
}  // namespace morvane::engine
