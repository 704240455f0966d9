#include "engine/stage/solid.h"

#include "engine/geometry/vector_field.h"
#include "engine/scene/scene_object.h"

namespace morvane::engine {

Volume Solid::GetVolume() const {
  Volume volume{Object().WorldPlace(), size};
  volume.place.position = volume.place.ToOutside(glm::vec3(0, size.y / 2, 0));
  return volume;
}

void Solid::Serialize(Archive& ar) { ReadVector(ar, "size", size); }

}  // namespace morvane::engine
