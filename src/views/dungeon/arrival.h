#pragma once
// The player comes back from another scene, and goes on where he left.
#include <optional>
#include <string>
#include <vector>

#include "views/common/arrival_events.h"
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

}  // namespace morvane::views
