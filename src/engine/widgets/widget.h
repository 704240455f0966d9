#pragma once
// A part of the interface: it takes up a place, may draw something there, and holds other parts. `Layout` says how
// designers place it. All of it is laid out anew in each frame, so whoever changes something need not tell anybody.
#include <optional>
#include <vector>

#include "engine/geometry/affine.h"
#include "engine/geometry/layout.h"
#include "engine/geometry/rect.h"
#include "engine/graphics/painter.h"
#include "engine/scene/component.h"

namespace morvane::engine {

class ScrollView;

class Widget : public Component {
 public:
  static constexpr bool kIsDrawn = true;

  Layout layout;
  float filled = 1;  // how much of its width it takes up, from the left: for bars
  // Room above and below its parts, for those of a long list that are out of sight.
  struct Beyond {
    float above = 0, below = 0;
  } beyond;

  // Where it stood when it was last laid out, in points of the stage. What animators do to it comes on top.
  const Rect& Area() const { return area_; }
  // Its middle on the screen, in pixels, as fingers and cameras count them.
  glm::vec2 ScreenPosition() const;
  // Takes it out of its parent's order and puts its middle there: for what hangs over the world, or flies.
  void MoveTo(glm::vec2 screenPosition);

  void Serialize(Archive& ar) override { layout.Serialize(ar); }

 protected:
  // How much room something wants, and with how little it makes do.
  struct Extent {
    float want = 0, least = 0;
    Extent(float both) : want(both), least(both) {}
    Extent(float w, float l) : want(w), least(l) {}
  };
  // What it shows by itself, apart from its parts.
  virtual Extent ContentWidth() { return 0; }
  virtual float ContentHeight(float /*width*/) { return 0; }
  // Nothing to see: then it takes no room, not even a gap.
  virtual bool IsBlank() const { return !HasSize() && HasOnlyBlankParts(); }
  bool HasOnlyBlankParts() const;

  // `toPixels` leads from points of the stage to the screen.
  virtual void Draw(Painter&, const Affine& /*toPixels*/, const Look&) {}
  // It and its parts are brighter than usual.
  virtual bool IsLit() const { return false; }
  // A finger on it does not reach what lies below.
  virtual bool TakesFingers() const { return layout.kind == Layout::Kind::Scroll; }

 private:
  friend class Canvas;

  bool HasSize() const;
  bool IsFree() const { return layout.at.isSet || movedTo_; }  // out of the order
  bool TakesPlace() const { return !isBlank_ && !IsFree(); }
  float GrowthInRow() const;  // its share of what is left over
  Rect Inside() const;

  // Three walks: from the leaves up, how wide everything wants to be; down with the widths and up again with the
  // heights that follow from them; and down with the places.
  void Measure();
  void SetWidth(float width);
  void Put(const Rect& area);

  void ShareRow(float room);
  float WidthInside(const Widget& part) const;
  void PutFree(Widget& part) const;
  void PutRow();
  void PutColumn(float top);
  void PutGrid();
  void PutStack();

  Rect area_;
  Extent width_ = 0, height_ = 0;  // wanted, then given
  float contentHeight_ = 0;        // which may be more than fits
  bool isBlank_ = true;
  std::optional<glm::vec2> movedTo_;  // points of the stage
  std::vector<Widget*> parts_;        // those that are shown, until the frame ends
  ScrollView* scroll_ = nullptr;
};

// A part that only holds others.
class Box final : public Widget {};

}  // namespace morvane::engine
