#pragma once
// A layer of the interface, which covers the whole stage. Layers of a higher order lie on top.
#include "engine/widgets/widget.h"

namespace morvane::engine {

class Canvas final : public Widget {
 public:
  int order = 0;

  void LayOut(glm::vec2 stagePoints);
  void DrawAll(Painter& painter);
  // The topmost part at a place in pixels that takes fingers, or null.
  Widget* At(glm::vec2 screenPosition, float pixelsForPoint);

  void Serialize(Archive& ar) override;

 private:
  static void DrawTree(Painter& painter, Widget& widget, const Affine& outer, const Look& above);
  static Widget* Find(Widget& widget, const Affine& outer, glm::vec2 at);
};

}  // namespace morvane::engine
