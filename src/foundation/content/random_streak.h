#pragma once
// Chances that grow with every failure since the last success, so that nobody stays unlucky for long.
#include "foundation/base/random.h"
#include "foundation/storage/archive.h"

namespace morvane::foundation {

struct PseudoRandomBoolFn {
  double startProbability = 0;
  double probabilityIncrease = 1;

  // `counter` is 1 after a success and 1 more after each failure.
  double CalculateChance(int32_t counter) const { return startProbability + probabilityIncrease * counter; }
  bool Roll(int32_t counter, Random& random) const { return CalculateChance(counter) > double{random.Unit()}; }
  double GetNominalChance(Random& random) const;  // the share of successes in the long run
  void Serialize(Archive& ar);
};

}  // namespace morvane::foundation
