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

void BattleUiTextFxInstance::Serialize(Archive& ar) {
  ar("text", text_);
  ar("timeToKill", timeToKill_);
}

// It stays where it began, whatever the fighter does.
BattleUiTextFxInstance& BattleUiTextFxManager::Spawn(TextFx which, glm::vec3 at) {
  BattleUiTextFxInstance& text = PooledObjectManager::Instance()->GetTypedObject(which, Object());
  const View view = SimpleCamera::Instance()->GetCamera().GetView();
  const glm::vec2 place = FindRoom(view.See(at).at, view.size.x);
  taken_[nextTaken_++ % taken_.size()] = {place, GetWorld().time.now + text.Lifetime()};
  text.Object().Get<Widget>()->MoveTo(place);
  return text;
}

// The nearest place around the wanted one that no other number takes; in a crowd, the one with the most room.
glm::vec2 BattleUiTextFxManager::FindRoom(glm::vec2 wanted, float stageWidth) const {
  static constexpr glm::vec2 kAround[] = {{0, 0}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}, {-1, -1}, {0, 1}, {1, 1}, {-1, 1}};
  const glm::vec2 needed = glm::vec2(0.1f, 0.1f) * stageWidth;  // with the way that it rises
  glm::vec2 best = wanted;
  float mostRoom = -1;
  for (const glm::vec2 step : kAround) {
    glm::vec2 place = wanted + step * needed;
    place.x = std::max(needed.x / 2, std::min(place.x, stageWidth - needed.x / 2));
    float room = 0.99f;
    for (const Taken& other : taken_) {
      const glm::vec2 apart = glm::abs(other.at - place) / needed;
      if (other.until > GetWorld().time.now) room = std::min(room, std::max(apart.x, apart.y));
    }
    if (room > mostRoom) best = place, mostRoom = room;
  }
  return best;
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
