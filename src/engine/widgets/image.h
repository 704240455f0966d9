#pragma once
// Shows a picture, or a plain colour. Boards, cards, buttons and bars stretch in nine parts; all other pictures keep
// their shape and stand in the middle of their place.
#include <memory>

#include "engine/widgets/widget.h"

namespace morvane::engine {

class Texture;

class Image : public Widget {
 public:
  PictureRef sprite;
  Color color;  // tints the picture; without one it fills the place, unless it is white
  float grey = 0;

  // How much of the picture is shown: from the left, from below, or like the hand of a clock.
  enum class Fill : uint8_t { Whole, Horizontal, Vertical, Radial };
  Fill fill = Fill::Whole;
  float fillAmount = 1;

  // What a camera drew, instead of a picture.
  std::shared_ptr<Texture> texture;

  void Serialize(Archive& ar) override;

 protected:
  Extent ContentWidth() override;
  float ContentHeight(float width) override;
  bool IsBlank() const override;
  void Draw(Painter& painter, const Affine& toPixels, const Look& look) override;
  bool TakesFingers() const override;
  virtual const Picture* ShownPicture() const { return sprite.Get(); }

 private:
  bool IsPanel() const;
  bool FillsPlace() const { return !ShownPicture() && !texture && color != Color(); }
};
EnumNames NamesOf(Image::Fill);

}  // namespace morvane::engine
