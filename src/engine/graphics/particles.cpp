#include "engine/graphics/particles.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>

namespace morvane::engine {

static constexpr size_t kMost = 500;

void ParticleStyle::Serialize(Archive& ar) {
  ar.Main("sprite", sprite);
  ar("count", count);
  ar("perSecond", perSecond);
  ar("lifetime", lifetime);
  ar("speed", speed);
  ar("gravity", gravity);
  ar("particleSize", size);
  ar("radius", radius);
  ar("glows", glows);
}

float Particles::Chance() {
  static uint32_t seed = 1;  // shared, so that bursts that begin together differ
  seed = seed * 1664525 + 1013904223;
  return static_cast<float>(seed >> 8) / (1 << 24);
}

void Particles::Play() {
  isPlaying_ = style_.perSecond > 0;
  due_ = 0;
  Emit(style_.count);
}

void Particles::Emit(int count) {
  for (int i = 0; i < count && flying_.size() < kMost; ++i) {
    const float angle = Chance() * 6.2831853f;
    const glm::vec2 way(std::cos(angle), std::sin(angle));
    flying_.push_back({.place = way * style_.radius * Chance(),
                       .speed = way * style_.speed * (0.4f + 0.6f * Chance()),
                       .turn = Chance() * 360,
                       .turning = (Chance() - 0.5f) * 360,
                       .age = 0,
                       .lifetime = style_.lifetime * (0.6f + 0.4f * Chance()),
                       .size = style_.size * (0.6f + 0.4f * Chance())});
  }
}

void Particles::Step(float seconds) {
  for (Particle& p : flying_) {
    p.age += seconds;
    p.speed.y += style_.gravity * seconds;
    p.place += p.speed * seconds;
    p.turn += p.turning * seconds;
  }
  std::erase_if(flying_, [](const Particle& p) { return p.age >= p.lifetime; });
  if (!isPlaying_) return;
  due_ += style_.perSecond * seconds;
  const int whole = static_cast<int>(due_);
  due_ -= static_cast<float>(whole);
  Emit(whole);
}

void Particles::Draw(Painter& painter, const Affine& toPixels, const Look& look) const {
  if (!style_.sprite || flying_.empty()) return;
  const glm::vec2 size = painter.pictures.Get(*style_.sprite).size;
  const float scale = glm::length(toPixels.x);
  const auto raster = painter.pictures.Rasterise(*style_.sprite, Drawing::kAllPieces,
                                                 glm::vec2(scale * style_.size / size.y), Pictures::Sharpness::Steps);
  for (const Particle& p : flying_) {
    const float left = 1 - p.age / p.lifetime;  // it fades at its end
    const glm::vec4 color = look.tint * glm::vec4(1, 1, 1, std::min(1.f, left * 3));
    const Affine place = toPixels * Affine::Move(p.place) * Affine::Turn(p.turn) *
                         Affine::Scale(glm::vec2(p.size / size.y)) * Affine::Move(-size / 2.f);
    Corners corners = CornersOf(raster.area);
    for (glm::vec2& corner : corners) corner = place * corner;
    painter.list.Add(raster.patch, corners, style_.glows ? Adding(color) : Covering(color));
  }
}

}  // namespace morvane::engine
