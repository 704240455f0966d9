#pragma once
// Spans of time as the player reads them. What is below zero, such as a timer that is a frame late, shows as zero.
#include <array>

#include "foundation/text/text.h"
#include "foundation/time/date_time.h"

namespace morvane::foundation {

std::string TimespanToTrimmedFormattedString(TimeSpan span, bool showSeconds);  // "2d 03:04:05", "04:05"
std::string TimespanToShortFormattedString(TimeSpan span, int units);           // "3h 4m" with two units
std::string TimespanToLongFormattedString(TimeSpan span, int units);            // "3 hours 1 minute"
std::string SecondsToFormattedString(double seconds, bool showDecimal, bool showTrailingZeroes);  // "1.5s"

// The words for all that. The content has one such asset.
struct TimeFormatUtil final : Asset, One<TimeFormatUtil> {
  using Words = std::array<LocalizableTextProperty, 4>;  // for days, hours, minutes and seconds
  Words abbreviations;
  Words plurals;
  Words singulars;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::foundation
