#include "engine/stage/camera.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

#include "engine/graphics/painter.h"
#include "engine/scene/scene_object.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

static constexpr float kThickestFog = 0.5f;

glm::vec2 View::Center() const { return size / 2.f + glm::vec2(-lensShift.x, lensShift.y) * size.x; }

float View::Focus() const {
  if (orthographicSize > 0) return size.y / 2 / orthographicSize;
  return size.y / 2 / std::tan(fieldOfView * 0.5f * 0.017453293f);
}

View::Point View::See(glm::vec3 world) const {
  const glm::vec3 p = place.ToInside(world);
  const float scale = orthographicSize > 0 ? Focus() : Focus() / p.z;
  return {Center() + glm::vec2(p.x, -p.y) * scale, p.z, scale};
}

glm::vec3 View::ToViewport(glm::vec3 world) const {
  const Point point = See(world);
  return {point.at.x / size.x, 1 - point.at.y / size.y, point.depth};
}

Ray View::RayThrough(glm::vec2 at) const {
  const glm::vec2 aside = (at - Center()) / Focus();
  if (orthographicSize > 0) return {place.ToOutside(glm::vec3(aside.x, -aside.y, 0)), place.Forward()};
  return {place.position, glm::normalize(place.rotation * glm::vec3(aside.x, -aside.y, 1))};
}

Camera::~Camera() = default;

View Camera::GetView() const {
  View view{Object().WorldPlace(), fieldOfView, orthographicSize, lensShift};
  view.place.scale = glm::vec3(1);
  if (const Painter* painter = Painter::Instance()) { view.size = target ? target->Size() : painter->renderer.Size(); }
  return view;
}

float Camera::FogAt(float depth) const {
  if (fogEnd <= fogStart) return 0;
  return kThickestFog * std::clamp((depth - fogStart) / (fogEnd - fogStart), 0.f, 1.f);
}

void Camera::Serialize(Archive& ar) {
  ar("fieldOfView", fieldOfView);
  ar("orthographicSize", orthographicSize);
  ar("layer", layer);
  ar("fogStart", fogStart);
  ar("fogEnd", fogEnd);
  ar("haze", haze);
  ar("vignette", vignette);
}

}  // namespace morvane::engine
