#include "views/battle/effects/fx_config.h"

#include <algorithm>

namespace morvane::views {

// ---- effects

FxRef BattleFxConfig::GetCustomFx(std::string_view id) const {
  const auto entry = std::ranges::find(customBattleFxInstances, id, &CustomBattleFxEntry::id);
  return entry == customBattleFxInstances.end() ? FxRef() : entry->fx;
}

void BattleFxConfig::Attack::Serialize(Archive& ar) {
  ar.Optional("projectile", projectile);
  ar.Optional("projectileHitFx", projectileHitFx);
  ar.Optional("cast", cast);
  ar.Optional("castPoint", castPoint);
  ar.Optional("hitFx", hitFx);
  ar.Optional("critHitFx", critHitFx);
  ar.Optional("mainTargetFx", mainTargetFx);
}

void BattleFxConfig::CustomBattleFxEntry::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar.Main("fx", fx);
}

void BattleFxConfig::Serialize(Archive& ar) {
  ar("attack", attack);
  ar("special", special);
  ar.Optional("healFx", healFx);
  ar.Optional("deathFx", deathFx);
  ar.Optional("lifestealHealFx", lifestealHealFx);
  ar.Optional("shieldFx", shieldFx);
  ar("customBattleFxInstances", customBattleFxInstances);
}

// ---- sounds

const SoundEvent* BattleSoundConfig::GetCustomSound(std::string_view id) const {
  const auto entry = std::ranges::find(customBattleSfxInstances, id, &CustomBattleSfxEntry::id);
  return entry == customBattleSfxInstances.end() ? nullptr : &entry->sfx;
}

void BattleSoundConfig::Attack::Serialize(Archive& ar) {
  ar("cast", cast);
  ar("castPoint", castPoint);
  ar("hit", hit);
}

void BattleSoundConfig::CustomBattleSfxEntry::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar.Main("sfx", sfx);
}

void BattleSoundConfig::Serialize(Archive& ar) {
  ar("attack", attack);
  ar("special", special);
  ar("dead", dead);
  ar("hit", hit);
  ar("criticalHit", criticalHit);
  ar("heal", heal);
  ar("customBattleSfxInstances", customBattleSfxInstances);
}

}  // namespace morvane::views
