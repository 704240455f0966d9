#pragma once
// One fighter: a hero, an enemy, or what they call to their help.
#include <glm/vec2.hpp>
#include <memory>
#include <vector>

#include "gamestate/records/hero_data.h"
#include "rules/battle/simulation/attributes.h"
#include "rules/battle/simulation/messages.h"
#include "rules/battle/simulation/process.h"

namespace morvane::views {
class BattleEntityViewConfigV2;
}

namespace morvane::rules {

class BattleModifier;
class BattleSimulation;
struct AbstractAction;
struct HeroConfig;

enum class BattleEntityFormationType : int32_t { Unknown, FrontLine, BackLine };
EnumNames NamesOf(BattleEntityFormationType);

inline constexpr int32_t kPlayerTeam = 0;
inline constexpr int32_t kEnemyTeam = 1;
inline constexpr int32_t kNeutralTeam = -1;  // helpers of nobody, and the dead of earlier waves

class BattleEntity : public std::enable_shared_from_this<BattleEntity> {
 public:
  BattleEntity(const HeroConfig& type, const HeroData& hero, const BattleTables& tables);
  BattleEntity(const HeroConfig& type, double maxHealth, double defensePhysical, double defenseMagical, double strength,
               const BattleTables& tables);
  ~BattleEntity();

  const EntityId id;
  const HeroConfig& config;
  const HeroData db;                                            // what it was made from
  TemplateRef<views::BattleEntityViewConfigV2> modelReference;  // its type's, unless the owner of the battle says else

  int32_t teamId = kPlayerTeam;
  int32_t formationIdx = 0;
  BattleEntityFormationType formationType = BattleEntityFormationType::Unknown;
  glm::vec2 position{0};
  bool isBoss = false;
  bool isInvulnerable = false;  // no target, not counted among those who still stand
  bool isHelper = false;        // no hero, such as a totem: its fall does not count, and nothing saves it
  bool allowSpecial = false;    // the player asks for the special ability

  double health = 0;
  double shield = 0;
  EntityId tauntedBy{};

  bool IsAlive() const { return health > 0; }
  bool CanBeTargeted() const { return health > 0 && !isInvulnerable; }
  double HealthFraction() const;  // 0 to 1
  double GetAttributeValue(HeroAttributeType type) const { return attributes_.GetAttribute(type); }
  const AttributeManager& Attributes() const { return attributes_; }
  int32_t ActionPoints() const { return actionPoints_; }
  int32_t RequiredActionPoints() const;
  bool IsStunned() const { return process_ && stun_ == Stun::Visible; }
  double NextStep(double now) const { return process_.Due(now); }  // of what it is busy with; `kNever` when it is idle

  void AddPercentageBonus(HeroAttributeType type, float factor);
  void RemovePercentageBonus(HeroAttributeType type, float factor);
  void SetActionPoints(int32_t points);  // at most what the special costs; spending them takes the player's wish back
  void SetShield(double fraction);
  void StartFrom(const std::vector<HeroStateData>& states);  // the health and points of its last battle

  // ---- for the rules of the battle
  // Ends what it was doing.
  void Begin(const BattleSimulation& battle, Process next);
  void Die(BattleSimulation& battle, EntityId killer = {});
  StatusEffectId Apply(BattleSimulation& battle, const AbstractStatusEffectConfig& effect, BattleEntity& caster);
  void CancelStatusEffect(BattleSimulation& battle, StatusEffectId id);
  void SetTaunt(BattleSimulation& battle, EntityId by);
  void RemoveTaunt(BattleSimulation& battle);

 private:
  friend class BattleSimulation;
  enum class Stun : uint8_t { None, Hidden, Visible };
  struct StatusEffect {
    StatusEffectId id;
    const AbstractStatusEffectConfig* config;
    std::vector<BattleModifier*> modifiers;
    Process process;
  };

  BattleEntity(const HeroConfig& type, HeroData hero, AttributeManager attributes);

  // What `BattleSimulation::Send` brings.
  void Take(BattleSimulation& battle, const DamageMessage& message);
  void Take(BattleSimulation& battle, const HealMessage& message);
  void Take(BattleSimulation& battle, const ShieldMessage& message);
  void Take(BattleSimulation& battle, const StunMessage& message);
  void Take(BattleSimulation& battle, const RegenerateActionPointsMessage& message);

  const AbstractAction* ChooseAction(const BattleSimulation& battle) const;
  void FinishStatusEffect(BattleSimulation& battle, const Process& process);
  void Leave();
  void KeepHealthFraction(double oldMaximum);

  AttributeManager attributes_;
  int32_t actionPoints_ = 0;
  bool takesMessages_ = false;
  Stun stun_ = Stun::None;
  Process process_;  // what it is busy with
  std::vector<StatusEffect> statusEffects_;
};

using EntityRef = std::shared_ptr<BattleEntity>;

}  // namespace morvane::rules
