#include "foundation/random_streak.h"

#include <algorithm>

namespace morvane::foundation {

void PseudoRandomBoolFn::Serialize(Archive& ar) {
  ar("startProbability", startProbability);
  ar("probabilityIncrease", probabilityIncrease);
}

int32_t RandomStateManager::GetCounter(std::string_view id) const {
  const auto state = std::ranges::find(states_, id, &State::id);
  return state == states_.end() ? 1 : state->lastSuccess;
}

RandomStateManager::State& RandomStateManager::GetState(std::string_view id) {
  const auto state = std::ranges::find(states_, id, &State::id);
  return state == states_.end() ? states_.emplace_back(State{std::string(id)}) : *state;
}

void RandomStateManager::Serialize(Archive& ar) {
  ar.Version(1, "RandomStateManager");
  ar("states", states_);
}

void RandomStateManager::State::Serialize(Archive& ar) {
  ar.Version(1, "RandomStateManager");
  ar("id", id);
  ar("lastSuccess", lastSuccess);
}

}  // namespace morvane::foundation
