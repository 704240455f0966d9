#pragma once
// What a tap on a node opens, and what follows when the player says yes there. The run outlives the screens.
#include "rules/modes/labyrinth/run/labyrinth_run.h"

namespace morvane::views {

// A preview has no button to say yes with.
void Visit(const LabyrinthRun& run, const FloorNode& node, bool isPreview);

// Lets the player choose one of the node's artifacts, and completes the node. Without any there is nothing to choose.
void TriggerArtifactSelectionScreen(const LabyrinthRun& run, const FloorNode& node, std::function<void()> onDone);

// Shows what is in the chest. When the player takes it, the floor is finished.
void TriggerRewardScreen(const LabyrinthRun& run, const LabyrinthEndNodeConfig& chest);
void TriggerFloorFinishedScreen(const LabyrinthEndNodeConfig& chest, std::function<void()> onDone);

}  // namespace morvane::views
