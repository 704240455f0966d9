#pragma once
// Everything that happens in a battle, in the order in which it happens. Whoever shows a battle needs nothing else:
//
//   for (const BattleMessage& message : report.messages) {
//     if (const auto* move = std::get_if<MoveMessage>(&message)) view(move->entityId).MoveTo(move->position);
//   }
//
// Messages are plain values that may be kept. Their texts belong to assets.
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <variant>

#include "gamestate/tables/hero_types.h"

namespace morvane::rules {

struct AbstractStatusEffectConfig;

// The number of a fighter. No two fighters ever have the same, even in different battles.
enum class EntityId : uint32_t { None };

enum class AttackType : int32_t { Default, Special };

struct BattleStartedMessage {};
struct BattleFinishedMessage {};

struct NewEntityMessage {
  EntityId entityId{};
};

struct LookAtMessage {
  EntityId entityId{};
  glm::vec2 lookPos{0};
  bool instant = false;
};

struct CastAnimationMessage {
  enum class CastType : int32_t { Attack, Special };
  EntityId entityId{};
  float castPoint = 0;
  float backSwing = 0;
  CastType castType = CastType::Attack;
};

struct AnimationStateMessage {
  EntityId entityId{};
  std::string_view animationState;
  float animationDuration = 0;
  float transitionDuration = 0;
};

struct SpecialEnterAnimationMessage {
  enum class AnimationType : int32_t { Enter0, Leave0 };
  EntityId entityId{};
  AnimationType animType = AnimationType::Enter0;
};

struct MoveMessage {
  EntityId entityId{};
  glm::vec2 position{0};
  float moveTime = 0;
  float jumpHeight = 0;
};

struct ProjectileMessage {
  EntityId entityId{};
  EntityId targetId{};
  float timeToFly = 0;
  AttackType attackType = AttackType::Default;
};

// Thrown to a place.
struct ProjectilePositionMessage {
  EntityId entityId{};
  glm::vec2 position{0};
  float height = 0;
  float timeToFly = 0;
  AttackType attackType = AttackType::Default;
};

struct DamageMessage {
  struct Dodge;
  struct Result;

  EntityId entityId{};  // the attacker
  EntityId targetId{};
  double baseDamage = 0;
  double damageMultiplier = 1;
  AttackType attackType = AttackType::Default;
  DamageType damageType = DamageType::Unknown;
  float defenseIgnore = 0;
  float lifesteal = 0;
  bool isCritical = false;
  bool ignoreDodge = false;
  bool isMainTarget = false;
  std::string_view customHitFxKey;
};
struct DamageMessage::Dodge {
  DamageMessage damageMessage;
};
struct DamageMessage::Result {
  DamageMessage damageMessage;
  double actualShieldDamage = 0;
  double actualDamage = 0;
};

// The fighter lives on if somebody sets `isBlocked`.
struct ShouldBlockFatalWoundMessage {
  EntityId entityId{};
  bool isBlocked = false;
};
struct DeathMessage {
  EntityId entityId{};
};

struct RegenerateActionPointsMessage {
  enum class RegenType : int32_t { Other, AttackingGain, DamageGain, LastHit };
  EntityId targetId{};
  int32_t points = 0;
  RegenType regenType = RegenType::Other;
};

struct HealMessage {
  struct Result;

  EntityId entityId{};
  EntityId targetId{};
  double heal = 0;
  bool lifesteal = false;
};
struct HealMessage::Result {
  HealMessage healMessage;
  double actualHealed = 0;
};

struct ShieldMessage {
  EntityId entityId{};
  EntityId targetId{};
  double shieldAmount = 0;
};
struct AdShieldMessage {
  EntityId targetId{};
};
struct ShieldPopMessage {
  EntityId entityId{};
};

struct StunMessage {
  EntityId entityId{};  // may be nobody
  EntityId targetId{};
  float stunTime = 0;
  bool isHidden = false;
};

// One application of a status effect, from its begin to its end.
enum class StatusEffectId : uint32_t { None };
struct ApplyStatusEffectMessage {
  EntityId entityId{};
  EntityId targetId{};
  StatusEffectId statusEffectId{};
  const AbstractStatusEffectConfig* statusEffect = nullptr;
};
struct StatusEffectRemovedMessage {
  EntityId entityId{};
  StatusEffectId statusEffectId{};
  const AbstractStatusEffectConfig* statusEffect = nullptr;
};

struct TauntMessage {
  EntityId tauntedBy{};
  EntityId targetId{};
};
struct TauntRemoveMessage {
  EntityId targetId{};
};

struct CustomFxMessage {
  EntityId entityId{};
  EntityId targetId{};
  std::string_view effectId;
};
struct CustomStatusFxMessage {
  bool show = false;
  EntityId entityId{};
  EntityId targetId{};
  std::string_view effectId;
  std::string_view contextId;
};
struct CustomSfxMessage {
  enum class Type : int32_t { Custom, Special };
  EntityId entityId{};
  Type type = Type::Custom;
  std::string_view customId;
};
struct ShowEntityTmMessage {
  EntityId entityId{};
  std::string_view tmId;
  bool show = false;
};

using BattleMessage =
    std::variant<BattleStartedMessage, BattleFinishedMessage, NewEntityMessage, LookAtMessage, CastAnimationMessage,
                 AnimationStateMessage, SpecialEnterAnimationMessage, MoveMessage, ProjectileMessage,
                 ProjectilePositionMessage, DamageMessage, DamageMessage::Dodge, DamageMessage::Result,
                 ShouldBlockFatalWoundMessage, DeathMessage, RegenerateActionPointsMessage, HealMessage,
                 HealMessage::Result, ShieldMessage, AdShieldMessage, ShieldPopMessage, StunMessage,
                 ApplyStatusEffectMessage, StatusEffectRemovedMessage, TauntMessage, TauntRemoveMessage,
                 CustomFxMessage, CustomStatusFxMessage, CustomSfxMessage, ShowEntityTmMessage>;

std::string ToString(const BattleMessage& message);  // for developers

}  // namespace morvane::rules
