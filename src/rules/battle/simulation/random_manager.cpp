#include "rules/battle/simulation/random_manager.h"

#include <cmath>
#include <cstdlib>
#include <limits>
#include <numbers>
#include <stdexcept>

namespace morvane::rules {

namespace {
constexpr int32_t kBig = std::numeric_limits<int32_t>::max();

// Wraps at 32 bits before the sign is asked: wider numbers would give other battles.
int32_t Difference(int32_t a, int32_t b) {
  const auto wrapped = static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
  return wrapped < 0 ? wrapped + kBig : wrapped;
}
}  // namespace

RandomManager::RandomManager(int32_t seed) {
  int32_t last = 161803398 - (seed == std::numeric_limits<int32_t>::min() ? kBig : std::abs(seed));
  table_[55] = last;
  int32_t value = 1;
  for (size_t i = 1; i < 55; ++i) {
    const size_t at = 21 * i % 55;
    table_[at] = value;
    value = Difference(last, value);
    last = table_[at];
  }
  for (int pass = 0; pass < 4; ++pass) {
    for (size_t i = 1; i < 56; ++i) table_[i] = Difference(table_[i], table_[1 + (i + 30) % 55]);
  }
}

double RandomManager::RandDouble() {
  if (++next_ == 56) next_ = 1;
  if (++nextP_ == 56) nextP_ = 1;
  const auto wrapped =
      static_cast<int32_t>(static_cast<uint32_t>(table_[next_]) - static_cast<uint32_t>(table_[nextP_]));
  int32_t raw = wrapped == kBig ? kBig - 1 : wrapped;
  if (raw < 0) raw += kBig;
  table_[next_] = raw;
  return raw * (1.0 / kBig);
}

int32_t RandomManager::RandInt(int32_t range) {
  if (range < 0) throw std::out_of_range("a random number needs a range");
  return static_cast<int32_t>(RandDouble() * range);
}

// Points crowd towards the centre.
glm::vec2 RandomManager::RandInsideUnitCircle() {
  const double angle = 2 * std::numbers::pi * RandDouble();
  const auto radius = static_cast<float>(RandDouble());
  return {static_cast<float>(std::cos(angle)) * radius, static_cast<float>(std::sin(angle)) * radius};
}

}  // namespace morvane::rules
