#include "engine/solid.h"

#include "engine/scene_object.h"
#include "engine/vector_field.h"

namespace morvane::engine {

Volume Solid::GetVolume() const {
  Volume volume{Object().WorldPlace(), size};
  volume.place.position = volume.place.ToOutside(glm::vec3(0, size.y / 2, 0));
  return volume;
}

void Solid::Serialize(Archive& ar) { ReadVector(ar, "size", size); }

}  // namespace morvane::engine
