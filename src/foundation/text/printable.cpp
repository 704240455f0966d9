#include "foundation/text/printable.h"

namespace morvane::foundation {

// Some control characters are two bytes long in UTF-8: 0xC2 and one below 0xA0.
std::string Printable(std::string_view text) {
  std::string printable(text);
  for (size_t i = 0; i < printable.size(); ++i) {
    const auto byte = static_cast<unsigned char>(printable[i]);
    const auto next = static_cast<unsigned char>(i + 1 < printable.size() ? printable[i + 1] : 0xFF);
    const bool isLong = byte == 0xC2 && next >= 0x80 && next < 0xA0;
    if (isLong) printable[i++] = ' ';
    if (isLong || byte == 0x7F || (byte < 0x20 && byte != '\n' && byte != '\t')) printable[i] = ' ';
  }
  return printable;
}

}  // namespace morvane::foundation
