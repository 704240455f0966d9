#pragma once
// Descriptions of abilities hold their numbers as placeholders: "Heals ##TargetAmount## friends."
#include <string>
#include <string_view>

#include "foundation/text/number_format.h"

namespace morvane::rules {

enum class Case : uint8_t { Matters, DoesNotMatter };
void Fill(std::string& text, std::string_view name, std::string_view value, Case letters = Case::Matters);

}  // namespace morvane::rules
