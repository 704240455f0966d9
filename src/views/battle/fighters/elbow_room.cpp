#include "views/battle/fighters/elbow_room.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

namespace morvane::views {

void StepAside(std::span<Elbows> fighters, glm::vec2 room, float seconds) {
  constexpr float kHurry = 10, kLonging = 0.06f;  // longing: for the place that the rules gave him
  constexpr float kGiant = 1.3f;
  const float share = std::clamp(seconds * kHurry, 0.f, 0.5f);
  for (size_t i = 1; i < fighters.size(); ++i) {
    for (size_t k = 0; k < i; ++k) {
      Elbows &one = fighters[k], &other = fighters[i];
      glm::vec2 way = other.ground + other.aside - one.ground - one.aside;
      // Side by side both need room. One behind the other, the size of the one in front counts: he hides the other.
      const float inFront = way.y > 0 ? one.size : other.size;
      const glm::vec2 needed = room * glm::max(glm::vec2(1), {(one.size + other.size) / 2, inFront});
      way /= needed;
      const float distance = glm::length(way);
      if (distance >= 1) continue;
      way.x += (other.side - one.side) * 0.3f;
      if (std::max(one.size, other.size) > kGiant) way.y += (other.size - one.size) * 1.5f;  // he goes to the back
      const float length = glm::length(way);  // on the same spot: one behind the other
      way = length < 0.01f ? glm::vec2(0, 1) : way / length;
      const glm::vec2 push = way * needed * ((1 - distance) * share);
      // The larger one moves less.
      const float weight = one.size / (one.size + other.size);
      one.aside -= push * (1 - weight);
      other.aside += push * weight;
    }
  }
  for (Elbows& each : fighters) each.aside += (each.home - each.aside) * (kLonging * share);
}

void KeepOnFloor(std::span<Elbows> fighters, glm::vec2 middle, float radius, float width) {
  for (Elbows& each : fighters) {
    const glm::vec2 way = each.ground + each.aside - middle;
    const float distance = glm::length(way);
    if (distance > radius) each.aside -= way * (1 - radius / distance);
    each.aside.x = std::clamp(each.ground.x + each.aside.x, middle.x - width / 2, middle.x + width / 2) - each.ground.x;
  }
}

}  // namespace morvane::views
