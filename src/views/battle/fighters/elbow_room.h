#pragma once
// The rules let fighters stand as close to each other as they like. So that nobody hides another on the screen, figures
// are shown a step aside from where the rules have them.
#include <glm/vec2.hpp>
#include <span>

#include "foundation/base/namespaces.h"

namespace morvane::views {

struct Elbows {
  glm::vec2 ground{0};  // where the rules have him
  glm::vec2 home{0};    // how far aside he stands when he is alone
  glm::vec2 aside{0};   // how far he stands now
  float size = 1;       // of an ordinary fighter
  float side = 0;       // opponents face each other: -1 is rather on the left, 1 on the right
};

// Moves everybody a little towards a place of his own. `room` is how wide and how deep that is.
void StepAside(std::span<Elbows> fighters, glm::vec2 room, float seconds);
// Nobody steps aside over the edge of a round floor, nor out of the `width` that the camera shows of it.
void KeepOnFloor(std::span<Elbows> fighters, glm::vec2 middle, float radius, float width);

}  // namespace morvane::views
