#include "rules/battle/simulation/messages.h"

#include "foundation/text/number_format.h"

namespace morvane::rules {

namespace {
template <class Id>
requires std::is_enum_v<Id> && std::is_unsigned_v<std::underlying_type_t<Id>> std::string Text(Id id) {
  return id == Id{} ? "nobody" : "#" + std::to_string(static_cast<uint32_t>(id));
}
std::string Text(double value) { return ToFormattedString(value, true, true); }
std::string Text(bool value) { return value ? "True" : "False"; }
std::string Text(glm::vec2 at) { return "(" + Text(at.x) + ", " + Text(at.y) + ")"; }

struct Describe {
  std::string operator()(const BattleStartedMessage&) const { return "Battle started"; }
  std::string operator()(const BattleFinishedMessage&) const { return "Battle finished"; }
  std::string operator()(const NewEntityMessage& m) const { return "New Entity spawned " + Text(m.entityId); }
  std::string operator()(const LookAtMessage& m) const {
    return Text(m.entityId) + " look " + Text(m.lookPos) + " instant " + Text(m.instant);
  }
  std::string operator()(const CastAnimationMessage& m) const { return Text(m.entityId) + " play Attack animation!"; }
  std::string operator()(const AnimationStateMessage& m) const {
    return Text(m.entityId) + " animates " + std::string(m.animationState);
  }
  std::string operator()(const SpecialEnterAnimationMessage& m) const {
    const bool enters = m.animType == SpecialEnterAnimationMessage::AnimationType::Enter0;
    return Text(m.entityId) + " play Special animation " + (enters ? "Enter0" : "Leave0") + "!";
  }
  std::string operator()(const MoveMessage& m) const { return Text(m.entityId) + " moved to " + Text(m.position); }
  std::string operator()(const ProjectileMessage& m) const {
    return "Projectile from " + Text(m.entityId) + " to " + Text(m.targetId);
  }
  std::string operator()(const ProjectilePositionMessage& m) const {
    return "Projectile from " + Text(m.entityId) + " to " + Text(m.position);
  }
  std::string operator()(const DamageMessage& m) const {
    return "Dealing damage: " + Text(m.baseDamage) + " x" + Text(m.damageMultiplier) +
           std::string(NameOf(m.damageType)) + " to " + Text(m.targetId);
  }
  std::string operator()(const DamageMessage::Dodge& m) const { return Text(m.damageMessage.targetId) + " Dodged"; }
  std::string operator()(const DamageMessage::Result& m) const {
    return "Actual damage dealt: " + Text(m.actualDamage) + "(" + Text(m.actualShieldDamage) + ") to " +
           Text(m.damageMessage.targetId);
  }
  std::string operator()(const ShouldBlockFatalWoundMessage& m) const { return Text(m.entityId) + " fatal wound!"; }
  std::string operator()(const DeathMessage& m) const { return Text(m.entityId) + " died!"; }
  std::string operator()(const RegenerateActionPointsMessage& m) const {
    return "Regen points " + std::to_string(m.points) + " to " + Text(m.targetId);
  }
  std::string operator()(const HealMessage& m) const { return "Healing: " + Text(m.heal) + " to " + Text(m.targetId); }
  std::string operator()(const HealMessage::Result& m) const {
    return "Actual heal dealt: " + Text(m.actualHealed) + " to " + Text(m.healMessage.targetId);
  }
  std::string operator()(const ShieldMessage& m) const {
    return "Shield given " + Text(m.shieldAmount) + " to " + Text(m.targetId);
  }
  std::string operator()(const AdShieldMessage& m) const { return "AdShield given to " + Text(m.targetId); }
  std::string operator()(const ShieldPopMessage& m) const { return "Shield popped " + Text(m.entityId); }
  std::string operator()(const StunMessage& m) const {
    return "Dealing stun: " + Text(m.stunTime) + " to " + Text(m.targetId) + " (hidden:" + Text(m.isHidden) + ")";
  }
  std::string operator()(const ApplyStatusEffectMessage& m) const { return "Status effect on " + Text(m.targetId); }
  std::string operator()(const StatusEffectRemovedMessage& m) const {
    return "Status effect gone from " + Text(m.entityId);
  }
  std::string operator()(const TauntMessage& m) const {
    return "Taunting " + Text(m.targetId) + " by " + Text(m.tauntedBy);
  }
  std::string operator()(const TauntRemoveMessage& m) const { return "Taunting removed " + Text(m.targetId); }
  std::string operator()(const CustomFxMessage& m) const {
    return "CustomFx from " + Text(m.entityId) + " to " + Text(m.targetId) + " id " + std::string(m.effectId);
  }
  std::string operator()(const CustomStatusFxMessage& m) const {
    return "CustomFx from " + Text(m.entityId) + " to " + Text(m.targetId) + " id " + std::string(m.effectId) +
           " context " + std::string(m.contextId) + " show " + Text(m.show);
  }
  std::string operator()(const CustomSfxMessage& m) const { return "CustomSfxMessage from " + Text(m.entityId); }
  std::string operator()(const ShowEntityTmMessage& m) const {
    return "Entity " + Text(m.entityId) + " Tm " + std::string(m.tmId) + " Show " + Text(m.show);
  }
};
}  // namespace

std::string ToString(const BattleMessage& message) { return std::visit(Describe(), message); }

}  // namespace morvane::rules
