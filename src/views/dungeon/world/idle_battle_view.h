#pragma once
// The endless fight of an area, as it is seen. The rules let the fighters wander; here they keep to marks on the floor,
// as actors do, so that nobody covers a face or leaves the stage.
#include <vector>

#include "engine/scene/component.h"
#include "foundation/content/part.h"
#include "rules/dungeon/economy/idle_battle.h"
#include "ui/effects/world_fx.h"
#include "views/battle/fighters/entity_view_manager.h"

namespace morvane::views {

class IdleBattleView final : public Component {
 public:
  void Show(const IdleBattle& battle) { battle_ = &battle; }
  void Serialize(Archive& ar) override;

 private:
  struct Actor {
    Ref<BattleEntityView> view;
    glm::vec2 place;
  };

  void Update() override;
  void Animate() override;
  void OnDisable() override;
  void ShowNewcomers(const BattleState& state);
  const BattleEntityView* FindOpponent() const;
  const SceneObject& MarkOf(const BattleEntityView& view, const BattleEntityView* opponent) const;

  Part<EntityViewManager> fighters_;
  Part<SceneObject> heroMark_, opponentMark_, waitingMark_, fallenMark_;
  TemplateRef<WorldFxInstance> crystalEmitter_;  // where somebody falls
  const IdleBattle* battle_ = nullptr;
  int round_ = -1;
  std::vector<Actor> actors_;
};

}  // namespace morvane::views
