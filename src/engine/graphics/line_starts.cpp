#include "engine/graphics/line_starts.h"

#include <linebreak.h>

#include <algorithm>

#include "engine/graphics/utf8.h"

namespace morvane::engine {

static constexpr char32_t kWideSpace = 0x3000;  // the one of Japanese

static bool IsKorean(char32_t c) { return c >= 0xac00 && c <= 0xd7a3; }
static bool IsHiragana(char32_t c) { return c >= 0x3041 && c <= 0x309f; }
static bool IsKatakana(char32_t c) { return c >= 0x30a1 && c <= 0x30ff && c != U'・'; }
static bool IsJapanese(char32_t c) {
  return (c >= 0x3041 && c <= 0x30ff) || (c >= 0x4e00 && c <= 0x9fff) || c == U'々';
}
static bool IsPartOfWord(char32_t c) { return IsJapanese(c) || IsDigit(c) || c == '%' || (c >= 'A' && c <= 'z'); }

// No line ends before a unit or a dash: "5 s", "1.5K / h", "a — b".
static void KeepUnits(std::u32string_view letters, std::vector<utf32_t>& codes) {
  static constexpr std::u32string_view units[] = {U"s", U"h", U"%", U"/", U"с", U"сек"};
  static constexpr utf32_t noBreakSpace = 0xa0;
  bool followsNumber = false, followsSlash = false;
  for (size_t begin = 0, end; begin < letters.size(); begin = end + 1) {
    end = std::min(letters.find_first_of(U" \n", begin), letters.size());
    const std::u32string_view word = letters.substr(begin, end - begin);
    const std::u32string_view bare = word.substr(0, word.find_last_not_of(U".,:;!?)") + 1);
    const bool isUnit = followsNumber && std::ranges::find(units, bare) != std::end(units);
    const bool stays = isUnit || followsSlash || word == U"—" || word == U"–";
    if (stays && begin > 0 && letters[begin - 1] == ' ') codes[begin - 1] = noBreakSpace;
    followsNumber = std::ranges::any_of(word, IsDigit);
    followsSlash = isUnit && word == U"/";
  }
}

// What a letter counts as for Unicode's rules, which are laxer than readers are.
static utf32_t GetCode(char32_t letter, char32_t before) {
  static constexpr std::u32string_view follow = U"ぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮー";
  if (letter == kWideSpace) return ' ';
  if (IsKatakana(before) && IsKatakana(letter)) return 'x';
  if (follow.find(letter) != follow.npos) return U'々';    // begins no line
  if (IsKorean(letter) || IsKatakana(letter)) return 'x';  // keeps its words together, as Latin does
  if (IsDigit(before) && IsJapanese(letter)) return 'x';   // stays with its number
  return letter;
}

// Japanese has no gaps between words. But most phrases end in one of these kana, and the next begins in other letters.
static bool BeginsPhrase(char32_t before, char32_t letter) {
  static constexpr std::u32string_view ends = U"はがをにでともへのやかたてるなくばらすんよねじ", closing = U"」』）";
  if (IsHiragana(letter) && closing.find(before) != closing.npos) return false;
  if (!IsPartOfWord(before) || !IsPartOfWord(letter)) return true;
  return !IsHiragana(letter) && ends.find(before) != ends.npos;
}

void FindLineStarts(std::u32string_view letters, std::vector<LineStart>& starts) {
  starts.assign(letters.size(), LineStart::Never);
  if (letters.empty()) return;
  static std::vector<utf32_t> codes;
  static std::vector<char> breaks;
  codes.clear();
  for (size_t i = 0; i < letters.size(); ++i) codes.push_back(GetCode(letters[i], i > 0 ? letters[i - 1] : 0));
  KeepUnits(letters, codes);
  breaks.resize(letters.size());
  [[maybe_unused]] static const bool isReady = (init_linebreak(), true);
  set_linebreaks_utf32(codes.data(), codes.size(), "", breaks.data());

  // In Japanese the last one or two letters before a pause stay with the letters before them.
  static constexpr std::u32string_view ends = U"\n。！？、";
  int lettersToEnd = 0;
  for (size_t i = letters.size(); --i > 0;) {
    if (ends.find(letters[i]) != ends.npos) lettersToEnd = 0;
    const bool isLast = IsJapanese(letters[i]) && ++lettersToEnd < 3 && IsPartOfWord(letters[i - 1]);
    if (breaks[i - 1] > LINEBREAK_ALLOWBREAK || isLast) continue;
    starts[i] = BeginsPhrase(letters[i - 1], letters[i]) ? LineStart::Good : LineStart::WithinPhrase;
  }
}

}  // namespace morvane::engine
