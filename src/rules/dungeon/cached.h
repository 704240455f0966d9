#pragma once
// An answer that is computed again only when the game has changed since.
#include <cstdint>

#include "foundation/namespaces.h"

namespace morvane::rules {

template <class T>
class Cached {
 public:
  // `revision`: of `Dungeons`, never 0.
  template <class Compute>
  const T& Get(uint64_t revision, Compute compute) const {
    if (revision_ != revision) {
      value_ = compute();
      revision_ = revision;
    }
    return value_;
  }

 private:
  mutable T value_{};
  mutable uint64_t revision_ = 0;
};

}  // namespace morvane::rules
