#pragma once
// Walking, and the specials that move: the charge, and the whirlwind that strikes all around.
#include "rules/battle/actions/attack_action.h"

namespace morvane::rules {

// Puts the fighter where it goes at once, a little away from others; the view takes the time to get there.
Process Move(BattleSimulation& battle, BattleEntity& entity, glm::vec2 destination, float seconds,
             float jumpHeight = 0);

// What fighters do when they cannot attack.
struct MoveAction final : AbstractAction {
  float movementSpeed = 1;  // the longest step; each takes a tenth of a second

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& entity) const override;
  void Serialize(Archive& ar) override;
};

// Leaps at an enemy, strikes it and knocks it back.
struct ChargeAction final : SpecialAction {
  AssetRef<AttackAction> attackAction;
  float range = 0;
  float moveDistance = 0;
  float moveTime = 0;
  float jumpHeight = 0;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& charger) const override;
  float Reach() const override { return range; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// Strikes everybody around with one attack after the other.
struct WhirlWindAction final : SpecialAction {
  std::vector<AssetRef<AttackAction>> attackActions;
  float range = 0;
  float whirlTime = 0;  // shared by the attacks
  float backSwing = 0;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& entity) const override;
  float Reach() const override { return range; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  Process Whirl(BattleSimulation& battle, BattleEntity& entity) const;
};

}  // namespace morvane::rules
