#pragma once
// Letters of a UTF-8 text.
#include <string>
#include <string_view>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

inline bool IsDigit(char32_t letter) { return letter >= '0' && letter <= '9'; }

// Takes the first letter off the text. What is no UTF-8 becomes U+FFFD.
inline char32_t NextLetter(std::string_view& text) {
  const auto byte = [&](size_t i) { return static_cast<unsigned char>(text[i]); };
  const unsigned first = byte(0);
  const size_t count = first < 0x80 ? 1 : first < 0xc2 ? 0 : first < 0xe0 ? 2 : first < 0xf0 ? 3 : first < 0xf5 ? 4 : 0;
  char32_t letter = count == 1 ? first : first & (0x7f >> count);
  for (size_t i = 1; i < count; ++i) {
    if (i >= text.size() || (byte(i) & 0xc0) != 0x80) {
      text.remove_prefix(i);
      return 0xfffd;
    }
    letter = letter << 6 | (byte(i) & 0x3f);
  }
  text.remove_prefix(count > 0 ? count : 1);
  return count > 0 ? letter : 0xfffd;
}

inline std::string ToUtf8(std::u32string_view letters) {
  std::string text;
  const auto add = [&](char32_t bits) { text += static_cast<char>(bits); };
  for (const char32_t c : letters) {
    if (c < 0x80) {
      add(c);
    } else if (c < 0x800) {
      add(0xc0 | c >> 6);
      add(0x80 | (c & 0x3f));
    } else if (c < 0x10000) {
      add(0xe0 | c >> 12);
      add(0x80 | (c >> 6 & 0x3f));
      add(0x80 | (c & 0x3f));
    } else {
      add(0xf0 | c >> 18);
      add(0x80 | (c >> 12 & 0x3f));
      add(0x80 | (c >> 6 & 0x3f));
      add(0x80 | (c & 0x3f));
    }
  }
  return text;
}

}  // namespace morvane::engine
