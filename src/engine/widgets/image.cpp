#include "engine/widgets/image.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "foundation/storage/archive.h"

namespace morvane::engine {

EnumNames NamesOf(Image::Fill) {
  static constexpr const char* names[] = {"whole", "horizontal", "vertical", "radial"};
  return MakeNames(names);
}

bool Image::IsPanel() const { return ShownPicture() && Painter::Instance()->pictures.Get(*ShownPicture()).isPanel; }

bool Image::IsBlank() const { return !ShownPicture() && !texture && !FillsPlace() && HasOnlyBlankParts(); }

// A board is as large as what stands on it.
Widget::Extent Image::ContentWidth() {
  if (!ShownPicture() || IsPanel() || !HasOnlyBlankParts()) return 0;
  return Painter::Instance()->pictures.Get(*ShownPicture()).size.x;
}

float Image::ContentHeight(float width) {
  if (!ShownPicture() || IsPanel() || !HasOnlyBlankParts()) return 0;
  const glm::vec2 size = Painter::Instance()->pictures.Get(*ShownPicture()).size;
  return size.x > 0 ? size.y * std::min(1.f, width / size.x) : 0;
}

// Icons over the world let fingers through.
bool Image::TakesFingers() const { return Widget::TakesFingers() || texture || FillsPlace() || IsPanel(); }

static Outline ShownPart(Image::Fill fill, float amount) {
  switch (fill) {
    case Image::Fill::Whole: break;
    case Image::Fill::Horizontal: return {{{{0, 0}, {amount, 0}, {amount, 1}, {0, 1}}}, 4};
    case Image::Fill::Vertical: return {{{{0, 1 - amount}, {1, 1 - amount}, {1, 1}, {0, 1}}}, 4};
    case Image::Fill::Radial: {  // clockwise from above, around the middle
      Outline outline{{{{0.5f, 0.5f}, {0.5f, 0}}}, 2};
      const auto add = [&outline](float turn) {
        const float angle = turn * 6.2831853f;
        const glm::vec2 way(std::sin(angle), -std::cos(angle));
        outline.points[outline.count++] = 0.5f + way * (0.5f / std::max(std::abs(way.x), std::abs(way.y)));
      };
      for (const float corner : {0.125f, 0.375f, 0.625f, 0.875f}) {
        if (amount > corner) add(corner);
      }
      add(amount);
      return outline;
    }
  }
  return {};
}

void Image::Draw(Painter& painter, const Affine& toPixels, const Look& above) {
  const float amount = std::clamp(fillAmount, 0.f, 1.f);
  if (fill != Fill::Whole && amount <= 0) return;
  Look look = above;
  look.tint *= ToVector(color);
  look.grey = std::max(look.grey, grey);

  Rect area = Area();
  if (IsPanel()) {
    if (fill == Fill::Horizontal) area.width *= amount;
    return painter.DrawPanel(*ShownPicture(), toPixels, area, look);
  }
  const Affine square = toPixels * Affine::Move(area.Corner()) * Affine::Scale(area.Size());
  if (texture || FillsPlace()) {
    Corners corners = CornersOf({0, 0, 1, 1});
    for (glm::vec2& corner : corners) corner = square * corner;
    painter.list.Add(texture ? texture->Whole() : painter.atlas.White(), corners, Covering(look.tint));
  } else if (ShownPicture()) {
    const glm::vec2 size = painter.pictures.Get(*ShownPicture()).size;
    const glm::vec2 room = area.Size() - 2.f * layout.pad;
    const glm::vec2 shown = size * std::min(room.x / size.x, room.y / size.y);
    const glm::vec2 corner = area.Center() - shown / 2.f;
    painter.DrawIcon(*ShownPicture(), toPixels, {corner.x, corner.y, shown.x, shown.y}, look, ShownPart(fill, amount));
  }
}

void Image::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar.Main("sprite", sprite);
  ar("color", color);
  ar("grey", grey);
  ar("fill", fill);
  ar("fillAmount", fillAmount);
}

}  // namespace morvane::engine
