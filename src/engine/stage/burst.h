#pragma once
// Particles in the interface and in the world. Both play when they are enabled, unless they wait to be called.
#include "engine/graphics/particles.h"
#include "engine/stage/scenery.h"
#include "engine/widgets/widget.h"

namespace morvane::engine {

class Burst final : public Widget {
 public:
  Color color;
  ParticleStyle style;
  Particles particles{style};
  bool playsAtOnce = false;

  void Serialize(Archive& ar) override;

 protected:
  void OnEnable() override;
  void OnDisable() override { particles.Clear(); }
  void Update() override;
  bool IsBlank() const override { return true; }
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) override;
};

class WorldBurst final : public Scenery {
 public:
  ParticleStyle style;
  Particles particles{style};
  bool playsAtOnce = true;

  bool IsIn(Pass pass) const override { return pass == Pass::Standing; }
  void Draw(const Sight& sight, const Seen& seen, Pass pass) const override;
  void Serialize(Archive& ar) override;

 protected:
  void OnEnable() override;
  void OnDisable() override { particles.Clear(); }
  void Update() override;
};

}  // namespace morvane::engine
