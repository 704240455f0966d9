#include "views/battle/floating_texts.h"

#include "engine/world.h"
#include "foundation/number_format.h"
#include "ui/simple_camera.h"

namespace morvane::views {

void BattleUiTextFxInstance::Update() {
  lifetime_ += FrameTime();
  if (timeToKill_ < lifetime_) Release();
}

void BattleUiTextFxInstance::Serialize(Archive& ar) {
  ar("text", text_);
  ar("timeToKill", timeToKill_);
}

// It stays where it began, whatever the fighter does.
BattleUiTextFxInstance& BattleUiTextFxManager::Spawn(TextFx which, glm::vec3 at) {
  BattleUiTextFxInstance& text = PooledObjectManager::Instance()->GetTypedObject(which, Object());
  text.Object().Get<Widget>()->MoveTo(SimpleCamera::Instance()->GetCamera().GetView().See(at).at);
  return text;
}

void BattleUiTextFxManager::SpawnDamageFx(double damage, bool isCritical, glm::vec3 at) {
  Spawn(isCritical ? damageCriticalFx_ : damageFx_, at).SetText(ToFormattedString(damage, false, true));
}

void BattleUiTextFxManager::SpawnHealFx(double heal, glm::vec3 at) {
  Spawn(healFx_, at).SetText(ToFormattedString(heal, false, true));
}

void BattleUiTextFxManager::Serialize(Archive& ar) {
  ar("damageFx", damageFx_);
  ar("damageCriticalFx", damageCriticalFx_);
  ar("healFx", healFx_);
  ar("dodgeFx", dodgeFx_);
}

}  // namespace morvane::views
