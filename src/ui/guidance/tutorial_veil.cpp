#include "ui/guidance/tutorial_veil.h"

#include <cmath>
#include <numbers>

#include "engine/scene/world.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/screen_controller.h"

namespace morvane::ui {

static Rect Around(const Rect& a, const Rect& b) {
  if (a.IsEmpty()) return b;
  const float left = std::min(a.x, b.x), top = std::min(a.y, b.y);
  return {left, top, std::max(a.Right(), b.Right()) - left, std::max(a.Bottom(), b.Bottom()) - top};
}

Rect FindLitArea(const World& world) {
  Rect lit;
  for (const std::string& id : TutorialUIManager::Instance()->Highlighted()) {
    for (const UiElement* element : UIManager::Instance()->GetUIObjects(id)) {
      if (element->IsShown()) lit = Around(lit, AreaOf(element->Object()));
    }
  }
  world.Each<Spotlight>([&lit](const Spotlight& spot) { lit = Around(lit, AreaOf(spot.Object())); });
  return lit;
}

void TutorialVeil::LateUpdate() {
  const TutorialUIManager* tutorial = TutorialUIManager::Instance();
  const bool isBlocked = tutorial && tutorial->IsBlocking();
  if (!isBlocked && shown_ == 0) return;

  const Rect lit = isBlocked ? FindLitArea(GetWorld()) : Rect();
  const ScreenController* guide = ScreenController::TutorialInstance();
  const bool isWanted = isBlocked && (!lit.IsEmpty() || (guide && guide->ScreenCount() > 0));
  const float seconds = GetWorld().time.realFrame;
  const auto fade = [seconds](float& value, bool in) { value = std::clamp(value + (in ? 4 : -4) * seconds, 0.f, 1.f); };
  if (!lit.IsEmpty()) {
    const float way = opened_ > 0 ? std::min(1.f, 14 * seconds) : 1;  // the light wanders from one thing to the next
    hole_ = {std::lerp(hole_.x, lit.x, way), std::lerp(hole_.y, lit.y, way), std::lerp(hole_.width, lit.width, way),
             std::lerp(hole_.height, lit.height, way)};
  }
  fade(shown_, isWanted);
  fade(opened_, !lit.IsEmpty());
}

// Two rings around the hole, whose corners are round: a soft edge, and the dark that reaches beyond the stage.
void TutorialVeil::Draw(Painter& painter, const Affine& toPixels, const Look&) {
  if (shown_ == 0) return;
  const auto dark = [this](float part) { return ToVector(color_) * glm::vec4(1, 1, 1, darkness_ * shown_ * part); };
  if (opened_ < 1) {
    Corners all = CornersOf(Area());
    for (glm::vec2& corner : all) corner = toPixels * corner;
    painter.Fill(all, dark(0.7f * (1 - opened_)));  // while he only talks, it is dusk
  }
  if (opened_ == 0) return;

  constexpr int kPerCorner = 5, kRays = 4 * kPerCorner;
  constexpr float kClear = 6, kSoft = 26, kFar = 1200;
  const glm::vec2 corners[] = {
      hole_.Corner() + hole_.Size(), {hole_.x, hole_.Bottom()}, hole_.Corner(), {hole_.Right(), hole_.y}};
  const auto at = [&](int ray, float distance) {
    const int corner = ray % kRays / kPerCorner;
    const float quarters = static_cast<float>(corner) + static_cast<float>(ray % kPerCorner) / (kPerCorner - 1);
    const float angle = quarters * std::numbers::pi_v<float> / 2;
    return toPixels * (corners[corner] + distance * glm::vec2(std::cos(angle), std::sin(angle)));
  };
  for (int i = 0; i < kRays; ++i) {
    painter.Fade({at(i, kClear), at(i + 1, kClear), at(i + 1, kSoft), at(i, kSoft)},
                 {dark(0), dark(0), dark(opened_), dark(opened_)});
    painter.Fill({at(i, kSoft), at(i + 1, kSoft), at(i + 1, kFar), at(i, kFar)}, dark(opened_));
  }
}

void TutorialVeil::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("color", color_);
  ar("darkness", darkness_);
}

}  // namespace morvane::ui
