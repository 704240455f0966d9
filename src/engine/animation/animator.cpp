#include "engine/animation/animator.h"

#include <algorithm>
#include <glm/common.hpp>
#include <set>

#include "engine/scene/scene_object.h"
#include "foundation/base/log.h"

namespace morvane::engine {

static const Logger kLog("Animator");

static void WarnOnce(const Asset* animation, std::string_view name) {
  static std::set<std::string> known;
  const std::string text = (animation ? animation->name : "no animation") + " has no " + std::string(name);
  if (known.insert(text).second) kLog.Warn(text);
}

// ---- what it plays

void Animator::SetAnimation(AssetRef<Animation> animation) {
  animation_ = animation;
  state_ = nullptr;
  numbers_.clear();
  if (animation) {
    for (const AnimationState& state : animation->states) {
      for (const std::string* name : {&state.whileOn, &state.lasts}) {
        const auto isIt = [name](const Number& n) { return n.name == *name; };
        if (!name->empty() && std::none_of(numbers_.begin(), numbers_.end(), isIt)) numbers_.push_back({*name});
      }
    }
  }
  if (IsRunning()) {
    FindTargets();
    OnEnable();
  }
}

void Animator::Serialize(Archive& ar) {
  AssetRef<Animation> animation = animation_;
  ar.Optional("animator", animation);
  SetAnimation(animation);
}

void Animator::Awake() { FindTargets(); }

void Animator::OnEnable() {
  if (animation_ && !animation_->states.empty()) Enter(BaseState(), 0);
}

// A part is an object below this one, or else a joint of its picture.
void Animator::FindTargets() {
  targets_.clear();
  if (!animation_) return;
  for (const AnimationState& state : animation_->states) {
    for (const AnimationTrack& track : state.tracks) {
      const auto isIt = [&track](const Target& t) { return t.part == track.part; };
      if (std::any_of(targets_.begin(), targets_.end(), isIt)) continue;
      Target target{.part = track.part, .object = &Object()};
      if (!track.part.empty()) {
        if (SceneObject* part = Object().FindBelow(track.part)) {
          target.object = part;
        } else {
          target.limb = static_cast<int>(Object().motion.limbs.size());
          Object().motion.limbs.push_back({track.part});
        }
      }
      targets_.push_back(target);
    }
  }
}

const AnimationState* Animator::Find(std::string_view state) const {
  const AnimationState* found = animation_ ? animation_->Find(state) : nullptr;
  if (!found) WarnOnce(animation_.Get(), state);
  return found;
}

// ---- what the game asks for

bool Animator::Play(std::string_view name, float from) {
  const AnimationState* state = Find(name);
  if (!state) return false;
  Enter(state, 0, from);
  Apply();
  return true;
}

bool Animator::CrossFade(std::string_view name, float seconds) {
  const AnimationState* state = Find(name);
  if (state) Enter(state, seconds);
  return state;
}

void Animator::SetNumber(std::string_view name, float value) {
  const auto number =
      std::find_if(numbers_.begin(), numbers_.end(), [name](const Number& n) { return n.name == name; });
  if (number == numbers_.end()) return WarnOnce(animation_.Get(), name);
  number->value = value;
}

float Animator::GetNumber(std::string_view name) const {
  const auto number =
      std::find_if(numbers_.begin(), numbers_.end(), [name](const Number& n) { return n.name == name; });
  return number == numbers_.end() ? 0 : number->value;
}

void Animator::SetTime(float time) {
  time_ = time;
  hasEnded_ = false;
}

// ---- states

// Where it stands when nothing else goes on: in the first state whose switch is on, or at rest.
const AnimationState* Animator::BaseState() const {
  for (const AnimationState& state : animation_->states) {
    if (!state.whileOn.empty() && GetNumber(state.whileOn) != 0) return &state;
  }
  return &animation_->states.front();
}

void Animator::Enter(const AnimationState* state, float fade, float from) {
  state_ = state;
  time_ = from * state->seconds;
  const float asked = state->lasts.empty() ? 0 : GetNumber(state->lasts);
  length_ = asked > 0 ? asked : state->seconds;
  fade_ = fadeLeft_ = fade;
  isNew_ = true;
  hasEnded_ = false;
  ++entered_;
  for (Target& target : targets_) target.faded = target.pose;
}

void Animator::Animate() {
  if (!state_) return;
  const bool isBase = !state_->whileOn.empty() || state_ == &animation_->states.front();
  if (isBase && BaseState() != state_) Enter(BaseState(), kFade);
  if (hasEnded_ && fadeLeft_ <= 0) return;
  if (!std::exchange(isNew_, false)) Advance(FrameTime() * speed);  // its first frame shows how it begins
  Apply();
}

void Animator::Advance(float seconds) {
  fadeLeft_ = std::max(0.f, fadeLeft_ - seconds);
  if (hasEnded_) return;
  const float length = state_->seconds;
  float from = time_;
  time_ += length_ > 0 ? seconds * length / length_ : length;
  while (state_->loop && length > 0 && time_ >= length) {
    time_ -= length;
    if (!SendEvents(from, length + 1)) return;
    from = 0;
  }
  const bool ends = !state_->loop && time_ >= length;
  if (SendEvents(from, ends ? length + 1 : time_) && ends) End();
}

// Sends the events from `from` on and before `to`. False when one of them began another state or destroyed the object.
bool Animator::SendEvents(float from, float to) {
  const AnimationState& state = *state_;
  const int entered = entered_;
  for (const AnimationState::Event& event : state.events) {
    if (event.at < from || event.at >= to) continue;
    Event(event.name);
    if (entered != entered_ || Object().IsGone()) return false;
  }
  return true;
}

void Animator::End() {
  time_ = state_->seconds;
  hasEnded_ = true;
  const int entered = entered_;
  Ended(state_->name);
  if (entered != entered_ || Object().IsGone()) return;
  if (!state_->then.empty()) {
    if (const AnimationState* next = Find(state_->then)) Enter(next, 0);
    isNew_ = false;
  } else if (BaseState()->loop && state_->EndsAtRest()) {
    Enter(BaseState(), kFade);
  }
}

// ---- how it looks

static glm::vec4 ValueAt(const AnimationTrack& track, float time, SplineEasing easing) {
  const auto next =
      std::find_if(track.keys.begin(), track.keys.end(), [time](const auto& key) { return key.at > time; });
  if (next == track.keys.begin()) return next->value;
  const AnimationTrack::Key& before = *(next - 1);
  if (next == track.keys.end()) return before.value;
  return glm::mix(before.value, next->value, Ease(easing, (time - before.at) / (next->at - before.at)));
}

void Animator::Pose::Set(AnimationTrack::Property property, glm::vec4 value) {
  using Property = AnimationTrack::Property;
  switch (property) {
    case Property::X: offset.x = value.x; break;
    case Property::Y: offset.y = value.x; break;
    case Property::Scale: scale = {value.x, value.x}; break;
    case Property::ScaleX: scale.x = value.x; break;
    case Property::ScaleY: scale.y = value.x; break;
    case Property::Turn: turn = value.x; break;
    case Property::Opacity: opacity = value.x; break;
    case Property::Tint: tint = value; break;
  }
}

void Animator::Apply() {
  const float faded = fade_ > 0 ? fadeLeft_ / fade_ : 0;
  for (Target& target : targets_) {
    Pose& pose = target.pose = {};
    for (const AnimationTrack& track : state_->tracks) {
      if (track.part == target.part) pose.Set(track.property, ValueAt(track, time_, state_->easing));
    }
    if (faded > 0) {
      const Pose& old = target.faded;
      pose = {glm::mix(pose.offset, old.offset, faded), glm::mix(pose.scale, old.scale, faded),
              glm::mix(pose.turn, old.turn, faded), glm::mix(pose.opacity, old.opacity, faded),
              glm::mix(pose.tint, old.tint, faded)};
    }
    if (!target.object) continue;
    Motion& motion = target.object->motion;
    if (target.limb >= 0) {
      motion.limbs[static_cast<size_t>(target.limb)].turn = pose.turn;
    } else {
      motion.offset = pose.offset;
      motion.scale = pose.scale;
      motion.turn = pose.turn;
      motion.opacity = pose.opacity;
      motion.tint = pose.tint;
    }
  }
}

}  // namespace morvane::engine
