#include "views/modes/labyrinth/floor/ways.h"

#include "engine/geometry/vector_field.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/random.h"

namespace morvane::views {

// ---- bridges

void LabyrinthBridge::Span(glm::vec3 from, glm::vec3 to) {
  const glm::vec3 way = to - from;
  Object().place.position = (from + to) / 2.f;
  planks_->place.rotation = LookRotation({-way.z, 0, way.x});
  planks_->place.scale.x = glm::length(way) / length_;
}

void LabyrinthBridge::ShowThread(bool show) { thread_->SetActive(show); }

void LabyrinthBridge::Serialize(Archive& ar) {
  ar("planks", planks_);
  ar("thread", thread_);
  ar("length", length_);
}

Routine LabyrinthBridgeAnimationOffset::Float() {
  const float delay = Random::Instance()->Unit() * randomness_;
  co_await Seconds(delay);
  if (Animator* animator = Object().Get<Animator>()) animator->Play(animationStateName_);
}

void LabyrinthBridgeAnimationOffset::Serialize(Archive& ar) {
  ar("animationStateName", animationStateName_);
  ar("randomness", randomness_);
}

// ---- markers

void LabyrinthPath::Init(glm::vec3 from, glm::vec3 to) {
  from_ = from;
  to_ = to;
  Object().place.position = from + offset_;
  DoReset();
}

void LabyrinthPath::Update() {
  if (!easing_) return;
  easing_->Increase(FrameTime());
  Object().place.position = glm::mix(from_, to_, std::clamp(easing_->Current(), 0.f, 1.f)) + offset_;
  if (easing_->EndReached()) DoReset();
}

void LabyrinthPath::Serialize(Archive& ar) {
  ar("easingMethod", easingMethod_);
  ar("timing", timing_);
  ReadVector(ar, "offset", offset_);
}

// ---- the player

void LabyrinthPlayer::MoveTo(glm::vec3 position) { Object().place.position = position; }

void LabyrinthPlayer::HopTo(glm::vec3 position) {
  if (position == Object().place.position) return;
  hop_.emplace(Object().place.position - position, glm::vec3(0), hopSeconds_, SplineEasing::SineInOut);
  figure_->Object().place.position = hop_->Current();
  MoveTo(position);
  PlayJump();
}

void LabyrinthPlayer::PlayJump() {
  if (figure_->State() != "Jump") figure_->Play("Jump");
}

void LabyrinthPlayer::Update() {
  if (!hop_) return;
  hop_->Increase(FrameTime());
  figure_->Object().place.position = hop_->Current();
  if (hop_->EndReached()) hop_.reset();
}

void LabyrinthPlayer::Serialize(Archive& ar) {
  ar("figure", figure_);
  ar("hopSeconds", hopSeconds_);
}

}  // namespace morvane::views
