#include "engine/scenery.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "foundation/archive.h"

namespace morvane::engine {

void Scenery::Serialize(Archive& ar) {
  ar("layer", layer);
  ar("color", color);
}

void DrawFlat(const Sight& sight, const Patch& patch, glm::vec3 center, glm::vec2 size, Ink ink) {
  const float points = sight.view.See(center).scale * std::max(size.x, size.y);
  const int fields = std::clamp(static_cast<int>(points / 60), 1, 12);  // the nearer, the more it bends
  sight.painter.list.AddNet(patch, fields, fields, ink, [&](glm::vec2 part) {
    const glm::vec2 aside = (part - 0.5f) * size;
    return sight.On(center + glm::vec3(aside.x, 0, -aside.y));
  });
}

}  // namespace morvane::engine
