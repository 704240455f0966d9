#include "engine/stage/sprite.h"

#include "engine/stage/in_sight.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

static constexpr float kGroundLine = 6;  // units above the lower edge of a picture
static constexpr glm::vec3 kShadowColor{0x0d / 255.f, 0x12 / 255.f, 0x28 / 255.f};
static constexpr float kLimbs = 40;    // so many units they may reach beyond their picture
static constexpr float kFlies = 0.3f;  // so high above the ground a shadow is weaker

EnumNames NamesOf(Sprite::Looks) {
  static constexpr const char* names[] = {"Nowhere", "Left", "Right"};
  return MakeNames(names);
}

bool Sprite::IsIn(Pass pass) const { return pass == Pass::Standing || (pass == Pass::Shadow && shadow); }

// How far animators moved it on the plane that faces the camera.
static glm::vec2 MovedBy(const Sight& sight, const Seen& seen) {
  const glm::vec3 rest = seen.place.position;
  const glm::vec2 flat(glm::dot(rest, sight.view.Right()), -glm::dot(rest, sight.view.Up()));
  return seen.motion * flat - flat;
}

void Sprite::Draw(const Sight& sight, const Seen& seen, Pass pass) const {
  if (!sprite) return;
  if (pass == Pass::Shadow) return DrawShadow(sight, seen);

  const glm::vec3 right = sight.view.Right();
  const glm::vec2 moved = MovedBy(sight, seen);
  const View::Point foot = sight.view.See(seen.place.position + right * moved.x - sight.view.Up() * moved.y);

  const float turned = glm::dot(seen.place.Forward(), right);  // above 0 it turns to the right of the screen
  const bool mirrored = looks == Looks::Left ? turned > 0.1f : looks == Looks::Right && turned < -0.1f;
  const glm::vec2 unit = glm::vec2(seen.place.scale) * (foot.scale / kPictureUnits);
  const glm::vec2 size = sight.painter.pictures.Get(*sprite).size;
  const Affine toPixels = Affine{seen.motion.x, seen.motion.y, foot.at} *
                          Affine::Scale({mirrored ? -unit.x : unit.x, unit.y}) *
                          Affine::Move({-size.x / 2, kGroundLine - size.y});
  const float stretch = std::max(glm::length(toPixels.x), glm::length(toPixels.y));
  if (!IsInSight(sight.view, toPixels * (size / 2.f), (glm::length(size) / 2 + kLimbs) * stretch)) return;
  sight.painter.DrawPicture(*sprite, toPixels, seen.look, seen.limbs);
}

// Soft, as wide as the figure, half as deep, a little to the right.
void Sprite::DrawShadow(const Sight& sight, const Seen& seen) const {
  const float width = sight.painter.pictures.Get(*sprite).size.x / kPictureUnits * seen.place.scale.x * 0.75f;
  const float strength = (seen.place.position.y > kFlies ? 0.47f : 0.78f) * seen.look.tint.a;
  glm::vec3 below = seen.place.position + sight.view.Right() * MovedBy(sight, seen).x;
  below = {below.x + width * 0.1f, 0, below.z - width * 0.03f};
  DrawFlat(sight, sight.painter.SoftShadow(), {below}, {width * 1.15f, width * 0.62f},
           Covering({kShadowColor, strength}));
}

void Sprite::Serialize(Archive& ar) {
  Scenery::Serialize(ar);
  ar.Main("sprite", sprite);
  ar("shadow", shadow);
  ar("looks", looks);
}

}  // namespace morvane::engine
