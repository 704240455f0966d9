#pragma once
// Moves an object and its parts through the states of an animation. The first state is the resting one; a trigger
// starts the state of its name; a state with `while` holds as long as that switch is on. A state that ends where the
// object rests goes back there, one that ends elsewhere stays: the dead do not get up.
#include <string>
#include <string_view>
#include <vector>

#include "engine/animation/animation.h"
#include "engine/geometry/motion.h"
#include "engine/scene/component.h"
#include "foundation/base/signal.h"

namespace morvane::engine {

class Animator final : public Component {
 public:
  void SetAnimation(AssetRef<Animation> animation);

  // Each of these warns once and answers false when the state is unknown.
  bool Play(std::string_view state, float from = 0);  // 0 is its start, 1 its end; shown at once
  bool CrossFade(std::string_view state, float seconds);
  bool CrossFadeByShare(std::string_view state, float ofRunningState) {
    return CrossFade(state, Length() * ofRunningState);
  }
  bool SetTrigger(std::string_view state) { return CrossFade(state, kFade); }

  void SetBool(std::string_view name, bool on) { SetNumber(name, on ? 1 : 0); }
  void SetFloat(std::string_view name, float value) { SetNumber(name, value); }

  // ---- the state that runs
  std::string_view State() const { return state_ ? std::string_view(state_->name) : std::string_view(); }
  bool IsPlaying() const { return state_ && !hasEnded_; }
  float Length() const { return length_; }  // in seconds, as it is stretched now
  float Time() const { return time_; }      // in its own seconds
  void SetTime(float time);                 // events that are jumped over do not come
  float speed = 1;

  Signal<const std::string&> Event;  // the events of a state, by name
  Signal<const std::string&> Ended;  // a state that does not loop has come to its end

  // Any object may have the field `animator`.
  void Serialize(Archive& ar) override;

 private:
  static constexpr float kFade = 0.1f;

  struct Pose {
    glm::vec2 offset{0};
    glm::vec2 scale{1};
    float turn = 0;
    float opacity = 1;
    glm::vec4 tint{1};
    void Set(AnimationTrack::Property property, glm::vec4 value);
  };
  struct Target {
    std::string_view part;
    Ref<SceneObject> object;
    int limb = -1;  // a joint of the object's picture
    Pose pose;
    Pose faded;  // where the pose stood when the state began
  };
  struct Number {
    std::string_view name;
    float value = 0;
  };

  void Awake() override;
  void OnEnable() override;
  void Animate() override;

  const AnimationState* Find(std::string_view state) const;
  const AnimationState* BaseState() const;
  void SetNumber(std::string_view name, float value);
  float GetNumber(std::string_view name) const;
  void FindTargets();
  void Enter(const AnimationState* state, float fade, float from = 0);
  void Advance(float seconds);
  bool SendEvents(float from, float to);
  void End();
  void Apply();

  AssetRef<Animation> animation_;
  const AnimationState* state_ = nullptr;
  float time_ = 0;
  float length_ = 0;
  float fade_ = 0, fadeLeft_ = 0;
  bool isNew_ = false;
  bool hasEnded_ = false;
  int entered_ = 0;
  std::vector<Target> targets_;
  std::vector<Number> numbers_;  // those that the states ask for
};

}  // namespace morvane::engine
