#include "engine/solid.h"

#include "engine/scene_object.h"
#include "foundation/archive.h"

namespace morvane::engine {

Volume Solid::GetVolume() const {
  Volume volume{Object().WorldPlace(), size};
  volume.place.position = volume.place.ToOutside(glm::vec3(0, size.y / 2, 0));
  return volume;
}

void Solid::Serialize(Archive& ar) {
  std::vector<float> sides;
  ar("size", sides);
  if (sides.size() == 3) {
    size = {sides[0], sides[1], sides[2]};
  } else if (!sides.empty()) {
    ar.Mistake("size: width, height and depth are expected, as in [7, 3, 5]");
  }
}

}  // namespace morvane::engine
