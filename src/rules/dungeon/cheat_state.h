#pragma once
// Switches for developers. In normal play they keep these values.
#include "foundation/base/one.h"

namespace morvane::rules {

struct HeroConfig;

struct CheatState : One<CheatState> {
  bool allUnlocked = false;       // dungeons open whatever they need
  bool skipAndWinBattle = false;  // a battle counts as won at once
  bool botMode = false;           // the balancing bot plays
  bool allTutorialsDone = false;  // none begins, for pictures and for tests of everything else

  // For experiments: nothing in the game reads these.
  float fastModeFactor = 1;
  bool speedCheat = false, skipAds = false, veryFastBattle = false;
  float debugSphereSize = 0;
  double botModeGlobalConversionBoostOverride = 1;
  const HeroConfig* selectedSandboxHero = nullptr;

  static bool IsOn(bool CheatState::*which) { return Instance() && Instance()->*which; }
};

}  // namespace morvane::rules
