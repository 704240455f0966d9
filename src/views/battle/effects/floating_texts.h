#pragma once
// Numbers that rise from the fighters: damage, healing, a blow that missed.
#include <array>
#include <glm/vec2.hpp>

#include "foundation/base/one.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/object_pool.h"

namespace morvane::views {

class BattleUiTextFxInstance final : public Poolable {
 public:
  void SetText(const std::string& text, float size);
  float Width() const;  // in points
  float Lifetime() const { return timeToKill_; }
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { ReleaseAfter(timeToKill_); }
  Part<LocalizableText> text_;
  float timeToKill_ = 1;
};

class BattleUiTextFxManager final : public Component, public One<BattleUiTextFxManager> {
 public:
  // Heavy blows have large numbers: `weight` goes from 0 to 1.
  void SpawnDamageFx(double damage, float weight, bool isCritical, glm::vec3 at);
  void SpawnHealFx(double heal, glm::vec3 at);
  void SpawnDodgeFx(glm::vec3 at) { Spawn(dodgeFx_, at); }
  void Serialize(Archive& ar) override;

 private:
  using TextFx = TemplateRef<BattleUiTextFxInstance>;
  void Spawn(TextFx which, glm::vec3 at, const std::string& number = "", float size = 1);
  glm::vec2 FindRoom(glm::vec2 wanted, glm::vec2 size, float stageWidth) const;

  struct Taken {
    glm::vec2 at{0}, size{0};
    double until = 0;
  };
  std::array<Taken, 24> taken_;  // by the latest ones
  size_t nextTaken_ = 0;
  TextFx damageFx_, damageCriticalFx_, healFx_, dodgeFx_;
};

}  // namespace morvane::views
