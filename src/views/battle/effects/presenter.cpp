#include "views/battle/effects/presenter.h"

#include "foundation/base/log.h"
#include "rules/battle/effects/status_effect.h"
#include "ui/camera/simple_camera.h"
#include "views/battle/effects/floating_texts.h"
#include "views/battle/effects/projectiles.h"
#include "views/battle/fighters/bars.h"

namespace morvane::views {

static const Logger kLog("BattlePresenter");
using Model = BattleEntityViewConfigV2;
using TargetType = Model::TargetType;

void PresentNewEntity(BattleEntity& entity, EntityViewManager& views) {
  BattleEntityView& view = views.GetView(entity);
  if (entity.isInvulnerable || entity.isBoss) return;
  if (auto* bars = HealthBarManager::Instance()) bars->CreateHealthBar(view).InstantSetDelayedFill();
}

namespace {

// What both kinds of battles show alike.
struct Presenter {
  const BattleState& state;
  EntityViewManager& views;
  BattleFxManager& effects = *BattleFxManager::Instance();

  // Null when there is no such fighter.
  BattleEntityView* ViewOf(EntityId id) const {
    BattleEntity* entity = state.GetEntity(id);
    return entity ? &views.GetView(*entity) : nullptr;
  }
  static Model* ModelOf(const BattleEntityView* view) { return view ? view->Config() : nullptr; }
  SceneObject& World() const { return views.Object(); }

  void Turn(const LookAtMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    const float height = view->Object().place.position.y;
    view->LookAt(World().WorldPlace().ToOutside(glm::vec3(m.lookPos.x, height, m.lookPos.y)), m.instant);
  }

  static AttackType TypeOf(const CastAnimationMessage& m) {
    return m.castType == CastAnimationMessage::CastType::Special ? AttackType::Special : AttackType::Default;
  }
  void ShowCast(const CastAnimationMessage& m, const Model& model) const {
    const BattleFxConfig::Attack& fx = model.Fx().Of(TypeOf(m));
    effects.SpawnFx(fx.cast, World(), &model, nullptr);
    effects.SpawnFx(fx.castPoint, World(), &model, nullptr, OnScreen(m.castPoint));
  }

  // The rules count the seconds of the battle, which pass faster in double speed.
  float OnScreen(float seconds) const { return seconds / views.AnimationSpeed(); }

  static glm::vec3 MuzzleOf(const Model& model, AttackType type) {
    const TargetType from = type == AttackType::Special ? TargetType::SpecialSpawn : TargetType::AttackSpawn;
    return model.GetTarget(from).WorldPlace().position;
  }
  void Shoot(const ProjectileMessage& m) const {
    const Model* shooter = ModelOf(ViewOf(m.entityId));
    const Model* target = ModelOf(ViewOf(m.targetId));
    if (!shooter) return kLog.Warn("ProjectileMessage: Entity does not exist or is not loaded yet!");
    if (!target) return kLog.Warn("ProjectileMessage: Target does not exist or is not loaded yet!");
    const BattleFxConfig::Attack& fx = shooter->Fx().Of(m.attackType);
    ProjectileManager::Instance()->SpawnProjectile(fx.projectile, MuzzleOf(*shooter, m.attackType),
                                                   target->GetTarget(TargetType::Torso).WorldPlace().position,
                                                   OnScreen(m.timeToFly));
    effects.SpawnFx(fx.projectileHitFx, World(), shooter, target, OnScreen(m.timeToFly));
  }
};

struct BattlePresenter : Presenter {
  void operator()(const auto&) const {}  // all else is of no interest to the eye

  void operator()(const NewEntityMessage& m) const {
    if (BattleEntity* entity = state.GetEntity(m.entityId)) PresentNewEntity(*entity, views);
  }

  // ---- movements
  void operator()(const LookAtMessage& m) const { Turn(m); }
  void operator()(const MoveMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    view->MoveTo(m.position, m.moveTime, SplineEasing::SineOut);
    if (m.jumpHeight > 0) view->Jump(m.moveTime, m.jumpHeight);
  }
  void operator()(const SpecialEnterAnimationMessage& m) const {
    if (BattleEntityView* view = ViewOf(m.entityId)) view->SetSpecialDurationAnimation(m.animType);
  }
  void operator()(const AnimationStateMessage& m) const {
    if (BattleEntityView* view = ViewOf(m.entityId)) {
      view->PlayAnimationState(m.animationState, m.animationDuration, m.transitionDuration);
    }
  }
  void operator()(const ShowEntityTmMessage& m) const {
    if (Model* model = ModelOf(ViewOf(m.entityId))) model->ShowTm(m.tmId, m.show);
  }

