#pragma once
// The endless fight of an area, as it is seen.
#include "engine/scene/component.h"
#include "foundation/content/part.h"
#include "rules/dungeon/economy/idle_battle.h"
#include "ui/effects/world_fx.h"
#include "views/battle/entity_view_manager.h"

namespace morvane::views {

class IdleBattleView final : public Component {
 public:
  void Show(const IdleBattle& battle) { battle_ = &battle; }
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  void OnDisable() override;
  void ShowNewcomers(const BattleState& state);

  Part<EntityViewManager> fighters_;
  TemplateRef<WorldFxInstance> crystalEmitter_;  // where somebody falls
  const IdleBattle* battle_ = nullptr;
  int round_ = -1;
};

}  // namespace morvane::views
