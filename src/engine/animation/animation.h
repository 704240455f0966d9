#pragma once
// How designers write movements: every state is a few tracks of values, spread evenly over its time or set by pairs.
//
//   class: Animator
//   states:
//     FightIdle: {seconds: 1.6, loop: true, scaleY: [1, 1.03, 1]}
//     walk:      {seconds: 0.5, loop: true, while: isWalking, y: [0, 0.15, 0], turn: [-4, 4, -4]}
//     attack0:   {seconds: 0.3, lasts: castPointTime, x: [0, -0.2, 0.5], arm.turn: [0, -40, 20], then: swingBack}
#include <glm/vec4.hpp>
#include <string>
#include <vector>

#include "foundation/flow/easing.h"
#include "foundation/storage/archive.h"

namespace morvane::engine {

struct Motion;

struct AnimationTrack {
  enum class Property : uint8_t { X, Y, Scale, ScaleX, ScaleY, Turn, Opacity, Tint };
  struct Key {
    float at;
    glm::vec4 value;  // numbers stand in the first part
  };

  Property property = Property::X;
  std::string part;  // "arm" of "arm.turn"; empty for the object itself
  std::vector<Key> keys;
};

struct AnimationState {
  struct Event {
    float at = 0;
    std::string name;
    void Serialize(Archive& ar);
  };

  std::string name;
  float seconds = 1;
  bool loop = false;
  std::string whileOn;                            // a switch: the state holds as long as it is on
  std::string lasts;                              // a number: how long the state takes when the code has set it
  std::string then;                               // what follows
  SplineEasing easing = SplineEasing::SineInOut;  // from each value to the next
  std::vector<Event> events;
  std::vector<AnimationTrack> tracks;

  // Whether it leaves everything as it found it.
  bool EndsAtRest() const;
  void Serialize(Archive& ar);

 private:
  void AddTrack(const ContentNode& field, Archive& ar);
};

struct Animation final : Asset {
  std::vector<AnimationState> states;  // the first one is the resting one

  const AnimationState* Find(std::string_view state) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::engine
