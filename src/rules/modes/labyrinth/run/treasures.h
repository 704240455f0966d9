#pragma once
// What a run finds: artifacts after their battles, and the chest behind the boss.
#include <optional>

#include "rules/modes/labyrinth/run/labyrinth_run.h"

namespace morvane::rules {

using ArtifactIds = std::vector<std::string>;

// What a node offers: the same each time, and empty when all are owned. None when the database refuses to remember it.
// The chest's node offers epic ones.
std::optional<ArtifactIds> GetOrRollArtifacts(const LabyrinthRun& run, const FloorNode& node);
// Completes the node, with or without an artifact.
[[nodiscard]] bool TakeArtifact(const LabyrinthRun& run, const FloorNode& node, const std::optional<std::string>& id);

RewardsContainer GetFixedChestRewards(const LabyrinthRun& run);
RewardsContainer DrawChestRewards(const LabyrinthRun& run);  // the fixed ones, and others each time
// Finishes the floor.
[[nodiscard]] bool ClaimChest(const LabyrinthRun& run, RewardsContainer rewards);

}  // namespace morvane::rules
