#include "foundation/content/random_streak.h"

namespace morvane::foundation {

double PseudoRandomBoolFn::GetNominalChance(Random& random) const {
  constexpr int32_t kRolls = 1'000'000;
  int32_t successes = 0;
  for (int32_t roll = 0, counter = 1; roll < kRolls; ++roll) {
    const bool succeeds = Roll(counter, random);
    successes += succeeds;
    counter = succeeds ? 1 : counter + 1;
  }
  return static_cast<double>(successes) / kRolls;
}

void PseudoRandomBoolFn::Serialize(Archive& ar) {
  ar("startProbability", startProbability);
  ar("probabilityIncrease", probabilityIncrease);
}

}  // namespace morvane::foundation
