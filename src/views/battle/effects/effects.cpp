#include "views/battle/effects/effects.h"

#include "engine/scene/world.h"

namespace morvane::views {

// ---- one effect

EnumNames NamesOf(BattleFxInstance::Target) {
  static constexpr const char* names[] = {"Caster", "Enemy", "World"};
  return MakeNames(names);
}
EnumNames NamesOf(BattleFxInstance::TransformType) {
  static constexpr const char* names[] = {"FollowRootApplyTransform", "FollowSpawnApplyTransform", "ApplyTransformOnce",
                                          "ApplyPositionOnce"};
  return MakeNames(names);
}

void BattleFxInstance::Initialize(SceneObject& world, const BattleEntityViewConfigV2* caster,
                                  const BattleEntityViewConfigV2* target) {
  const BattleEntityViewConfigV2* model = nullptr;
  if (target_ == Target::Caster) model = caster;
  if (target_ == Target::Enemy) model = target;
  SceneObject& spawn = model ? model->GetTarget(spawnPosition_) : world;
  const Place place = spawn.WorldPlace();
  switch (transformType_) {
    case TransformType::FollowRootApplyTransform:
    case TransformType::FollowSpawnApplyTransform: {
      const bool followsRoot = transformType_ == TransformType::FollowRootApplyTransform;
      Object().SetParent(followsRoot && model ? model->Object() : spawn);
      Object().SetWorldPlace({place.position});
      Object().place.rotation = Turned(0, 90);
      break;
    }
    case TransformType::ApplyTransformOnce:
      Object().SetParent(world);
      Object().SetWorldPlace({place.position, place.rotation});
      break;
    case TransformType::ApplyPositionOnce:
      Object().SetParent(world);
      Object().SetWorldPlace({place.position});
      break;
  }
}

void BattleFxInstance::Serialize(Archive& ar) {
  ar("battleFxCleanUpTime", battleFxCleanUpTime_);
  ar("target", target_);
  ar("spawnPosition", spawnPosition_);
  ar("transformType", transformType_);
}

void BattleShieldFxInstance::Serialize(Archive& ar) {
  BattleFxInstance::Serialize(ar);
  ar.Optional("shieldPopFx", shieldPopFx_);
}

// ---- all of them

BattleFxInstance* BattleFxManager::SpawnFx(FxRef which, SceneObject& world, const BattleEntityViewConfigV2* caster,
                                           const BattleEntityViewConfigV2* target) {
  if (!which) return nullptr;
  BattleFxInstance& fx = PooledObjectManager::Instance()->GetTypedObject(which, world);
  fx.Initialize(world, caster, target);
  return &fx;
}

void BattleFxManager::SpawnFx(FxRef which, SceneObject& world, const BattleEntityViewConfigV2* caster,
                              const BattleEntityViewConfigV2* target, float delay) {
  if (which) delayed_.push_back({which, &world, caster, target, caster != nullptr, target != nullptr, delay});
}

void BattleFxManager::Update() {
  std::vector<Delayed> due;
  std::erase_if(delayed_, [&](Delayed& each) {
    each.left -= FrameTime();
    if (each.left >= 0) return false;
    due.push_back(each);
    return true;
  });
  for (const Delayed& each : due) {
    const bool isSomebodyGone = (each.hasCaster && !each.caster) || (each.hasTarget && !each.target);
    if (each.world && !isSomebodyGone) SpawnFx(each.which, *each.world, each.caster.Get(), each.target.Get());
  }
}

void BattleFxManager::Serialize(Archive& ar) { ar.Optional("adShieldFx", adShieldFx_); }

void ClearFxBelow(const SceneObject& object) {
  for (BattleFxInstance* fx : object.AllBelow<BattleFxInstance>()) fx->Release();
}

}  // namespace morvane::views
