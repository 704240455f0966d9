#pragma once
// Shows a text. See text_layout.h for what can be marked in it.
#include <string>

#include "engine/graphics/text_layout.h"
#include "engine/widgets/widget.h"

namespace morvane::engine {

class Label : public Widget {
 public:
  float fontSize = 18;
  bool bold = false;
  float outline = 0;  // points; texts over the world have 2
  Color color;

  // Costs nothing when it is the same as before.
  void SetText(std::string_view text);
  const std::string& Text() const { return text_; }
  // The picture for <sprite>.
  void SetIcon(PictureRef icon) { icon_ = icon; }

  // How many letters are shown, all below 0. Pictures count as letters.
  int visibleLetters = -1;
  int Letters();
  TextLayout& Lines();
  // The link under a place on the screen, in pixels; "" when there is none.
  std::string LinkAt(glm::vec2 screenPosition);

  void Serialize(Archive& ar) override;

 protected:
  Extent ContentWidth() override;
  float ContentHeight(float width) override;
  bool IsBlank() const override { return text_.empty(); }
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) override;

 private:
  glm::vec2 Corner();  // of the text, which stands in the middle when its place is too high

  std::string text_;
  PictureRef icon_;
  TextLayout lines_;
};

}  // namespace morvane::engine
