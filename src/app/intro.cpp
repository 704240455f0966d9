#include "app/intro.h"

#include "engine/animation/animator.h"
#include "engine/scene/scene_object.h"

namespace morvane::app {

static constexpr std::string_view kPiece = "Piece";  // the state of its animator

void Intro::Play(bool withSound) {
  Object().SetActive(true);
  Object().Get<Animator>()->Play(kPiece);
  if (withSound) PlayMenuSound(tune_);
}

bool Intro::IsPlaying() const {
  const Animator& animator = *Object().Get<Animator>();
  return animator.IsRunning() && animator.IsPlaying() && animator.State() == kPiece;
}

}  // namespace morvane::app
