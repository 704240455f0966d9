#pragma once
// The way into the labyrinth's scene.
#include <string>

namespace morvane::views {

// Which labyrinth the scene shows. It stays in the `ContextConfigStore`, so that a battle finds its way back.
struct LabyrinthContextConfig {
  std::string labyrinthId;
};

// Whoever wants the player back in a certain place leaves a `DungeonReturnConfig` before.
void EnterLabyrinth(const std::string& labyrinthId);

}  // namespace morvane::views
