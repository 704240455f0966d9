#include "views/battle/floating_texts.h"

#include "engine/scene/world.h"
#include "foundation/text/number_format.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

void BattleUiTextFxInstance::SetText(const std::string& text, float size) {
  text_->SetText(text);
  text_->Object().motion.scale = glm::vec2(size);
}

void BattleUiTextFxInstance::Serialize(Archive& ar) {
  ar("text", text_);
  ar("timeToKill", timeToKill_);
}

// It stays where it began, whatever the fighter does.
BattleUiTextFxInstance& BattleUiTextFxManager::Spawn(TextFx which, glm::vec3 at) {
  BattleUiTextFxInstance& text = PooledObjectManager::Instance()->GetTypedObject(which, Object());
  static constexpr float kSides[] = {0, 0.075f, -0.075f};  // shares of the picture's width
  const View view = SimpleCamera::Instance()->GetCamera().GetView();
  text.Object().Get<Widget>()->MoveTo(view.See(at).at + glm::vec2(kSides[side_++ % 3] * view.size.x, 0));
  return text;
}

void BattleUiTextFxManager::SpawnDamageFx(double damage, float weight, bool isCritical, glm::vec3 at) {
  Spawn(isCritical ? damageCriticalFx_ : damageFx_, at).SetText(ToFormattedString(damage), 0.8f + 0.5f * weight);
}

void BattleUiTextFxManager::SpawnHealFx(double heal, glm::vec3 at) {
  Spawn(healFx_, at).SetText(ToFormattedString(heal));
}

void BattleUiTextFxManager::Serialize(Archive& ar) {
  ar("damageFx", damageFx_);
  ar("damageCriticalFx", damageCriticalFx_);
  ar("healFx", healFx_);
  ar("dodgeFx", dodgeFx_);
}

}  // namespace morvane::views
