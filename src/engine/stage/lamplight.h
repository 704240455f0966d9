#pragma once
// Soft light: the glow around a lamp, a crystal, a wisp, or a pool that lies on a floor.
#include "engine/stage/scenery.h"

namespace morvane::engine {

class Lamplight : public Scenery {
 public:
  float radius = 1;  // in units of the world
  float strength = 0.4f;
  bool flat = false;    // lies on the ground
  bool covers = false;  // instead of being added to what it falls on

  bool IsIn(Pass pass) const override { return pass == (flat ? Pass::Light : Pass::Standing); }
  void Draw(const Sight& sight, const Seen& seen, Pass pass) const override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::engine
