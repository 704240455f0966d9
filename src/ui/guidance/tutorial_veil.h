#pragma once
// What is blocked looks blocked: while the guide leads the player, the lights go down on all but what he points at.
#include "engine/widgets/widget.h"

namespace morvane::ui {

// Stands on the layer of the tutorials, below the guide. It takes no taps: the block does that.
class TutorialVeil final : public Widget {
 public:
  void Serialize(Archive& ar) override;

 private:
  void LateUpdate() override;
  bool IsBlank() const override { return false; }
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) override;

  Color color_;
  float darkness_ = 0.6f;

  float shown_ = 0, opened_ = 0;  // from 0 to 1: the veil, and the hole in it
  Rect hole_;
};

// May be put on any part: while that is shown, the veil leaves its place bright.
class Spotlight final : public Component {};

// All that is highlighted or in a spotlight, in points. Empty when there is nothing.
Rect FindLitArea(const World& world);

}  // namespace morvane::ui
