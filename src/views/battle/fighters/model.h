#pragma once
// The figure of a fighter, as its template puts it together: a picture that an animator moves, and the places where its
// effects begin. All are made to look to the right of the screen, or all of it to the left.
#include <string_view>

#include "engine/animation/animator.h"
#include "engine/scene/scene_object.h"
#include "foundation/content/part.h"
#include "views/battle/effects/fx_config.h"

namespace morvane::views {

class BattleEntityViewConfigV2 final : public Component {
 public:
  static constexpr float kOrdinaryHeight = 2.75f;  // of a hero
  enum class TargetType : int32_t { Root = 0, Torso = 1, AttackSpawn = 3, SpecialSpawn = 4 };

  SceneObject& GetTarget(TargetType type) const;
  void ShowTm(std::string_view id, bool shows);  // a part that comes and goes: an object, or a limb of the picture
  const BattleFxConfig& Fx() const;
  const BattleSoundConfig& Sounds() const;
  Animator* GetAnimator() const { return Object().Get<Animator>(); }
  bool LooksLeft() const { return looksLeft_; }
  float Height() const { return height_; }  // where its bar hangs
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnAnimationEvent(const std::string& id);

  AssetRef<BattleFxConfig> battleFxConfig_;
  AssetRef<BattleSoundConfig> battleSoundConfig_;
  Part<SceneObject> torsoTransform_, attackSpawnTransform_, specialSpawnTransform_;
  bool looksLeft_ = false;
  float height_ = kOrdinaryHeight;
};
EnumNames NamesOf(BattleEntityViewConfigV2::TargetType);

}  // namespace morvane::views
