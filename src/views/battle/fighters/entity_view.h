#pragma once
// A fighter on the battlefield. It carries his model, walks, jumps and turns, plays what he does, and holds the effects
// that lie on him. A pause also stops its timers.
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/group.h"
#include "engine/sound/audio_source.h"
#include "foundation/flow/easing.h"
#include "rules/battle/simulation/battle_entity.h"
#include "views/battle/effects/effects.h"
#include "views/battle/fighters/elbow_room.h"

namespace morvane::views {

class BattleEntityView final : public Component {
 public:
  // ---- for `EntityViewManager`
  void OnShow(EntityRef entity, SceneObject& world);
  void OnHide();
  void SetSpeed(float speed);  // 0 paused, 1, or 2

  BattleEntity& Entity() const { return *entity_; }
  BattleEntityViewConfigV2* Config() const { return config_.Get(); }  // its model; null when its kind has none
  SceneObject& World() const { return *world_; }
  AudioSource& Audio() const { return *audioSource_; }
  float TimeSpeed() const { return timeSpeed_; }
  glm::vec3 Position() const { return Object().WorldPlace().position; }
  glm::vec3 TopPosition() const;  // where its bar hangs, and numbers begin
  bool IsWithinMainCamera() const;

  // ---- where it stands: places of the battle, as its rules know them
  void MoveTo(glm::vec2 position, float seconds, SplineEasing easing);
  void Jump(float seconds, float height);
  void SetPosition(glm::vec2 position);
  void InstantSyncPosition() {
    aside_ = {0, 0};
    SetPosition(entity_->position);
  }
  Elbows GetElbows() const;
  void SetAside(glm::vec2 aside);                    // from that place, so that he can be seen
  void TakeTheStage(bool on) { hasTheStage_ = on; }  // all others make room
  void LookAt(glm::vec3 worldPosition, bool instant);

  // ---- what it does. The dead do nothing but die.
  void SetWalking(bool walks);
  void SetSpecialDurationAnimation(SpecialEnterAnimationMessage::AnimationType type);
  void PlayAnimationState(std::string_view state, float transition);
  void PlayAnimationState(std::string_view state, float duration, float transition);
  void PlayCastAnimation(float castPoint, float backSwing, bool special);
  void PlayDeathAnimation(std::function<void(BattleEntityView&)> done);
  void TakeHit(glm::vec3 from, float weight);  // weight: from 0, a scratch, to 1

  // ---- what lies on it: one effect for each context
  void SpawnStatusFx(std::string_view context, FxRef which, const BattleEntityViewConfigV2& on);
  void EndStatusFx(std::string_view context);  // once for each `SpawnStatusFx`: the effect goes with the last
  void RemoveStatusFx(std::string_view context);
  void SpawnShield(FxRef which);
  void PopShield() { RemoveStatusFx("shield"); }

  // After `delay` seconds of its own time.
  void RunTimedFunction(float delay, std::function<void()> call);
  void Serialize(Archive& ar) override;

 private:
  struct Timed {
    float left;
    std::function<void()> call;
  };
  struct StatusFx {
    std::string context;
    Ref<BattleFxInstance> fx;
    int times;  // how often it lies on him now
  };
  enum class JumpState : uint8_t { Throwing, Falling, Done };

  void Update() override;
  void OnDestroy() override { OnHide(); }
  void Walk(float seconds);
  void Fly(float seconds);
  void Turn(float seconds);
  void Reel(float seconds);
  void RunTimers(float seconds);
  Animator* LivingAnimator() const;  // null when there is none, or nothing to play
  Routine Die(std::function<void(BattleEntityView&)> done);

  Part<SceneObject> container_;
  Part<AudioSource> audioSource_;
  Ref<SceneObject> world_;
  EntityRef entity_;
  Ref<BattleEntityViewConfigV2> config_;
  float timeSpeed_ = 1;
  glm::vec2 ground_{0}, aside_{0};
  bool hasTheStage_ = false;
  std::optional<Easing<glm::vec2>> walk_;
  std::optional<ValueEasing> jump_;
  JumpState jumpState_ = JumpState::Done;
  float fallTime_ = 0;
  glm::quat targetRotation_{1, 0, 0, 0};
  std::vector<Timed> timers_;
  std::vector<StatusFx> statusFx_;
  RoutineId death_;
  float jolt_ = 0;      // from 1, just hit, to 0
  float joltPush_ = 0;  // how far it threw the figure to the right
};

}  // namespace morvane::views
