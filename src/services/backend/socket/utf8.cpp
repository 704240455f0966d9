#include "services/backend/socket/utf8.h"

namespace morvane::services {

// How many bytes the first character has; 0 when it is not valid.
static size_t CharacterSize(std::string_view text) {
  const auto first = static_cast<uint8_t>(text[0]);
  if (first < 0x80) return 1;
  const size_t size = first >= 0xF8 ? 0 : first >= 0xF0 ? 4 : first >= 0xE0 ? 3 : first >= 0xC0 ? 2 : 0;
  if (size == 0 || size > text.size()) return 0;
  uint32_t code = first & (0x7F >> size);
  for (size_t i = 1; i < size; ++i) {
    if ((text[i] & 0xC0) != 0x80) return 0;
    code = code << 6 | (text[i] & 0x3F);
  }
  constexpr uint32_t kSmallest[] = {0, 0, 0x80, 0x800, 0x10000};
  const bool isSurrogate = code >= 0xD800 && code <= 0xDFFF;
  return code < kSmallest[size] || code > 0x10FFFF || isSurrogate ? 0 : size;
}

std::string ValidUtf8(std::string text) {
  for (size_t at = 0; at < text.size();) {
    const size_t size = CharacterSize(std::string_view(text).substr(at));
    if (size == 0) text[at] = '?';
    at += size;
  }
  return text;
}

std::string_view FirstCharacters(std::string_view text, size_t count) {
  size_t end = 0;
  for (; count > 0 && end < text.size(); --count) end += std::max<size_t>(CharacterSize(text.substr(end)), 1);
  return text.substr(0, end);
}

}  // namespace morvane::services
