#pragma once
// What the main scene tells its components on the event bus.
#include "foundation/base/namespaces.h"

namespace morvane::views {

// A dungeon is on the stage, at the start of the scene or after a switch.
struct ArrivedInDungeon {
  bool mayAsk = false;  // no tutorial and no screen waits for the player
};
// The time away is paid, after an arrival or after the player was asked about it.
struct WelcomedBack {};

}  // namespace morvane::views
