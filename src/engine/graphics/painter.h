#pragma once
// Draws pictures, panels, letters and plain shapes: all that a frame is made of ends up in its list, in order.
#include <array>
#include <functional>
#include <span>
#include <string_view>

#include "engine/geometry/affine.h"
#include "engine/geometry/motion.h"
#include "engine/graphics/atlas.h"
#include "engine/graphics/draw_list.h"
#include "engine/graphics/font.h"
#include "engine/graphics/pictures.h"
#include "engine/graphics/renderer.h"
#include "foundation/base/one.h"

namespace morvane::engine {

// What happens to the colours of a picture.
struct Look {
  glm::vec4 tint{1};  // multiplied; the last part is the opacity
  float grey = 0;     // 1 takes all colour away
  glm::vec4 mix{0};   // a colour, and in the last part how far the picture goes towards it: fog, or the flash of a hit
  float glow = 0;     // such a share of its own colours is added

  Look Mixed(glm::vec4 with) const;
};

class Painter : public One<Painter> {
 public:
  explicit Painter(Renderer& renderer);

  Renderer& renderer;
  Atlas atlas;
  Pictures pictures;
  Font regular, bold;
  DrawList list;

  // Finds the pictures that stand in texts by their names.
  std::function<const Picture*(std::string_view name)> findPicture = [](std::string_view) { return nullptr; };

  // ---- in the world: `toPixels` leads from the picture's units to the screen. Limbs turn about their joints.
  void DrawPicture(const Picture& picture, const Affine& toPixels, const Look& look,
                   std::span<const Motion::Limb> limbs = {});

  // ---- in the interface: `toPixels` leads from points to the screen, and the picture fills its place.
  void DrawIcon(const Picture& picture, const Affine& toPixels, const Rect& place, const Look& look,
                const Outline& outline = {});
  // It is cut at thirds: the corners keep their size while the rest stretches.
  void DrawPanel(const Picture& picture, const Affine& toPixels, const Rect& place, const Look& look);

  void Fill(const Corners& corners, glm::vec4 color);
  void Fade(const Corners& corners, const std::array<glm::vec4, 4>& colors);  // from corner to corner
  // Soft round spots that fade towards their edge.
  const Patch& SoftLight();
  const Patch& SoftShadow();

  // Whether points lie on whole pixels: nothing moves, turns or grows just now.
  bool Rests(const Affine& toPixels) const;

 private:
  struct Piece {
    const Picture& picture;
    int number;
    glm::vec2 scale;  // pixels for a unit
    Pictures::Sharpness sharpness;
  };
  void DrawNineParts(const Patch& patch, const Affine& toPixels, const Rect& place, Ink ink);
  void DrawCopies(const Piece& piece, const Affine& toPixels, const Look& look, const Outline& part);

  Atlas::Spot softLight_, softShadow_;
  std::vector<Affine> joints_;
};

}  // namespace morvane::engine
