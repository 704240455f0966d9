#pragma once
// The order of a dictionary: capitals and accents make no difference, so "Äpfel" stands between "Anker" and "Besen".
#include <string>
#include <string_view>

#include "engine/graphics/utf8.h"

namespace morvane::engine {

// Keys compare as their texts are to be listed. Japanese and Korean letters are in that order as they are.
inline std::u32string CollationKey(std::string_view text) {
  static constexpr std::u32string_view kLatin = U"aaaaaaaceeeeiiiidnooooo*ouuuuytsaaaaaaaceeeeiiiidnooooo/ouuuuyty";
  std::u32string key;
  while (!text.empty()) {
    char32_t letter = NextLetter(text);
    if ((letter >= U'A' && letter <= U'Z') || (letter >= U'А' && letter <= U'Я')) letter += 0x20;
    if (letter >= U'À' && letter <= U'ÿ') letter = kLatin[letter - U'À'];
    if (letter == U'Œ' || letter == U'œ') letter = U'o';
    if (letter == U'Ё' || letter == U'ё') letter = U'е';
    key += letter;
  }
  return key;
}

}  // namespace morvane::engine
