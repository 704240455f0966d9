#pragma once
// The way from a floating value to an integer: cuts the fraction off, stops at the ends of the type, takes NaN as 0. A
// plain cast is undefined for what does not fit.
#include <concepts>
#include <cstdint>
#include <limits>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

template <std::integral T = int32_t>
constexpr T ToInt(double value) {
  using Limits = std::numeric_limits<T>;
  if (value >= static_cast<double>(Limits::max())) return Limits::max();
  if (value <= static_cast<double>(Limits::min())) return Limits::min();
  return value == value ? static_cast<T>(value) : T{};
}

}  // namespace morvane::foundation