  // ---- attacks
  void operator()(const CastAnimationMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    view->PlayCastAnimation(m.castPoint, m.backSwing, TypeOf(m) == AttackType::Special);
    const Model* model = view->Config();
    if (!model) return;
    ShowCast(m, *model);
    const BattleSoundConfig::Attack& sounds = model->Sounds().Of(TypeOf(m));
    sounds.cast.PlaySound(view->Audio());
    view->RunTimedFunction(m.castPoint, [view, &sounds] { sounds.castPoint.PlaySound(view->Audio()); });
  }
  void operator()(const ProjectileMessage& m) const { Shoot(m); }
  void operator()(const ProjectilePositionMessage& m) const {
    const Model* model = ModelOf(ViewOf(m.entityId));
    if (!model) return;
    ProjectileManager::Instance()->SpawnProjectile(model->Fx().Of(m.attackType).projectile,
                                                   MuzzleOf(*model, m.attackType),
                                                   {m.position.x, m.height, m.position.y}, OnScreen(m.timeToFly));
  }
  void operator()(const DamageMessage::Result& m) const {
    const DamageMessage& damage = m.damageMessage;
    BattleEntityView* target = ViewOf(damage.targetId);
    const Model* attacker = ModelOf(ViewOf(damage.entityId));
    if (attacker && target) ShowHit(damage, *attacker, *target);
    // No message tells that a shield was used up to its last point.
    if (target && m.actualShieldDamage > 0 && target->Entity().shield <= 0) target->PopShield();
    if (!ModelOf(target) || m.actualDamage <= 0) return;
    const double share = m.actualDamage / target->Entity().GetAttributeValue(HeroAttributeType::MaxHealth);
    const auto weight = static_cast<float>(std::min(1.0, share * 4));  // a quarter of his health is a heavy blow
    const BattleEntityView* from = views.TryGetView(damage.entityId);
    if (weight >= 1) Thud(0.01f);
    target->TakeHit(from ? from->Position() : target->Position(), weight);
    if (auto* texts = BattleUiTextFxManager::Instance()) {
      const double number = m.actualDamage + m.actualShieldDamage;
      texts->SpawnDamageFx(number, weight, damage.isCritical, target->TopPosition());
    }
    target->Config()->Sounds().hit.PlaySound(target->Audio());
  }
  void ShowHit(const DamageMessage& damage, const Model& attacker, BattleEntityView& target) const {
    const auto show = [&](FxRef fx) { effects.SpawnFx(fx, World(), &attacker, target.Config()); };
    const BattleSoundConfig& sounds = attacker.Sounds();
    if (!damage.customHitFxKey.empty()) {
      show(attacker.Fx().GetCustomFx(damage.customHitFxKey));
    } else {
      const BattleFxConfig::Attack& fx = attacker.Fx().Of(damage.attackType);
      if (damage.isMainTarget) show(fx.mainTargetFx);
      show(damage.isCritical ? fx.critHitFx : fx.hitFx);
      sounds.Of(damage.attackType).hit.PlaySound(target.Audio());
    }
    if (damage.isCritical) sounds.criticalHit.PlaySound(target.Audio());
  }
  void operator()(const DamageMessage::Dodge& m) const {
    const BattleEntityView* view = ViewOf(m.damageMessage.targetId);
    if (auto* texts = BattleUiTextFxManager::Instance(); texts && view) texts->SpawnDodgeFx(view->TopPosition());
  }
  void operator()(const DeathMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    view->PlayDeathAnimation([](BattleEntityView& dead) { dead.Object().SetActive(false); });
    if (const Model* model = view->Config()) {
      effects.SpawnFx(model->Fx().deathFx, World(), model, model);
      model->Sounds().dead.PlaySound(view->Audio());
    }
    if (view->Entity().isBoss) Thud(0.04f);
    if (auto* bars = HealthBarManager::Instance()) bars->Remove(*view);
  }
  static void Thud(float strength) {
    if (auto* camera = SimpleCamera::Instance()) camera->Thud(strength);
  }

