#include "engine/stage/lamplight.h"

#include "foundation/storage/archive.h"

namespace morvane::engine {

void Lamplight::Draw(const Sight& sight, const Seen& seen, Pass) const {
  const glm::vec4 light = seen.look.tint * glm::vec4(1, 1, 1, strength);
  const Ink ink = covers ? Covering(light) : Adding(light);
  const Patch& spot = sight.painter.SoftLight();
  const float size = radius * seen.place.scale.x;
  if (flat) return DrawRound(sight, spot, {seen.place.position}, glm::vec2(2 * size), ink);

  const View::Point middle = sight.view.See(seen.place.position);
  const float pixels = size * middle.scale;
  sight.painter.list.AddDisc(spot, {}, ink, [&](glm::vec2 part) { return middle.at + (part - 0.5f) * (2 * pixels); });
}

void Lamplight::Serialize(Archive& ar) {
  Scenery::Serialize(ar);
  ar("radius", radius);
  ar("strength", strength);
  ar("flat", flat);
  ar("covers", covers);
}

}  // namespace morvane::engine
