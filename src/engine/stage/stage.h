#pragma once
// Draws the world as a camera sees it.
#include <vector>

#include "engine/stage/backdrop.h"
#include "engine/stage/scenery.h"

namespace morvane::engine {

class SceneObject;

class Stage {
 public:
  explicit Stage(Painter& painter) : painter_(painter) {}

  // Everything below `root`, into the painter's list.
  void Draw(const SceneObject& root, const Camera& camera, Backdrop* backdrop = nullptr);

 private:
  struct Found {
    const Scenery* scenery;
    Seen seen;
  };
  struct Above {  // what an object hands down
    Place place;
    Affine motion;
    Look look;
    std::span<const Motion::Limb> limbs;
  };
  void Gather(const SceneObject& object, const Above& above, const Sight& sight);
  void DrawPass(Pass pass, const Sight& sight);
  void DrawSky(const Sight& sight);
  void DrawEdges(const Sight& sight);

  Painter& painter_;
  std::vector<Found> found_;  // kept from frame to frame, for its room
  std::vector<int> order_;
};

}  // namespace morvane::engine