  // ---- help
  void operator()(const HealMessage::Result& m) const {
    if (m.actualHealed <= 0) return;
    BattleEntityView* target = ViewOf(m.healMessage.targetId);
    if (!target) return;
    if (auto* texts = BattleUiTextFxManager::Instance()) texts->SpawnHealFx(m.actualHealed, target->TopPosition());
    const Model* healed = target->Config();
    const Model* healer = m.healMessage.lifesteal ? healed : ModelOf(ViewOf(m.healMessage.entityId));
    if (!healer) return;
    effects.SpawnFx(m.healMessage.lifesteal ? healer->Fx().lifestealHealFx : healer->Fx().healFx, World(), healer,
                    healed);
    if (!m.healMessage.lifesteal) healer->Sounds().heal.PlaySound(target->Audio());
  }
  void operator()(const ShieldMessage& m) const {
    const Model* caster = ModelOf(ViewOf(m.entityId));
    if (caster) ShowShield(m.targetId, caster->Fx().shieldFx);
  }
  void operator()(const AdShieldMessage& m) const { ShowShield(m.targetId, effects.AdShieldFx()); }
  void ShowShield(EntityId on, FxRef fx) const {
    if (BattleEntityView* view = ViewOf(on)) view->SpawnShield(fx);
  }
  void operator()(const ShieldPopMessage& m) const {
    if (BattleEntityView* view = ViewOf(m.entityId)) view->PopShield();
  }

  // ---- what the specials bring along
  void operator()(const CustomFxMessage& m) const {
    const Model* model = ModelOf(ViewOf(m.entityId));
    if (model) effects.SpawnFx(model->Fx().GetCustomFx(m.effectId), World(), model, ModelOf(ViewOf(m.targetId)));
  }
  void operator()(const CustomStatusFxMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    if (!m.show) return view->EndStatusFx(m.contextId);
    const Model* target = ModelOf(ViewOf(m.targetId));
    if (view->Config() && target) {
      view->SpawnStatusFx(m.contextId, view->Config()->Fx().GetCustomFx(m.effectId), *target);
    }
  }
  void operator()(const CustomSfxMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    const Model* model = ModelOf(view);
    if (!model) return;
    const BattleSoundConfig& sounds = model->Sounds();
    const bool isSpecial = m.type == CustomSfxMessage::Type::Special;
    const SoundEvent* sound = isSpecial ? &sounds.special.cast : sounds.GetCustomSound(m.customId);
    if (sound) sound->PlaySound(view->Audio());
  }
  void operator()(const ApplyStatusEffectMessage& m) const {
    if (Healthbar* bar = BarOf(m.targetId)) bar->AddStatusEffect(m.statusEffectId, m.statusEffect->icon);
  }
  void operator()(const StatusEffectRemovedMessage& m) const {
    if (Healthbar* bar = BarOf(m.entityId)) bar->RemoveStatusEffect(m.statusEffectId);
  }
  Healthbar* BarOf(EntityId id) const {
    const BattleEntityView* view = views.TryGetView(id);
    auto* bars = HealthBarManager::Instance();
    return bars && view && !view->Entity().isInvulnerable ? bars->Find(*view) : nullptr;
  }
};

struct IdlePresenter : Presenter {
  void operator()(const auto&) const {}
  void operator()(const NewEntityMessage& m) const {
    if (BattleEntity* entity = state.GetEntity(m.entityId)) PresentNewEntity(*entity, views);
  }
  void operator()(const LookAtMessage& m) const { Turn(m); }
  void operator()(const CastAnimationMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    view->PlayCastAnimation(m.castPoint, m.backSwing, TypeOf(m) == AttackType::Special);
    if (view->Config() && view->IsWithinMainCamera()) ShowCast(m, *view->Config());
  }
  void operator()(const ProjectileMessage& m) const { Shoot(m); }
  void operator()(const MoveMessage& m) const {
    if (BattleEntityView* view = ViewOf(m.entityId)) view->MoveTo(m.position, 0.1f, SplineEasing::SineOut);
  }
  void operator()(const DeathMessage& m) const {
    BattleEntityView* view = ViewOf(m.entityId);
    if (!view) return;
    view->PlayDeathAnimation([manager = &views](BattleEntityView& dead) { manager->RemoveView(dead.Entity().id); });
    if (auto* bars = HealthBarManager::Instance()) bars->Remove(*view);
  }
  void operator()(const DamageMessage& m) const {
    const BattleEntityView* caster = ViewOf(m.entityId);
    const BattleEntityView* target = ViewOf(m.targetId);
    if (!ModelOf(caster) || !ModelOf(target) || !caster->IsWithinMainCamera() || !target->IsWithinMainCamera()) return;
    const BattleFxConfig::Attack& fx = caster->Config()->Fx().Of(m.attackType);
    effects.SpawnFx(m.isCritical ? fx.critHitFx : fx.hitFx, World(), caster->Config(), target->Config());
  }
};

}  // namespace

void Present(const BattleMessage& message, const BattleState& state, EntityViewManager& views) {
  std::visit(BattlePresenter{{state, views}}, message);
}

void PresentIdle(const BattleMessage& message, const BattleState& state, EntityViewManager& views) {
  std::visit(IdlePresenter{{state, views}}, message);
}

}  // namespace morvane::views
