#pragma once
// What is seen and heard of a fighter's deeds. Many figures share one of each.
#include <string>
#include <string_view>
#include <vector>

#include "rules/battle/simulation/messages.h"
#include "ui/sound/sounds.h"

namespace morvane::views {

class BattleFxInstance;
class ProjectileInstance;

using FxRef = TemplateRef<BattleFxInstance>;

struct BattleFxConfig final : Asset {
  // Of normal attacks, or of the special ability. Each may be missing.
  struct Attack {
    TemplateRef<ProjectileInstance> projectile;
    FxRef projectileHitFx;  // when it lands
    FxRef cast;             // when the fighter begins
    FxRef castPoint;        // when he strikes
    FxRef hitFx;
    FxRef critHitFx;  // in its place
    FxRef mainTargetFx;
    void Serialize(Archive& ar);
  };
  struct CustomBattleFxEntry {
    std::string id;
    FxRef fx;
    void Serialize(Archive& ar);
  };

  Attack attack, special;
  FxRef healFx;
  FxRef deathFx;
  FxRef lifestealHealFx;
  FxRef shieldFx;
  std::vector<CustomBattleFxEntry> customBattleFxInstances;

  const Attack& Of(AttackType type) const { return type == AttackType::Special ? special : attack; }
  FxRef GetCustomFx(std::string_view id) const;  // none when there is no such
  void Serialize(Archive& ar) override;
};

struct BattleSoundConfig final : Asset {
  struct Attack {
    SoundEvent cast;       // when the fighter begins
    SoundEvent castPoint;  // when he strikes
    SoundEvent hit;
    void Serialize(Archive& ar);
  };
  struct CustomBattleSfxEntry {
    std::string id;
    SoundEvent sfx;
    void Serialize(Archive& ar);
  };

  Attack attack, special;
  SoundEvent dead;
  SoundEvent hit;  // he was hit himself
  SoundEvent criticalHit;
  SoundEvent heal;
  std::vector<CustomBattleSfxEntry> customBattleSfxInstances;

  const Attack& Of(AttackType type) const { return type == AttackType::Special ? special : attack; }
  const SoundEvent* GetCustomSound(std::string_view id) const;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::views
