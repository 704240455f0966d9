#include "engine/stage/burst.h"

namespace morvane::engine {

void Burst::OnEnable() {
  if (playsAtOnce) particles.Play();
}

void Burst::Update() { particles.Step(FrameTime()); }

void Burst::Draw(Painter& painter, const Affine& toPixels, const Look& look) {
  Look tinted = look;
  tinted.tint *= ToVector(color);
  particles.Draw(painter, toPixels * Affine::Move(Area().Center()), tinted);
}

void Burst::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("color", color);
  style.Serialize(ar);
  ar("playsAtOnce", playsAtOnce);
}

void WorldBurst::OnEnable() {
  if (playsAtOnce) particles.Play();
}

void WorldBurst::Update() { particles.Step(FrameTime()); }

void WorldBurst::Draw(const Sight& sight, const Seen& seen, Pass) const {
  const View::Point middle = sight.view.See(seen.place.position);
  const float unit = middle.scale / kPictureUnits * seen.place.scale.x;
  particles.Draw(sight.painter, Affine::Move(middle.at) * Affine::Scale(glm::vec2(unit)), seen.look);
}

void WorldBurst::Serialize(Archive& ar) {
  Scenery::Serialize(ar);
  style.Serialize(ar);
  ar("playsAtOnce", playsAtOnce);
}

}  // namespace morvane::engine
