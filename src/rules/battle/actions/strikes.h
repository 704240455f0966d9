#pragma once
// Specials that strike in ways of their own: helpers that fight along, a flurry from enemy to enemy, a hawk.
#include "rules/battle/actions/attack_action.h"

namespace morvane::rules {

// Throws two helpers, one to each side of the caster. They fight for a while.
struct SpawnAction final : SpecialCast {
  enum class SpawnFormation : int32_t { Unknown, DualSpawnRightLeft };
  AssetRef<HeroConfig> spawnConfig;
  SpawnFormation spawnFormation = SpawnFormation::Unknown;
  float duration = 3;
  bool invulnerable = false;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& caster) const override;
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& caster, const Aim& aim) const override;
  void SpawnAt(BattleSimulation& battle, BattleEntity& caster, glm::vec2 place) const;
};
EnumNames NamesOf(SpawnAction::SpawnFormation);

// Appears beside one enemy after the other and strikes each once. Only the view moves.
struct FlurryAction final : SpecialAction {
  AssetRef<AttackAction> attackAction;
  int32_t targetCount = 3;
  float attackCycleDuration = 0.25f;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& hero) const override;
  float Reach() const override { return attackAction ? attackAction->range : 0; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  Process Strike(BattleSimulation& battle, BattleEntity& hero, EntityList targets) const;
};

// Sends the hawk that sits on the hero to an enemy. It comes back at once.
struct AmberAction final : SpecialCast {
  AssetRef<AttackAction> attackAction;

  bool CanAct(const BattleSimulation& battle, const BattleEntity& entity) const override;
  void Act(BattleSimulation& battle, BattleEntity& hero) const override;
  float Reach() const override { return attackAction ? attackAction->range : 0; }
  void FillPlaceholders(std::string& text, const AttributeManager& attributes) const override;
  void Serialize(Archive& ar) override;

 private:
  void OnCastPoint(BattleSimulation& battle, BattleEntity& hero, const Aim& aim) const override;
};

}  // namespace morvane::rules
