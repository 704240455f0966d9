#pragma once
// Effects of battles: sparks of a blow, a shield around a hero. They come from pools, stand where their template says,
// and go by themselves.
//
//   BattleFxManager::Instance()->SpawnFx(fx.hitFx, view.World(), attacker, target);
#include <vector>

#include "foundation/base/one.h"
#include "ui/effects/object_pool.h"
#include "views/battle/fighters/model.h"

namespace morvane::views {

class BattleFxInstance : public Poolable {
 public:
  enum class Target { Caster, Enemy, World };
  enum class TransformType {
    FollowRootApplyTransform,
    FollowSpawnApplyTransform,
    ApplyTransformOnce,
    ApplyPositionOnce
  };

  // Puts it in its place. Without the model that it belongs to, that is the middle of the world.
  void Initialize(SceneObject& world, const BattleEntityViewConfigV2* caster, const BattleEntityViewConfigV2* target);
  void LastUntilReleased() { ReleaseAfter(INFINITY); }
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { ReleaseAfter(battleFxCleanUpTime_); }
  float battleFxCleanUpTime_ = 1;
  Target target_ = Target::Caster;
  BattleEntityViewConfigV2::TargetType spawnPosition_ = BattleEntityViewConfigV2::TargetType::Root;
  TransformType transformType_ = TransformType::FollowRootApplyTransform;
};
EnumNames NamesOf(BattleFxInstance::Target);
EnumNames NamesOf(BattleFxInstance::TransformType);

// Leaves another effect behind when it breaks.
class BattleShieldFxInstance final : public BattleFxInstance {
 public:
  FxRef ShieldPopFx() const { return shieldPopFx_; }
  void Serialize(Archive& ar) override;

 private:
  FxRef shieldPopFx_;
};

class BattleFxManager final : public Component, public One<BattleFxManager> {
 public:
  // Models may be missing. So may the template: then nothing happens.
  BattleFxInstance* SpawnFx(FxRef which, SceneObject& world, const BattleEntityViewConfigV2* caster,
                            const BattleEntityViewConfigV2* target);
  void SpawnFx(FxRef which, SceneObject& world, const BattleEntityViewConfigV2* caster,
               const BattleEntityViewConfigV2* target, float delay);
  FxRef AdShieldFx() const { return adShieldFx_; }
  void Serialize(Archive& ar) override;

 private:
  struct Delayed {
    FxRef which;
    Ref<SceneObject> world;
    Ref<const BattleEntityViewConfigV2> caster, target;
    bool hasCaster, hasTarget;
    float left;
  };
  void Update() override;
  std::vector<Delayed> delayed_;
  FxRef adShieldFx_;  // the shield that a video gave
};

// Back to their pools, before what they hang on is destroyed.
void ClearFxBelow(const SceneObject& object);

}  // namespace morvane::views
