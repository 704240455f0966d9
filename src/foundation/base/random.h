#pragma once
// The process-wide random source for everything but battles, which draw from a seeded source of their own.
#include <cstdint>
#include <random>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "foundation/base/one.h"

namespace morvane::foundation {

class Random : public One<Random> {
 public:
  Random();
  explicit Random(uint32_t seed) : engine_(seed) {}
  void Seed(uint32_t seed) { engine_.seed(seed); }

  float Unit();  // from 0 up to, but never, 1: a chance of 1 is certain
  float Between(float low, float high);
  int32_t Below(int32_t count);  // 0 to count - 1; 0 when there is nothing to choose from
  int32_t Between(int32_t low, int32_t end) { return low + Below(end - low); }  // without the end

  template <class T>
  void Shuffle(std::vector<T>& items) {
    for (size_t i = items.size(); i > 1; --i)
      std::swap(items[i - 1], items[static_cast<size_t>(Below(static_cast<int32_t>(i)))]);
  }

  // Draws one of the entries: the more tickets it has, the likelier. Answers its index, -1 when there are no tickets.
  int32_t Draw(std::span<const int32_t> tickets);

  std::string Guid();  // lower case, 36 characters with hyphens

 private:
  std::mt19937 engine_;
};

}  // namespace morvane::foundation
