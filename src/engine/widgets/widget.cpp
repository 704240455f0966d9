#include "engine/widgets/widget.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/scene/scene_object.h"
#include "engine/widgets/scroll_view.h"

namespace morvane::engine {

using Kind = Layout::Kind;
using Length = Layout::Length;

glm::vec2 Widget::ScreenPosition() const { return area_.Center() * Painter::Instance()->renderer.Scale(); }

void Widget::MoveTo(glm::vec2 screenPosition) {
  movedTo_ = glm::round(screenPosition) / Painter::Instance()->renderer.Scale();
}

bool Widget::HasSize() const {
  return layout.grow > 0 || layout.width.kind != Length::Kind::Own || layout.height.kind != Length::Kind::Own;
}

bool Widget::HasOnlyBlankParts() const {
  return std::all_of(parts_.begin(), parts_.end(), [](const Widget* part) { return part->isBlank_; });
}

Rect Widget::Inside() const {
  return {area_.x + layout.pad.x, area_.y + layout.pad.y + beyond.above, std::max(0.f, area_.width - 2 * layout.pad.x),
          std::max(0.f, area_.height - 2 * layout.pad.y - beyond.above - beyond.below)};
}

// ---- up: how wide

void Widget::Measure() {
  parts_.clear();
  for (const auto& child : Object().Children()) {
    if (!child->IsActive() || child->IsGone()) continue;
    Widget* const part = child->Get<Widget>();
    if (!part) continue;
    part->Measure();
    parts_.push_back(part);
  }
  isBlank_ = IsBlank();
  if (layout.kind == Kind::Scroll && !scroll_) {
    scroll_ = Object().Get<ScrollView>();
    if (!scroll_) scroll_ = &Object().Add<ScrollView>();
  }

  Extent inside = 0;
  int count = 0;
  for (const Widget* part : parts_) {
    if (part->isBlank_ || part->movedTo_ || (part->IsFree() && layout.kind != Kind::Stack)) continue;
    if (layout.kind == Kind::Row) {
      const float gap = count > 0 ? layout.gap : 0;
      inside.want += part->width_.want + gap;
      inside.least += part->width_.least + gap;
    } else {
      inside.want = std::max(inside.want, part->width_.want + 2 * part->layout.margin.x);
      inside.least = std::max(inside.least, part->width_.least + 2 * part->layout.margin.x);
    }
    ++count;
  }
  if (layout.kind == Kind::Grid) {
    const int columns = std::max(1, std::min(layout.columns, count));
    inside.want = inside.want * columns + layout.gap * (columns - 1);
    inside.least = inside.least * columns + layout.gap * (columns - 1);
  }
  const Extent own = ContentWidth();
  width_ = {std::max(own.want, inside.want) + 2 * layout.pad.x, std::max(own.least, inside.least) + 2 * layout.pad.x};
  if (layout.width.kind == Length::Kind::Points) width_ = layout.width.points;
}

// ---- down: widths, and up: how high

float Widget::GrowthInRow() const {
  return layout.grow > 0 || layout.width.kind == Length::Kind::Fill ? std::max(layout.grow, 1.f) : 0;
}

// The parts that do not grow take what they want, or less when the row is too narrow; the others share the rest.
void Widget::ShareRow(float room) {
  const auto hasWords = [](const Widget& part) { return part.layout.width.kind != Length::Kind::Points; };
  float wanted = 0, canGive = 0, words = 0, growth = 0;
  int count = 0;
  for (const Widget* part : parts_) {
    if (!part->TakesPlace()) continue;
    if (count++ > 0) room -= layout.gap;
    growth += part->GrowthInRow();
    if (part->GrowthInRow() > 0) {
      wanted += part->width_.least;
      continue;
    }
    wanted += part->width_.want;
    canGive += part->width_.want - part->width_.least;
    if (hasWords(*part)) words += part->width_.least;
  }
  const float missing = std::max(0.f, wanted - room), given = std::min(missing, canGive);
  const float gives = canGive > 0 ? given / canGive : 0;
  // Where even that is not enough, words get smaller letters.
  const float shrinks = growth > 0 || words <= 0 ? 0 : (missing - given) / words;

  for (Widget* part : parts_) {
    if (!part->TakesPlace() || part->GrowthInRow() > 0) continue;
    const auto [want, least] = part->width_;
    part->SetWidth(std::max(0.f, want - gives * (want - least) - (hasWords(*part) ? shrinks * least : 0)));
    room -= part->width_.want;
  }
  for (Widget* part : parts_) {
    if (!part->TakesPlace() || part->GrowthInRow() <= 0) continue;
    part->SetWidth(std::max(0.f, room * part->GrowthInRow() / growth));
  }
}

float Widget::WidthInside(const Widget& part) const {
  const float inside = width_.want - 2 * layout.pad.x;
  if (part.layout.width.kind == Length::Kind::Points) return part.layout.width.points;
  if (part.movedTo_) return part.width_.want;
  if (part.IsFree()) {
    const float room = width_.want - 2 * part.layout.margin.x;
    return part.layout.width.kind == Length::Kind::Fill ? room : std::min(part.width_.want, room);
  }
  if (layout.kind != Kind::Grid) return inside;
  const float columns = static_cast<float>(std::max(1, layout.columns));
  return (inside - layout.gap * (columns - 1)) / columns;
}

void Widget::SetWidth(float width) {
  width_ = width;
  if (layout.kind == Kind::Row) ShareRow(width - 2 * layout.pad.x);
  for (Widget* part : parts_) {
    if (layout.kind != Kind::Row || part->IsFree()) part->SetWidth(WidthInside(*part));
  }

  Extent inside = 0, line = 0;
  int count = 0;
  const int columns = layout.kind == Kind::Grid ? std::max(1, layout.columns) : 1;
  for (const Widget* part : parts_) {
    if (part->isBlank_ || part->movedTo_ || (part->IsFree() && layout.kind != Kind::Stack)) continue;
    const Extent& height = part->height_;
    if (layout.kind == Kind::Row || layout.kind == Kind::Stack) {
      inside = {std::max(inside.want, height.want + 2 * part->layout.margin.y),
                std::max(inside.least, height.least + 2 * part->layout.margin.y)};
      continue;
    }
    if (count++ % columns == 0) {  // a new line
      const float gap = count > 1 ? layout.gap : 0;
      inside = {inside.want + line.want + gap, inside.least + line.least + gap};
      line = 0;
    }
    line = {std::max(line.want, height.want), std::max(line.least, height.least)};
  }
  const float outOfSight = beyond.above + beyond.below;
  inside = {inside.want + line.want + outOfSight, inside.least + line.least + outOfSight};
  if (layout.kind == Kind::Scroll) inside.least = 0;

  const float own = ContentHeight(width - 2 * layout.pad.x);
  contentHeight_ = std::max(own, inside.want);
  height_ = {contentHeight_ + 2 * layout.pad.y, std::max(own, inside.least) + 2 * layout.pad.y};
  if (layout.height.kind == Length::Kind::Points) height_ = layout.height.points;
}

// ---- down: places

void Widget::Put(const Rect& area) {
  area_ = area;
  area_.width *= filled;
  switch (layout.kind) {
    case Kind::Row: PutRow(); break;
    case Kind::Column: PutColumn(0); break;
    case Kind::Grid: PutGrid(); break;
    case Kind::Stack: PutStack(); break;
    case Kind::Scroll: PutColumn(scroll_->Follow(Inside().height, contentHeight_)); break;
  }
  for (Widget* part : parts_) {
    if (part->IsFree()) PutFree(*part);
  }
}

void Widget::PutFree(Widget& part) const {
  const glm::vec2 margin = part.layout.margin;
  glm::vec2 size(part.width_.want, part.height_.want);
  if (part.movedTo_) {
    const glm::vec2 corner = *part.movedTo_ - size / 2.f;
    return part.Put({corner.x, corner.y, size.x, size.y});
  }
  const float room = area_.height - 2 * margin.y;
  size.y = part.layout.height.kind == Length::Kind::Fill ? room : std::min(size.y, std::max(room, part.height_.least));
  const glm::vec2 side = part.layout.at.side;
  const glm::vec2 spare = area_.Size() - size;
  const glm::vec2 corner = area_.Corner() + spare * (side + 1.f) / 2.f - margin * side;
  part.Put({corner.x, corner.y, size.x, size.y});
}

void Widget::PutRow() {
  const Rect inside = Inside();
  float used = 0;
  int count = 0;
  for (const Widget* part : parts_) {
    if (!part->TakesPlace()) continue;
    used += part->width_.want + (count++ > 0 ? layout.gap : 0);
  }
  float x = inside.x + Indent(layout.align, std::max(0.f, inside.width - used));
  for (Widget* part : parts_) {
    if (part->IsFree()) continue;
    const float height =
        part->layout.height.kind == Length::Kind::Fill ? inside.height : std::min(part->height_.want, inside.height);
    part->Put({x, inside.y + (inside.height - height) / 2, part->width_.want, height});
    if (!part->isBlank_) x += part->width_.want + layout.gap;
  }
}

// What is left over goes to the parts that grow; what is missing is taken from those that make do with less.
void Widget::PutColumn(float top) {
  const Rect inside = Inside();
  const bool scrolls = layout.kind == Kind::Scroll;
  float used = 0, growth = 0, canGive = 0;
  int count = 0;
  for (const Widget* part : parts_) {
    if (!part->TakesPlace()) continue;
    used += part->height_.want + (count++ > 0 ? layout.gap : 0);
    growth += part->layout.height.kind == Length::Kind::Fill ? 1 : part->layout.grow;
    canGive += part->height_.want - part->height_.least;
  }
  const float spare = scrolls ? 0 : std::max(0.f, inside.height - used);
  const float missing = scrolls ? 0 : std::clamp(used - inside.height, 0.f, canGive);
  float y = inside.y - top;
  for (Widget* part : parts_) {
    if (part->IsFree()) continue;
    float height = part->height_.want;
    if (!part->isBlank_) {
      const float grow = part->layout.height.kind == Length::Kind::Fill ? 1 : part->layout.grow;
      if (growth > 0) height += spare * grow / growth;
      if (canGive > 0) height -= missing * (part->height_.want - part->height_.least) / canGive;
    }
    const float x = inside.x + Indent(layout.align, inside.width - part->width_.want);
    part->Put({x, y, part->width_.want, height});
    if (!part->isBlank_) y += height + layout.gap;
  }
}

void Widget::PutGrid() {
  const Rect inside = Inside();
  const int columns = std::max(1, layout.columns);
  const float step = (inside.width + layout.gap) / static_cast<float>(columns);
  // A line is as high as the highest of its parts.
  const auto heightOfLine = [&](size_t first) {
    float height = 0;
    for (int count = 0; first < parts_.size() && count < columns; ++first) {
      const Widget& part = *parts_[first];
      if (!part.TakesPlace()) continue;
      height = std::max(height, part.height_.want);
      ++count;
    }
    return height;
  };
  float y = inside.y, lineHeight = heightOfLine(0);
  int count = 0;
  for (size_t i = 0; i < parts_.size(); ++i) {
    Widget& part = *parts_[i];
    if (part.IsFree()) continue;
    if (count > 0 && count % columns == 0 && !part.isBlank_) {
      y += lineHeight + layout.gap;
      lineHeight = heightOfLine(i);
    }
    const float cell = inside.x + step * static_cast<float>(count % columns);
    const float x = cell + (step - layout.gap - part.width_.want) / 2;
    const bool fills = part.layout.height.kind == Length::Kind::Fill;
    part.Put({x, y, part.width_.want, fills ? lineHeight : part.height_.want});
    if (!part.isBlank_) ++count;
  }
}

void Widget::PutStack() {
  const Rect inside = Inside();
  for (Widget* part : parts_) {
    if (part->IsFree()) continue;
    const float height = part->layout.height.kind == Length::Kind::Points ? part->height_.want : inside.height;
    part->Put({inside.x + (inside.width - part->width_.want) / 2, inside.y + (inside.height - height) / 2,
               part->width_.want, height});
  }
}

}  // namespace morvane::engine
