#include "foundation/text/time_format.h"

#include <algorithm>

#include "foundation/text/number_format.h"

namespace morvane::foundation {
namespace {

enum TimeUnit : size_t { kDays, kHours, kMinutes, kSeconds };

// A span in days, hours, minutes and seconds.
struct Parts {
  std::array<int64_t, 4> numbers;
  TimeUnit largest;  // that the span reaches

  explicit Parts(TimeSpan span) {
    const int64_t seconds = std::max<int64_t>(span.Ticks(), 0) / TimeSpan::kTicksPerSecond;
    numbers = {seconds / 86'400, seconds / 3'600 % 24, seconds / 60 % 60, seconds % 60};
    largest = seconds >= 86'400 ? kDays : seconds >= 3'600 ? kHours : seconds >= 60 ? kMinutes : kSeconds;
  }
};

std::string TwoDigits(int64_t number) { return (number < 10 ? "0" : "") + std::to_string(number); }

const std::string& Word(TimeFormatUtil::Words TimeFormatUtil::*words, size_t unit) {
  static const std::string none;
  const TimeFormatUtil* content = TimeFormatUtil::Instance();
  return content ? (content->*words)[unit].LocalizedText() : none;
}

}  // namespace

std::string TimespanToTrimmedFormattedString(TimeSpan span, bool showSeconds) {
  const Parts parts(span);
  std::string text;
  if (parts.largest == kDays) {
    text = std::to_string(parts.numbers[kDays]) + Word(&TimeFormatUtil::abbreviations, kDays) + " ";
  }
  if (parts.largest <= kHours) text += TwoDigits(parts.numbers[kHours]) + ":";
  text += TwoDigits(parts.numbers[kMinutes]);
  if (showSeconds) text += ":" + TwoDigits(parts.numbers[kSeconds]);
  return text;
}

std::string TimespanToShortFormattedString(TimeSpan span, int units) {
  const Parts parts(span);
  std::string text;
  for (size_t unit = parts.largest; unit <= kSeconds && units > 0; ++unit, --units) {
    if (!text.empty()) text += ' ';
    // The more units there is room for, the more it looks like a clock.
    const bool padded = unit == kSeconds ? units > 1 : unit != kDays && units > 2;
    text += padded ? TwoDigits(parts.numbers[unit]) : std::to_string(parts.numbers[unit]);
    text += Word(&TimeFormatUtil::abbreviations, unit);
  }
  return text;
}

std::string TimespanToLongFormattedString(TimeSpan span, int units) {
  const Parts parts(span);
  std::string text;
  for (size_t unit = parts.largest; unit <= kSeconds; ++unit) {
    const int64_t number = parts.numbers[unit];
    if (!text.empty()) text += ' ';
    text += std::to_string(number) + " ";
    text += Word(number == 1 ? &TimeFormatUtil::singulars : &TimeFormatUtil::plurals, unit);
    if (--units == 0) break;
  }
  return text;
}

std::string SecondsToFormattedString(double seconds, bool showDecimal, bool showTrailingZeroes) {
  return ToFormattedString(seconds, showDecimal, showTrailingZeroes) + Word(&TimeFormatUtil::abbreviations, kSeconds);
}

void TimeFormatUtil::Serialize(Archive& ar) {
  ar("shortDay", abbreviations[kDays]);
  ar("shortHour", abbreviations[kHours]);
  ar("shortMinute", abbreviations[kMinutes]);
  ar("shortSeconds", abbreviations[kSeconds]);
  ar("longDay", plurals[kDays]);
  ar("longHour", plurals[kHours]);
  ar("longMinute", plurals[kMinutes]);
  ar("longSeconds", plurals[kSeconds]);
  ar("singleLongDay", singulars[kDays]);
  ar("singleLongHour", singulars[kHours]);
  ar("singleLongMinute", singulars[kMinutes]);
  ar("singleLongSeconds", singulars[kSeconds]);
}

}  // namespace morvane::foundation
