#include "views/battle/fighters/model.h"

#include <algorithm>
#include <stdexcept>

#include "views/battle/effects/effects.h"
#include "views/battle/fighters/entity_view.h"

namespace morvane::views {

EnumNames NamesOf(BattleEntityViewConfigV2::TargetType) {
  static constexpr const char* names[] = {"Root", "Torso", "AttackSpawn", "SpecialSpawn"};
  static constexpr int32_t values[] = {0, 1, 3, 4};
  return MakeNames(names, values);
}

SceneObject& BattleEntityViewConfigV2::GetTarget(TargetType type) const {
  const auto orRoot = [this](const Part<SceneObject>& part) -> SceneObject& { return part ? *part : Object(); };
  switch (type) {
    case TargetType::Root: return Object();
    case TargetType::Torso: return orRoot(torsoTransform_);
    case TargetType::AttackSpawn: return orRoot(attackSpawnTransform_);
    case TargetType::SpecialSpawn: return orRoot(specialSpawnTransform_);
  }
  throw std::out_of_range("_type");
}

template <class T>
static const T& OrNothing(const AssetRef<T>& config) {
  static const T nothing;
  return config ? *config : nothing;
}
const BattleFxConfig& BattleEntityViewConfigV2::Fx() const { return OrNothing(battleFxConfig_); }
const BattleSoundConfig& BattleEntityViewConfigV2::Sounds() const { return OrNothing(battleSoundConfig_); }

void BattleEntityViewConfigV2::ShowTm(std::string_view id, bool shows) {
  if (SceneObject* part = Object().FindBelow(id)) return part->SetActive(shows);
  std::vector<Motion::Limb>& limbs = Object().motion.limbs;
  auto limb = std::ranges::find(limbs, id, &Motion::Limb::joint);
  if (limb == limbs.end()) limb = limbs.insert(limb, {std::string(id)});
  limb->isHidden = !shows;
}

void BattleEntityViewConfigV2::Awake() {
  if (Animator* animator = GetAnimator())
    Listen(animator->Event, [this](const std::string& id) { OnAnimationEvent(id); });
}

// Its movements name what is seen and heard at a moment: "events: {0.3: thud}".
void BattleEntityViewConfigV2::OnAnimationEvent(const std::string& id) {
  const auto* view = Object().GetAbove<BattleEntityView>();
  if (!view) return;  // it is shown on a screen
  if (auto* effects = BattleFxManager::Instance()) effects->SpawnFx(Fx().GetCustomFx(id), view->World(), this, nullptr);
  if (const SoundEvent* sound = Sounds().GetCustomSound(id)) sound->PlaySound(view->Audio());
}

void BattleEntityViewConfigV2::Serialize(Archive& ar) {
  ar.Optional("battleFxConfig", battleFxConfig_);
  ar.Optional("battleSoundConfig", battleSoundConfig_);
  ar.Optional("torsoTransform", torsoTransform_);
  ar.Optional("attackSpawnTransform", attackSpawnTransform_);
  ar.Optional("specialSpawnTransform", specialSpawnTransform_);
  ar("looksLeft", looksLeft_);
  ar("height", height_);
}

}  // namespace morvane::views
