#pragma once
// What a fighter can do. Actions are authored and shared by all fighters of a type: what one keeps in mind between its
// steps lives in the process that it begins.
#include <cstdint>
#include <string>

#include "foundation/text/text.h"
#include "rules/battle/simulation/targeting.h"

namespace morvane::rules {

struct AbstractAction : Asset {
  PictureRef icon;
  LocalizableTextProperty desc;

  // Whether the fighter can do it now. Asked at every step: draws nothing and changes nothing.
  virtual bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const = 0;
  // Keeps the fighter busy for a time, or it would do the same again at once.
  virtual void Act(BattleSimulation& battle, BattleEntity& entity) const = 0;
  // The action points that it needs as a special; 0 for what is none.
  virtual int32_t SpecialActionPointCost() const { return 0; }
  // How near an enemy must be for it. Most work from anywhere.
  virtual float Reach() const { return kMaxRange; }
  AttackType GetAttackType() const { return SpecialActionPointCost() > 0 ? AttackType::Special : AttackType::Default; }
  // The numbers in the description, as they are for this hero.
  virtual void FillPlaceholders(std::string&, const AttributeManager&) const {}

  void Serialize(Archive& ar) override;
};

// An action that is paid with action points.
struct SpecialAction : AbstractAction {
  int32_t actionPointCost = 0;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override {
    return entity.ActionPoints() >= actionPointCost;
  }
  int32_t SpecialActionPointCost() const override { return actionPointCost; }
  void Serialize(Archive& ar) override;
};

// Casts for a while, loses all points, has its effect, and recovers.
struct SpecialCast : SpecialAction {
  float castPoint = 0.25f;
  float castBackSwing = 0.25f;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 protected:
  // Chosen when the cast begins.
  struct Aim {
    EntityList targets;
    glm::vec2 place{0};
  };
  void BeginCast(BattleSimulation& battle, BattleEntity& caster, Aim aim) const;
  virtual void OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const = 0;

 private:
  Process Cast(BattleSimulation& battle, BattleEntity& caster, Aim aim) const;
};

}  // namespace morvane::rules
