#include "engine/widgets/canvas.h"

#include <glm/common.hpp>

#include "engine/scene/group.h"
#include "engine/scene/scene_object.h"

namespace morvane::engine {

void Canvas::LayOut(glm::vec2 stage) {
  Measure();
  SetWidth(stage.x);
  Put({0, 0, stage.x, stage.y});
}

// What designers and animators do to a widget and all its parts.
static Affine Moved(const Widget& widget, const Affine& outer) {
  const Motion& motion = widget.Object().motion;
  const Layout& layout = widget.layout;
  return outer * Affine::Move(motion.offset) *
         (Affine::Turn(layout.turn + motion.turn) * Affine::Scale(motion.scale * layout.scale))
             .About(widget.Area().Center());
}

void Canvas::DrawAll(Painter& painter) {
  DrawTree(painter, *this, Affine::Scale(glm::vec2(painter.renderer.Scale())), {});
}

void Canvas::DrawTree(Painter& painter, Widget& widget, const Affine& outer, const Look& above) {
  const Motion& motion = widget.Object().motion;
  Look look = above;
  look.tint *= motion.tint * glm::vec4(1, 1, 1, motion.opacity * widget.layout.opacity);
  if (const Group* group = widget.Object().Get<Group>()) look = group->Over(look);
  if (widget.IsLit()) look.glow = 0.2f;
  if (look.tint.a <= 0) return;

  Affine toPixels = Moved(widget, outer);
  // What is neither turned nor scaled moves by whole pixels, or its letters would tremble.
  if (painter.Rests(toPixels)) toPixels.origin = glm::round(toPixels.origin);
  widget.Draw(painter, toPixels, look);

  const std::optional<Rect> clip = painter.list.Clip();
  if (widget.layout.kind == Layout::Kind::Scroll) {
    // Marks may hang over the corners of the first cards.
    const glm::vec2 from = toPixels * (widget.Area().Corner() - glm::vec2(8, 6)),
                    to = toPixels * (widget.Area().Corner() + widget.Area().Size() + glm::vec2(8, 0));
    const Rect view{from.x, from.y, to.x - from.x, to.y - from.y};
    painter.list.SetClip(clip ? clip->Shared(view) : view);
  }
  for (Widget* part : widget.parts_) DrawTree(painter, *part, toPixels, look);
  painter.list.SetClip(clip);
}

Widget* Canvas::At(glm::vec2 position, float scale) { return Find(*this, Affine::Scale(glm::vec2(scale)), position); }

Widget* Canvas::Find(Widget& widget, const Affine& outer, glm::vec2 at) {
  const Group* group = widget.Object().Get<Group>();
  if (group && !group->blocksTaps) return nullptr;
  const Affine toPixels = Moved(widget, outer);
  const bool isHit = widget.Area().Contains(toPixels.Inverse() * at);
  if (!isHit && widget.layout.kind == Layout::Kind::Scroll) return nullptr;
  // Not its parts: what was destroyed since they were laid out is no longer among the children.
  const auto& children = widget.Object().Children();
  for (auto child = children.rbegin(); child != children.rend(); ++child) {
    Widget* const part = (*child)->IsActive() && !(*child)->IsGone() ? (*child)->Get<Widget>() : nullptr;
    if (Widget* found = part ? Find(*part, toPixels, at) : nullptr) return found;
  }
  return isHit && widget.IsRunning() && widget.TakesFingers() ? &widget : nullptr;
}

void Canvas::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("order", order);
}

}  // namespace morvane::engine
