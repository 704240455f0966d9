#include "engine/scene/group.h"

#include <algorithm>

#include "foundation/storage/archive.h"

namespace morvane::engine {

Look Group::Over(const Look& above) const {
  Look look = above.Mixed(flash);
  look.tint *= ToVector(color) * glm::vec4(1, 1, 1, opacity);
  look.grey = std::max(above.grey, grey);
  return look;
}

void Group::Serialize(Archive& ar) {
  ar("color", color);
  ar("opacity", opacity);
  ar("grey", grey);
  ar("interactable", interactable);
  ar("blocksTaps", blocksTaps);
}

}  // namespace morvane::engine
