#include "engine/stage/scenery.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/stage/in_sight.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

void Scenery::Serialize(Archive& ar) {
  ar("layer", layer);
  ar("color", color);
}

static auto Lying(const Sight& sight, const Place& place, glm::vec2 size) {
  const glm::vec3 right = place.rotation * glm::vec3(size.x, 0, 0), down = place.rotation * glm::vec3(0, 0, -size.y);
  return [&sight, middle = place.position, right, down](glm::vec2 part) {
    return sight.view.See(middle + right * (part.x - 0.5f) + down * (part.y - 0.5f)).at;
  };
}

void DrawFlat(const Sight& sight, const Patch& patch, const Place& place, glm::vec2 size, Ink ink) {
  if (!LiesInSight(sight.view, place.position, size)) return;
  const float share = sight.view.See(place.position).scale * std::max(size.x, size.y) / sight.view.size.x;
  const int fields = std::clamp(static_cast<int>(share * 9), 1, 12);  // the larger, the more it bends
  sight.painter.list.AddNet(patch, fields, fields, ink, Lying(sight, place, size));
}

void DrawRound(const Sight& sight, const Patch& patch, const Place& place, glm::vec2 size, Ink ink,
               const Hole& hidden) {
  if (!LiesInSight(sight.view, place.position, size)) return;
  sight.painter.list.AddDisc(patch, hidden, ink, Lying(sight, place, size));
}

}  // namespace morvane::engine
