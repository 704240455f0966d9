#include "engine/stage/ground.h"

#include <algorithm>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/stage/in_sight.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

// The edge of a floor, from below: outline, shaded and lit cardboard. Together a fifth of a hero. The silhouettes are
// so close to each other that they look like one piece.
struct EdgeStep {
  float depth;
  glm::vec4 color;
  bool isTinted;
};
static constexpr EdgeStep kEdge[] = {
    {0.45f, {0x1b / 255.f, 0x20 / 255.f, 0x36 / 255.f, 1}, false},
    {0.35f, {0x8a / 255.f, 0x5a / 255.f, 0x52 / 255.f, 1}, true},
    {0.3f, {0xc0 / 255.f, 0x8a / 255.f, 0x66 / 255.f, 1}, true},
    {0.15f, {0xc0 / 255.f, 0x8a / 255.f, 0x66 / 255.f, 1}, true},
};
static constexpr float kHides = 0.46f;  // so far from its middle a floor hides what lies below, in shares of its size
static constexpr glm::vec4 kShadow{0x0d / 255.f, 0x12 / 255.f, 0x28 / 255.f, 0.8f};

// What the floor hides of something below it.
static Hole HiddenBy(const Place& floor, glm::vec2 size, const Place& below, glm::vec2 belowSize, const View& view) {
  const glm::vec3 sight = floor.position - view.place.position;
  const float height = floor.position.y - below.position.y;
  const glm::vec3 middle = floor.position + sight * (height / std::max(0.01f, -sight.y));  // seen on the lower plane
  const glm::vec3 way = below.ToInside(middle) * below.scale;
  return {{way.x / belowSize.x, -way.z / belowSize.y}, kHides * size.x / belowSize.x};
}

// Painted for a place that is seen aslant: there it is less deep than wide.
static Patch PaintedFor(const Sight& sight, const Picture& picture, const Place& place,
                        Pictures::Copy copy = Pictures::Copy::None) {
  const glm::vec2 middle = sight.view.See(place.position).at;
  const glm::vec2 scale(glm::distance(middle, sight.view.See(place.ToOutside(glm::vec3(1, 0, 0))).at),
                        glm::distance(middle, sight.view.See(place.ToOutside(glm::vec3(0, 0, 1))).at));
  return sight.painter.pictures
      .Rasterise(picture, Drawing::kAllPieces, scale / kPictureUnits, Pictures::Sharpness::Steps, copy)
      .patch;
}

void Ground::Draw(const Sight& sight, const Seen& seen, Pass) const {
  if (!sprite) return;
  const glm::vec2 size =
      sight.painter.pictures.Get(*sprite).size / kPictureUnits * glm::vec2(seen.place.scale.x, seen.place.scale.z);
  if (repeat != glm::ivec2(1)) return DrawField(sight, seen, size);
  if (!LiesInSight(sight.view, seen.place.position, size)) return;
  if (cardboard) DrawEdge(sight, seen, size);
  DrawPiece(sight, seen, size);
}

// All of the ground, painted for the middle of the screen. The camera's haze is fog enough here.
void Ground::DrawField(const Sight& sight, const Seen& seen, glm::vec2 size) const {
  Place middle = seen.place;
  const Ray ray = sight.view.RayThrough(sight.view.size / 2.f);
  if (const auto distance = HitGround(ray, seen.place.position.y)) middle.position = ray.At(*distance);
  Patch patch = PaintedFor(sight, *sprite, middle);
  if (patch) patch = patch.Part(glm::vec2(1.5f), patch.size - 1.5f);  // without its soft edge, or a seam would show
  for (int z = 0; z < repeat.y; ++z) {
    for (int x = 0; x < repeat.x; ++x) {
      Place place = seen.place;
      const glm::vec2 aside = (glm::vec2(x, z) - glm::vec2(repeat - 1) / 2.f) * size;
      place.position += place.rotation * glm::vec3(aside.x, 0, aside.y);
      DrawFlat(sight, patch, place, size, Covering(seen.look.tint));
    }
  }
}

// The shadow of a floor, and its cardboard.
void Ground::DrawEdge(const Sight& sight, const Seen& seen, glm::vec2 size) const {
  const glm::vec4 tint = seen.look.tint, fog = seen.look.mix;
  Place below = seen.place;
  below.position += glm::vec3(size.x * 0.05f, 0, size.y * -0.12f);
  const auto hidden = [&](glm::vec2 belowSize) {
    return tint.a < 1 ? Hole() : HiddenBy(seen.place, size, below, belowSize, sight.view);
  };
  DrawRound(sight, sight.painter.SoftShadow(), below, size * 1.25f, Covering(kShadow * glm::vec4(1, 1, 1, tint.a)),
            hidden(size * 1.25f));
  const Patch edge = PaintedFor(sight, *sprite, seen.place, Pictures::Copy::White);
  for (const EdgeStep& step : kEdge) {
    below.position = seen.place.position - glm::vec3(0, step.depth, 0);
    const glm::vec4 color = step.isTinted ? step.color * tint : step.color;
    DrawRound(sight, edge, below, size, Covering({glm::mix(glm::vec3(color), glm::vec3(fog), fog.a), color.a}),
              hidden(size));
  }
}

void Ground::DrawPiece(const Sight& sight, const Seen& seen, glm::vec2 size) const {
  const auto lay = [&](Pictures::Copy copy, Ink ink) {
    const Patch patch = PaintedFor(sight, *sprite, seen.place, copy);
    cardboard ? DrawRound(sight, patch, seen.place, size, ink) : DrawFlat(sight, patch, seen.place, size, ink);
  };
  const glm::vec4 tint = seen.look.tint, fog = seen.look.mix;
  lay(Pictures::Copy::None, Covering({glm::vec3(tint) * (1 - fog.a), tint.a}));
  if (fog.a > 0) lay(Pictures::Copy::White, Adding({glm::vec3(fog) * fog.a, tint.a}));
}

void Ground::Serialize(Archive& ar) {
  Scenery::Serialize(ar);
  ar.Main("sprite", sprite);
  ar("cardboard", cardboard);
  ar("onFloor", onFloor);
  ar("columns", repeat.x);
  ar("rows", repeat.y);
}

}  // namespace morvane::engine
