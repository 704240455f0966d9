#pragma once
// Numbers from the server that go into balances, time spans and loops. One that is out of bounds, or no number at all,
// counts as not given: the authored value holds.
#include <string_view>

#include "foundation/ports.h"

namespace morvane::foundation {

template <class Number>
Number RemoteNumber(std::string_view key, Number authored, Number least, Number most) {
  const Number value = RemoteValue(key, authored);
  return value >= least && value <= most ? value : authored;
}

// An amount or a multiplier: never below 0, and small enough that products of several stay finite.
inline double RemoteAmount(std::string_view key, double authored) { return RemoteNumber(key, authored, 0.0, 1e60); }
// Gems and other things that are counted.
inline int32_t RemoteAmount(std::string_view key, int32_t authored) {
  return RemoteNumber<int32_t>(key, authored, 0, 1'000'000);
}
// How often something happens.
inline int32_t RemoteCount(std::string_view key, int32_t authored, int32_t least = 0) {
  return RemoteNumber<int32_t>(key, authored, least, 100);
}
// A duration of up to a year, which the server gives in minutes.
inline TimeSpan RemoteMinutes(std::string_view key, TimeSpan authored) {
  const double minutes = RemoteNumber(key, -1.0, 0.0, 365.0 * 24 * 60);
  return minutes < 0 ? authored : TimeSpan::FromMinutes(minutes);
}

}  // namespace morvane::foundation
