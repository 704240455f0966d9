#include "rules/battle/config/description.h"

#include <algorithm>
#include <cctype>

namespace morvane::rules {

void Fill(std::string& text, std::string_view name, std::string_view value, Case letters) {
  std::string placeholder = "##";
  placeholder.append(name).append("##");
  const auto isEqual = [letters](unsigned char a, unsigned char b) {
    return a == b || (letters == Case::DoesNotMatter && std::tolower(a) == std::tolower(b));
  };
  auto from = text.begin();
  while ((from = std::search(from, text.end(), placeholder.begin(), placeholder.end(), isEqual)) != text.end()) {
    const auto at = from - text.begin();
    text.replace(from, from + std::ssize(placeholder), value);
    from = text.begin() + at + std::ssize(value);
  }
}

}  // namespace morvane::rules
