#pragma once
// Numbers as the player reads them: 9.5, 950, 1.23k, 45.6M. Cut off, never rounded up, so that nobody sees more than
// there is.
#include <cstdint>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

std::string ToFormattedString(double value);  // whole up to 1000
// `showDecimal` matters below 100, `showTrailingZeroes` decides between 2.50 and 2.5 there.
std::string ToFormattedString(double value, bool showDecimal, bool showTrailingZeroes);
inline std::string Decimal(double value) { return ToFormattedString(value, true, false); }         // 2.5, 12.3, 950
std::string ToFormattedPercentageString(double share, bool showDecimal, bool showTrailingZeroes);  // 0.5: "50%"

struct NumberSeparators {
  std::string decimal = ".";
  std::string group = ",";  // between thousands
};
// `app/` sets what the computer's language uses; until then it is English.
void SetNumberSeparators(NumberSeparators separators);
NumberSeparators ReadSystemSeparators();

}  // namespace morvane::foundation
