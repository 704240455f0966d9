#pragma once
// Chances that grow with every failure since the last success, so that nobody stays unlucky for long.
#include <string>
#include <string_view>
#include <vector>

#include "foundation/archive.h"
#include "foundation/random.h"

namespace morvane::foundation {

struct PseudoRandomBoolFn {
  double startProbability = 0;
  double probabilityIncrease = 1;

  // `counter` is 1 after a success and 1 more after each failure; see `RandomStateManager`.
  double CalculateChance(int32_t counter) const { return startProbability + probabilityIncrease * counter; }
  bool Roll(int32_t counter, Random& random) const { return CalculateChance(counter) > double{random.Unit()}; }
  void Serialize(Archive& ar);
};

// The counters of all streaks by id, as they are stored. Only transactions change them.
class RandomStateManager {
 public:
  struct State {
    std::string id;
    int32_t lastSuccess = 1;

    void Reset() { lastSuccess = 1; }
    void Increase() { lastSuccess += lastSuccess < INT32_MAX; }
    void Serialize(Archive& ar);
  };

  int32_t GetCounter(std::string_view id) const;
  State& GetState(std::string_view id);  // makes one when there is none; valid until the next call
  void Serialize(Archive& ar);

 private:
  std::vector<State> states_;
};

}  // namespace morvane::foundation
