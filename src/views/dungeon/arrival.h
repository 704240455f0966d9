#pragma once
// The player comes back from another scene, and goes on where he left.
#include <optional>
#include <string>
#include <vector>

#include "views/common/return_records.h"

namespace morvane::views {

// What other scenes left for the main scene.
struct ReturnRecords {
  DungeonReturnConfig from;
  bool isFromSummoning = false;
  ScreenLink shop = ScreenLink::None;  // where the summoned hero was bought
};
ReturnRecords TakeReturnRecords();  // nobody finds them a second time

struct ArrivalStep {
  ScreenLink opens = ScreenLink::None;
  ScreenLink building = ScreenLink::None;  // of the village: the one to look at
  std::string id = {};                     // of the area or hunt
  bool showsNewArea = false;               // in place of a screen
  bool operator==(const ArrivalStep&) const = default;
};
// In their order. Without any, the player simply looks at his dungeon.
std::vector<ArrivalStep> ArrivalSteps(const ReturnRecords& records);

// ---- on the event bus, for the components of the main scene

// A dungeon is on the stage, at the start of the scene or after a switch.
struct ArrivedInDungeon {
  bool mayAsk = false;  // no tutorial and no screen waits for the player
};
// The time away is paid, after an arrival or after the player was asked about it.
struct WelcomedBack {};

}  // namespace morvane::views
