#include "engine/widgets/label.h"

#include "foundation/storage/archive.h"

namespace morvane::engine {

void Label::SetText(std::string_view text) {
  if (text != text_) text_ = text;
}

TextLayout& Label::Lines() {
  lines_.Set(*Painter::Instance(), text_, {fontSize, bold, layout.align, outline}, icon_.Get());
  return lines_;
}

int Label::Letters() { return Lines().Letters(); }

Widget::Extent Label::ContentWidth() { return {Lines().Width(), Lines().LongestWord()}; }
float Label::ContentHeight(float width) { return Lines().HeightFor(width); }

glm::vec2 Label::Corner() {
  const glm::vec2 spare = Area().Size() - 2.f * layout.pad;
  return Area().Corner() + layout.pad + glm::vec2(0, (spare.y - Lines().HeightFor(spare.x)) / 2);
}

void Label::Draw(Painter& painter, const Affine& toPixels, const Look& look) {
  if (text_.empty()) return;
  Lines().Draw(painter, toPixels * Affine::Move(Corner()), Area().width - 2 * layout.pad.x, look.tint * ToVector(color),
               visibleLetters);
}

std::string Label::LinkAt(glm::vec2 screenPosition) {
  return std::string(Lines().LinkAt(screenPosition / Painter::Instance()->renderer.Scale() - Corner()));
}

void Label::Serialize(Archive& ar) {
  Widget::Serialize(ar);
  ar("fontSize", fontSize);
  ar("color", color);
  ar("bold", bold);
  ar("outline", outline);
}

}  // namespace morvane::engine
