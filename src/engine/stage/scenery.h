#pragma once
// What stands in the world and can be seen: pictures, floors, light. The stage finds it, sorts it and has it drawn.
#include <span>

#include "engine/geometry/affine.h"
#include "engine/geometry/motion.h"
#include "engine/graphics/painter.h"
#include "engine/scene/component.h"
#include "engine/stage/camera.h"
#include "foundation/base/color.h"

namespace morvane::engine {

// So many units of a picture make one unit of the world: a hero of 140 is a good two units tall.
inline constexpr float kPictureUnits = 60;

// What is drawn one after the other.
enum class Pass : uint8_t { Ground, Floor, Light, Shadow, Standing };

// What a camera makes of a piece of scenery in this frame.
struct Seen {
  Place place;    // in the world
  Affine motion;  // what animators do to it, on a plane that faces the camera: in units of the world, y down
  Look look;
  std::span<const Motion::Limb> limbs;
  float depth = 0;
};

// What all scenery of one picture shares.
struct Sight {
  Painter& painter;
  const Camera& camera;
  View view;
};

class Scenery : public Component {
 public:
  static constexpr bool kIsDrawn = true;

  int layer = 0;  // the cameras of this layer see it
  Color color;    // tints it

  virtual bool IsIn(Pass pass) const = 0;
  virtual void Draw(const Sight& sight, const Seen& seen, Pass pass) const = 0;

  void Serialize(Archive& ar) override;
};

// A patch that lies flat, seen aslant. `size` is its width and depth, `place` that of its middle.
void DrawFlat(const Sight& sight, const Patch& patch, const Place& place, glm::vec2 size, Ink ink);
// The same for a large round one: what is empty, or hidden below something else, takes no time.
void DrawRound(const Sight& sight, const Patch& patch, const Place& place, glm::vec2 size, Ink ink,
               const Hole& hidden = {});

}  // namespace morvane::engine
