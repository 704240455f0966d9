#pragma once
// Authored pictures, rasterised for the size in which they are shown and kept on the atlas.
#include <array>
#include <deque>
#include <unordered_map>
#include <vector>

#include "engine/graphics/atlas.h"
#include "engine/graphics/svg_drawing.h"
#include "foundation/content/asset.h"

namespace morvane::foundation {
class AssetStore;
}

namespace morvane::engine {

// Reports the parts of the content's drawings that would be missing or wrong on the screen.
void CheckPictures(AssetStore& content);

// A part of a picture, seen as a square from (0, 0) to (1, 1): all of it, or what an outline encloses. The outline is
// seen from its first point.
struct Outline {
  std::array<glm::vec2, 8> points;
  int count = 0;  // none: all of it
};

class Pictures {
 public:
  explicit Pictures(Atlas& atlas) : atlas_(atlas) {}

  // Its size in units and its joints.
  const Drawing& Get(const Picture& picture) { return Load(picture).drawing; }

  // Copies are drawn over the picture itself: the grey one takes its colours away, the white one mixes it towards any.
  enum class Copy : uint8_t { None, Grey, White };
  // A still picture is made for exactly its size. One that comes nearer or grows is made larger in steps.
  enum class Sharpness : uint8_t { Exact, Steps };
  struct Raster {
    Patch patch;
    Rect area;        // what the patch covers, in units of the picture
    Outline outline;  // without corners in which there is nothing
  };
  // `scale` is the number of pixels for a unit.
  Raster Rasterise(const Picture& picture, int piece, glm::vec2 scale, Sharpness sharpness, Copy copy = Copy::None);

  // When the camera comes nearer, all that it sees grows at once. This is how many pictures are still painted anew in
  // this frame; the others are shown as they were until it is their turn.
  int turns = 0;

 private:
  struct Kept {
    int piece;
    Copy copy;
    glm::ivec2 pixels;  // of the whole picture
    Rect area;
    Outline outline;
    Atlas::Spot spot;
  };
  struct Loaded {
    Drawing drawing;
    Pixels photo;                  // when the file is no drawing
    std::vector<Rect> pieceAreas;  // found when first needed
    std::deque<Kept> kept;         // never moved: the atlas knows the spots
  };
  Loaded& Load(const Picture& picture);
  static Rect AreaOf(Loaded& loaded, int piece);
  Pixels Paint(const Loaded& loaded, const Kept& kept, const Rect& area, glm::ivec2 pixels);
  const Kept* FindOtherSize(Loaded& loaded, const Kept& wanted);

  Atlas& atlas_;
  std::unordered_map<const Picture*, Loaded> loaded_;
  struct {  // mostly the next one asked for is a copy of it
    const Loaded* loaded = nullptr;
    int piece = 0;
    glm::ivec2 pixels{0};
    Pixels painted;
  } last_;
};

}  // namespace morvane::engine
