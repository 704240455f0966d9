#include "views/battle/effects/floating_texts.h"

#include <glm/common.hpp>

#include "engine/scene/world.h"
#include "foundation/text/number_format.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

void BattleUiTextFxInstance::SetText(const std::string& text, float size) {
  text_->SetText(text);
  text_->Object().motion.scale = glm::vec2(size);
}

float BattleUiTextFxInstance::Width() const { return text_->Lines().Width() * text_->Object().motion.scale.x; }

void BattleUiTextFxInstance::Serialize(Archive& ar) {
  ar("text", text_);
  ar("timeToKill", timeToKill_);
}

// It stays where it began, whatever the fighter does.
void BattleUiTextFxManager::Spawn(TextFx which, glm::vec3 at, const std::string& number, float size) {
  BattleUiTextFxInstance& text = PooledObjectManager::Instance()->GetTypedObject(which, Object());
  if (!number.empty()) text.SetText(number, size);
  const View view = SimpleCamera::Instance()->GetCamera().GetView();
  const float least = 0.1f * view.size.x;  // with the way that it rises
  const glm::vec2 needed(std::max(least, text.Width() / kStageWidth * view.size.x), least);
  const glm::vec2 place = FindRoom(view.See(at).at, needed, view.size.x);
  taken_[nextTaken_++ % taken_.size()] = {place, needed, GetWorld().time.now + text.Lifetime()};
  text.Object().Get<Widget>()->MoveTo(place);
}

// The nearest place around the wanted one that no other number takes; in a crowd, the one with the most room.
glm::vec2 BattleUiTextFxManager::FindRoom(glm::vec2 wanted, glm::vec2 size, float stageWidth) const {
  static constexpr glm::vec2 kAround[] = {{0, 0}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}, {-1, -1}, {0, 1}, {1, 1}, {-1, 1}};
  glm::vec2 best = wanted;
  float mostRoom = -1;
  for (const glm::vec2 step : kAround) {
    glm::vec2 place = wanted + step * size;
    place.x = std::max(size.x / 2, std::min(place.x, stageWidth - size.x / 2));
    float room = 0.99f;
    for (const Taken& other : taken_) {
      if (other.until <= GetWorld().time.now) continue;
      const glm::vec2 apart = 2.f * glm::abs(other.at - place) / (size + other.size);
      room = std::min(room, std::max(apart.x, apart.y));
    }
    if (room > mostRoom) best = place, mostRoom = room;
  }
  return best;
}

void BattleUiTextFxManager::SpawnDamageFx(double damage, float weight, bool isCritical, glm::vec3 at) {
  Spawn(isCritical ? damageCriticalFx_ : damageFx_, at, ToFormattedString(damage), 0.8f + 0.5f * weight);
}

void BattleUiTextFxManager::SpawnHealFx(double heal, glm::vec3 at) { Spawn(healFx_, at, ToFormattedString(heal)); }

void BattleUiTextFxManager::Serialize(Archive& ar) {
  ar("damageFx", damageFx_);
  ar("damageCriticalFx", damageCriticalFx_);
  ar("healFx", healFx_);
  ar("dodgeFx", dodgeFx_);
}

}  // namespace morvane::views
