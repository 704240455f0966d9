// Where letters stand, how lines break, and what marks in a text do.
#include "engine/graphics/text_layout.h"

#include <random>

#include "screen.h"

namespace morvane::engine {
namespace {

// Lays out texts in the painter's fonts and checks their widths, line breaks, marks, links and
// drawn pixels. Read makes a layout for one text and style, HeightFor then fits it into a given
// width, and LinkAt and Draw work on the result. Expected widths are measured with WidthOf in the
// same fonts instead of being written down as numbers.
struct TextTest : ScreenTest {
  TextLayout Read(std::string_view text, TextStyle style = {}) {
    TextLayout layout;
    layout.Set(painter, text, style);
    return layout;
  }
  float WidthOf(std::string_view text, TextStyle style = {}) { return Read(text, style).Width(); }
};

TEST_F(TextTest, ChangingNumbersStandStill) {
  EXPECT_FLOAT_EQ(WidthOf("1,111.17"), WidthOf("8,888.84"));
  EXPECT_LT(WidthOf("AV"), WidthOf("A") + WidthOf("V")) << "pairs stand closer";
}

TEST_F(TextTest, LinesBreakBetweenWords) {
  // One more than the three words need, so that rounding cannot push the last of them down.
  const float room = WidthOf("one two three") + 1;
  const struct {
    const char* text;
    int lines;
  } cases[] = {
      {"", 0},
      {"one two three", 1},
      {"one two three four", 2},
      {"one two three   four", 2},
      {"one\ntwo", 2},
      {"one\n\ntwo", 3},
      {"one two three\n", 1},
      {"ああああああああああ", 2},
      {"ああああああああああああ。", 3},  // no line begins with a full stop
      {"가나다라 가나다라 가나다라", 3},
      {"\xff\xc3", 1},
  };
  // Dividing by the height of a single line turns heights into numbers of lines. Spaces at a break
  // and a newline at the very end add none, and bytes that are not UTF-8 still make a line.
  const float line = Read("x").HeightFor(100);
  for (const auto& c : cases) EXPECT_NEAR(Read(c.text).HeightFor(room) / line, c.lines, 0.01) << c.text;
}

TEST_F(TextTest, LinesBreakByTheRulesOfTheLanguage) {
  EXPECT_FLOAT_EQ(Read("あああああ。あ").LongestWord(), WidthOf("あああ。"));
  // The space before the French exclamation mark is no place to break, so the word and its mark
  // count as one.
  EXPECT_FLOAT_EQ(Read("a Victoire !").LongestWord(), WidthOf("Victoire !"));
  EXPECT_TRUE(painter.regular.Has(U'あ') && painter.bold.Has(U'한'));
  EXPECT_FALSE(painter.regular.Has(U'ก'));
}

TEST_F(TextTest, ALongWordMakesItsTextSmaller) {
  TextLayout text = Read("Nachtwaechterinnung");
  const float line = text.HeightFor(500);
  // At 0.8 of its width the word stays on one line and shrinks to 0.8 of its height. The shrinking
  // stops at half the size, even for a width of 10.
  EXPECT_NEAR(text.HeightFor(text.Width() * 0.8f), line * 0.8f, 0.01);
  EXPECT_GE(text.HeightFor(10), line * 0.5f) << "but never too small to be read";
}

TEST_F(TextTest, MarksDoNotCountAsLetters) {
  painter.findPicture = [this](std::string_view name) {
    return name == "cash" ? &pictures.Get("icons/goods/cash") : nullptr;
  };
  // A known picture counts as one letter, so the first case has 1 + 1 + 2 = 4, and an unknown one
  // counts as none. In the fifth, "(+3)" has 4 letters and the stray end 7, which makes 11.
  const struct {
    const char* text;
    int letters;
  } cases[] = {
      {"<sprite=cash> 12", 4},
      {"<sprite=nothing>12", 2},
      {"a<b>b</b>c", 3},
      {"<size=-4>Max</size>", 3},
      {"<color=#ffd36aff>(+3)</color></size>", 11},  // an end without a beginning is text
      {"2 < 3 and <this>", 16},
  };
  for (const auto& c : cases) EXPECT_EQ(Read(c.text).Letters(), c.letters) << c.text;

  // Both sizes start from the default of 18: 18 - 4 = 14, and half of 18 is 9. The second mark has
  // no end and holds for the rest of the text.
  EXPECT_FLOAT_EQ(WidthOf("<size=-4>Max</size>"), WidthOf("Max", {.size = 14}));
  EXPECT_FLOAT_EQ(WidthOf("<size=50%>Max"), WidthOf("Max", {.size = 9}));
  EXPECT_FLOAT_EQ(WidthOf("<b>Max</b>"), WidthOf("Max", {.bold = true}));
}

TEST_F(TextTest, ALinkIsFoundWhereItStands) {
  TextLayout text = Read("Read <link=\"https://a.example/terms\">our terms</link> now");
  text.HeightFor(WidthOf("Read our"));  // the link goes on in the second line
  const float line = Read("x").HeightFor(100);
  EXPECT_EQ(text.LinkAt({5, line / 2}), "");
  EXPECT_EQ(text.LinkAt({WidthOf("Read o"), line / 2}), "https://a.example/terms");
  EXPECT_EQ(text.LinkAt({5, line * 1.5f}), "https://a.example/terms");
  EXPECT_EQ(text.LinkAt({5, line * 3}), "");
}

// Names and news come from elsewhere.
TEST_F(TextTest, AnyTextIsLaidOut) {
  // Holds marks with senseless values, ends without beginnings and bytes that are not whole UTF-8
  // letters.
  static const char* const parts[] = {"<", ">",    "</size>",  "<size=", "-999%>", "<link=a>", "<color=#zz>", "\n",
                                      " ", "word", "\xe3\x81", "\xff",   "<b>",    "</b>",     "<sprite=>",   "1"};
  std::mt19937 random(3);
  for (int i = 0; i < 2000; ++i) {
    std::string text;
    // Counts down to 0 inclusive, so a text has 1 to 12 pieces.
    for (int k = random() % 12; k >= 0; --k) text += parts[random() % std::size(parts)];
    TextLayout layout = Read(text);
    const float height = layout.HeightFor(static_cast<float>(random() % 60));
    ASSERT_TRUE(std::isfinite(height) && std::isfinite(layout.Width())) << text;
    layout.LinkAt({5, 5});
    layout.Draw(painter, Affine(), 40, glm::vec4(1), 5);
    // Nothing here is shown, so what was drawn is thrown away before it piles up over 2000 rounds.
    painter.list.Clear();
  }
}

TEST_F(TextTest, ShowsAsManyLettersAsItIsTold) {
  TextLayout text = Read("HHHH", {.size = 40, .bold = true});
  // Counts the pixels that are nearly white. The four letters are the same, so the count grows in
  // step with the letters shown, and -1 shows the whole text.
  const auto inked = [&](int letters) {
    text.Draw(painter, Affine(), 500, glm::vec4(1), letters);
    int count = 0;
    for (const uint32_t p : Show().argb) count += Distance(p, 0xffffffff) < 10;
    return count;
  };
  const int one = inked(1);
  EXPECT_GT(one, 100);
  EXPECT_EQ(inked(0), 0);
  EXPECT_NEAR(inked(3), 3 * one, 4);
  EXPECT_NEAR(inked(-1), 4 * one, 4);
}

// Their strokes lie between two pixels as often as on one.
TEST_F(TextTest, SmallLettersStandEvenly) {
  Read("l l l l l l l l l l", {.size = 13}).Draw(painter, Affine(), 500, glm::vec4(1));
  const Pixels picture = Show();
  std::vector<float> strokes;  // the middle of each
  float ink = 0, moment = 0;
  for (int x = 0; x < picture.size.x; ++x) {
    float column = 0;
    // Sums how far each column is from the background and weighs it by x, which finds the middle
    // of a stroke more finely than a pixel: 30 at x = 10 and 10 at x = 11 give 410 / 40 = 10.25.
    // An empty column ends a stroke.
    for (int y = 0; y < 20; ++y) column += static_cast<float>(Distance(picture.At(x, y), kNight));
    ink += column;
    moment += column * static_cast<float>(x);
    if (column > 0 || ink == 0) continue;
    strokes.push_back(moment / ink);
    ink = moment = 0;
  }
  ASSERT_EQ(strokes.size(), 10u);
  // Ten strokes have nine gaps. Letters held to whole pixels would turn a gap of 7.5 into 7 and 8,
  // which is 0.5 off and fails below.
  const float gap = (strokes.back() - strokes.front()) / 9;
  for (size_t i = 1; i < strokes.size(); ++i) EXPECT_NEAR(strokes[i] - strokes[i - 1], gap, 0.3f) << i;
}

}  // namespace
}  // namespace morvane::engine
