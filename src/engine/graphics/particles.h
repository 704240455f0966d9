#pragma once
// Small pictures that fly apart: sparks of a blow, coins of a purchase, bubbles that never end. They are only numbers,
// stepped and drawn in one go.
#include <glm/vec2.hpp>
#include <vector>

#include "engine/graphics/painter.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

// Lengths are points in the interface and units of a picture in the world, to the right and down.
struct ParticleStyle {
  PictureRef sprite;
  int count = 12;         // in a burst
  float perSecond = 0;    // above 0 it goes on and on
  float lifetime = 0.7f;  // seconds
  float speed = 160;      // a second, in any direction
  float gravity = 240;
  float size = 16;
  float radius = 0;    // how far from the middle they begin
  bool glows = false;  // added to what lies below
  void Serialize(Archive& ar);
};

class Particles {
 public:
  explicit Particles(const ParticleStyle& style) : style_(style) {}

  void Play();                         // a burst, and whatever goes on after it
  void Stop() { isPlaying_ = false; }  // those that fly live on
  void Emit(int count);
  void Clear() { flying_.clear(); }
  int Count() const { return static_cast<int>(flying_.size()); }
  bool IsPlaying() const { return isPlaying_ || !flying_.empty(); }

  void Step(float seconds);
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) const;

 private:
  struct Particle {
    glm::vec2 place, speed;
    float turn, turning;  // degrees
    float age, lifetime;
    float size;
  };
  static float Chance();  // 0 to 1

  const ParticleStyle& style_;
  std::vector<Particle> flying_;
  float due_ = 0;  // parts of a particle that wait to be whole
  bool isPlaying_ = false;
};

}  // namespace morvane::engine
