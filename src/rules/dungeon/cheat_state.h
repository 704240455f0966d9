#pragma once
// Switches for developers. All are off, unless the balancing bot plays.
#include "foundation/base/one.h"

namespace morvane::rules {

struct CheatState : One<CheatState> {
  bool allUnlocked = false;       // dungeons open whatever they need
  bool skipAndWinBattle = false;  // a battle counts as won at once
  bool botMode = false;           // the balancing bot plays

  static bool IsOn(bool CheatState::*which) { return Instance() && Instance()->*which; }
};

}  // namespace morvane::rules
