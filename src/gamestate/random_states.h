#pragma once
// How long the player has been without luck, for each kind of draw that makes up for it.
#include "foundation/archive.h"
#include "gamestate/record_list.h"

namespace morvane::gamestate {

struct RandomState {
  std::string id;
  int32_t lastSuccess = 1;  // draws since then, this one included

  void Reset() { lastSuccess = 1; }
  void Increase() { ++lastSuccess; }
  void Serialize(Archive& ar);
};

struct RandomStateManager {
  RecordList<RandomState> states;

  const RandomState& GetState(std::string_view id) const { return states.Get(id); }
  RandomState& GetState(std::string_view id) { return states.Get(id); }
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
