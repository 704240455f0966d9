#pragma once
// Conditions on the calendar, and on what the server has switched on.
//
//   - BetweenDate: {fromMonth: 10, fromDay: 24, toMonth: 10, toDay: 31}
//   - ServerConfigTimingV2Condition: shop.sale.defaultGems.timingV2
#include <string>

#include "foundation/flow/condition.h"

namespace morvane::foundation {

// In every year, by the player's calendar, with both days. A span across New Year never holds: write two.
class BetweenDate final : public ICondition {
 public:
  int32_t fromMonth = 0, fromDay = 0, toMonth = 0, toDay = 0;
  bool Evaluate() override;
  TimeSpan GetDuration(DateTime now) const;  // until its last day is over
  DateTime AsStartDateTime() const;
  void Serialize(Archive& ar) override;
};

class ServerConfigBooleanCondition final : public ICondition {
 public:
  std::string configId;
  BooleanComparator comp = BooleanComparator::isTrue;
  bool defaultValue = false;
  bool Evaluate() override;
  void Serialize(Archive& ar) override;
};

// These two do not hold, and have no time left, while the server names no value.
class ServerConfigTimeframeCondition final : public ICondition {
 public:
  std::string configId;
  bool Evaluate() override;
  TimeSpan GetDuration(DateTime now) const;
  DateTime AsStartDateTime() const;
  void Serialize(Archive& ar) override;
};

class ServerConfigTimingV2Condition final : public ICondition {
 public:
  std::string configId;
  bool Evaluate() override;
  TimeSpan GetDuration(DateTime now) const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::foundation
