#pragma once
// All chance of a battle. The same seed and the same calls give the same battle, on every machine.
#include <array>
#include <cstdint>
#include <glm/vec2.hpp>

#include "foundation/base/namespaces.h"

namespace morvane::rules {

class IRandomManager {
 public:
  virtual ~IRandomManager() = default;
  virtual bool RandBool(double chance) = 0;
  virtual int32_t RandInt(int32_t range) = 0;  // 0 to range - 1
  virtual double RandDouble() = 0;             // 0 up to, but never, 1
  virtual glm::vec2 RandInsideUnitCircle() = 0;
};

// Knuth's subtractive generator.
class RandomManager final : public IRandomManager {
 public:
  explicit RandomManager(int32_t seed);
  bool RandBool(double chance) override { return RandDouble() < chance; }
  int32_t RandInt(int32_t range) override;
  double RandDouble() override;
  glm::vec2 RandInsideUnitCircle() override;

 private:
  std::array<int32_t, 56> table_{};  // the first is not used
  size_t next_ = 0;
  size_t nextP_ = 21;
};

// Always the same answers, for fights in which chance plays no part.
class NotRandomManager final : public IRandomManager {
 public:
  bool boolValue = false;
  int32_t intValue = 1;
  double doubleValue = 1;
  glm::vec2 vector2Value{0};

  bool RandBool(double) override { return boolValue; }
  int32_t RandInt(int32_t) override { return intValue; }
  double RandDouble() override { return doubleValue; }
  glm::vec2 RandInsideUnitCircle() override { return vector2Value; }
};

}  // namespace morvane::rules
