#include "foundation/content/random_streak.h"

namespace morvane::foundation {

void PseudoRandomBoolFn::Serialize(Archive& ar) {
  ar("startProbability", startProbability);
  ar("probabilityIncrease", probabilityIncrease);
}

}  // namespace morvane::foundation
