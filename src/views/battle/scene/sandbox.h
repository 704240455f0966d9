#pragma once
// For whoever balances fights or draws fighters: a battle without a choice of heroes and without an end, in which a tap
// on the ground brings in one more. It is asked for by `sandboxModeEnabled` in the record of the battle; the two
// records below go through the `ContextConfigStore` too.
#include "engine/geometry/ray.h"
#include "engine/scene/component.h"
#include "rules/battle/config/encounter.h"
#include "ui/camera/touch_camera_input.h"

namespace morvane::views {

// Who is there from the start. Without it the enemies are those of the record.
struct CustomBattleConfig {
  EncounterFormation team0;  // the heroes
  Waves team1;
};

// Whom a tap brings in.
struct BattleSandboxSpawnConfig {
  bool enabled = false;
  HeroConfigAndDb selectedSandboxHeroConfigAndDb;  // without a kind it is the dummy
  int32_t teamId = 0;
};

class BattleSandbox final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("dummy", dummy_); }

 private:
  void LateUpdate() override;
  void Spawn(const Ray& ray) const;  // where it meets the ground

  AssetRef<HeroConfig> dummy_;
  TouchCameraInputHelper input_;
};

}  // namespace morvane::views
