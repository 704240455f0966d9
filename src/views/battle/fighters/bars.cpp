#include "views/battle/fighters/bars.h"

#include <cmath>

#include "rules/battle/config/hero_config.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

// ---- two fills

float DynamicBar::Fill() const {
  const double fill = current_ / max_;
  return std::isnan(fill) ? 0 : static_cast<float>(std::clamp(fill, 0.0, 1.0));
}

void DynamicBar::Set(double current, double max) {
  if (current == current_) return;
  isFilling_ = current_ < current;
  current_ = current;
  max_ = max;
}

void DynamicBar::SetInstant(double current, double max) {
  Set(current, max);
  FillInstant();
}

void DynamicBar::FillInstant() { fill_->filled = delayedFill_->filled = Fill(); }

void DynamicBar::Update() {
  Widget& leading = isFilling_ ? *delayedFill_ : *fill_;
  Widget& trailing = isFilling_ ? *fill_ : *delayedFill_;
  leading.filled = Fill();
  trailing.filled += (leading.filled - trailing.filled) * std::min(1.f, FrameTime() * 3);
}

void DynamicBar::Serialize(Archive& ar) {
  ar("fill", fill_);
  ar("delayedFill", delayedFill_);
}

// ---- the bar of a fighter

void Healthbar::ShowState(const BattleEntity& entity) {
  const double maxHealth = entity.GetAttributeValue(HeroAttributeType::MaxHealth);
  SetHp(entity.health, maxHealth, false);
  SetShield(entity.shield, maxHealth);
  if (actionPointBar_) {
    const int32_t required = entity.RequiredActionPoints();
    actionPointBar_->Object().SetActive(required > 0);
    actionPointBar_->Set(entity.ActionPoints(), required);
  }
  if (tauntedImage_) tauntedImage_->SetActive(entity.tauntedBy != EntityId::None);
  if (stunnedImage_) stunnedImage_->SetActive(entity.IsStunned());
}

void Healthbar::SetHp(double health, double maxHealth, bool instant) {
  instant ? healthBar_->SetInstant(health, maxHealth) : healthBar_->Set(health, maxHealth);
}

void Healthbar::SetShield(double shield, double maxHealth) {
  if (!shieldPointFill_) return;
  shieldPointFill_->Object().SetActive(shield > 0);
  shieldPointFill_->filled = maxHealth == 0 ? 1 : static_cast<float>(std::clamp(shield / maxHealth, 0.0, 1.0));
}

void Healthbar::SetEnemyTeam() { healthFill_->color = enemyColor_; }

void Healthbar::AddStatusEffect(StatusEffectId id, PictureRef picture) {
  if (!statusEffectContainer_ || !picture) return;
  Image& icon = Templates::Instance()->Copy(statusEffectBaseTemplate_, *statusEffectContainer_);
  icon.sprite = picture;
  statusEffects_.push_back({id, &icon.Object()});
}

void Healthbar::RemoveStatusEffect(StatusEffectId id) {
  const auto found = std::ranges::find(statusEffects_, id, &StatusEffect::id);
  if (found == statusEffects_.end()) return;
  if (found->icon) found->icon->Destroy();
  statusEffects_.erase(found);
}

void Healthbar::InstantSetDelayedFill() {
  healthBar_->FillInstant();
  if (actionPointBar_) actionPointBar_->FillInstant();
}

void Healthbar::Serialize(Archive& ar) {
  ar("healthFill", healthFill_);
  ar("healthBar", healthBar_);
  ar.Optional("shieldPointFill", shieldPointFill_);
  ar.Optional("actionPointBar", actionPointBar_);
  ar.Optional("tauntedImage", tauntedImage_);
  ar.Optional("stunnedImage", stunnedImage_);
  ar.Optional("statusEffectContainer", statusEffectContainer_);
  ar.Optional("statusEffectBaseTemplate", statusEffectBaseTemplate_);
  ar("enemyColor", enemyColor_);
}

// ---- all of them

void HangOver(const BattleEntityView& view, Widget& bar, float height) {
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  // Figures face the camera, so they look as tall from any angle. Heights are measured for the angle of battles.
  constexpr float kSeenOfHeight = 0.85f;
  const View& seen = camera->GetCamera().GetView();
  const float up = height * kSeenOfHeight * (view.TopPosition().y - view.Position().y);
  bar.MoveTo(seen.See(view.Position() + seen.Up() * up).at);
}

Healthbar& HealthBarManager::CreateHealthBar(BattleEntityView& view) {
  if (Healthbar* bar = Find(view)) return *bar;
  Healthbar& bar = Add(view);
  const BattleEntity& entity = view.Entity();
  bar.SetHp(entity.health, entity.GetAttributeValue(HeroAttributeType::MaxHealth), true);
  if (entity.teamId != kPlayerTeam) bar.SetEnemyTeam();
  return bar;
}

void HealthBarManager::InstantSetDelayedFill() {
  for (const Entry& entry : bars_) entry.bar->InstantSetDelayedFill();
}

void HealthBarManager::LateUpdate() {
  BarsOverViews::LateUpdate();
  for (const Entry& entry : bars_) entry.bar->ShowState(entry.view->Entity());
}

void LevelBar::Show(const BattleEntity& entity) {
  levelText_->SetText(entity.db.level);
  const FactionConfig* faction = Rules().heroes.tables.GetConfig(entity.config.faction);
  factionImage_->sprite = faction ? faction->icon : PictureRef();
}

void LevelBar::Serialize(Archive& ar) {
  ar("levelText", levelText_);
  ar("factionImage", factionImage_);
}

void LevelBarManager::CreateBar(BattleEntityView& view) {
  if (!Find(view)) Add(view).Show(view.Entity());
}

}  // namespace morvane::views
