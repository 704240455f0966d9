#pragma once
// A value of the server's configuration: it says itself of which type it is.
#include <string>
#include <variant>

#include "foundation/time/timing.h"

namespace morvane::foundation {

struct TypedValue {
  // The stored type is the place in this list; the first means unknown.
  std::variant<std::monostate, int32_t, double, std::string, bool, MorvaneTimeframe, MorvaneTiming> value;

  // `fallback` when the value is of another type.
  template <class T>
  T GetValue(const T& fallback) const {
    const T* found = std::get_if<T>(&value);
    return found ? *found : fallback;
  }
  void Serialize(Archive& ar);
};

}  // namespace morvane::foundation
