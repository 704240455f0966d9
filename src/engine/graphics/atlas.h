#pragma once
// Pictures and letters side by side on a few large textures, so that a whole frame is drawn in a few calls.
// When the pages are full, what was not drawn for long gives way.
#include <memory>
#include <vector>

#include "engine/graphics/draw_list.h"
#include "engine/graphics/pixels.h"
#include "engine/graphics/renderer.h"
#include "engine/graphics/shelf_packer.h"

namespace morvane::engine {

class Atlas {
 public:
  static constexpr int kPageSize = 2048;
  static constexpr int kLargest = kPageSize - 4;  // the longest side of a picture

  explicit Atlas(Renderer& renderer) : renderer_(renderer) {}

  // Where a picture stands. Whoever draws it keeps the spot as long as the atlas lives, and asks `Use` each time.
  class Spot {
   public:
    // With an empty edge of one pixel around the picture: drawn too, it makes turned sides smooth.
    const Patch& Whole() const { return patch_; }

   private:
    friend class Atlas;
    static constexpr int kAway = -1, kNothing = -2;  // a picture without pixels needs no room
    Patch patch_;
    int page_ = kAway;
    glm::ivec2 corner_{0};
    int lastFrame_ = 0;
  };

  // Says whether the picture is still there. If not, put it there again.
  bool Use(Spot& spot) {
    spot.lastFrame_ = frame_;
    return spot.page_ != Spot::kAway;
  }
  void Put(Spot& spot, const Pixels& picture);

  // White, for plain shapes.
  const Patch& White();

  void NextFrame() { ++frame_; }
  // For when the driver has lost its textures, or memory is short.
  void Clear();
  int Pages() const { return static_cast<int>(pages_.size()); }

 private:
  struct Page {
    std::unique_ptr<Texture> texture;
    ShelfPacker packer;
    std::vector<Spot*> spots;
  };
  bool PutOn(int page, Spot& spot, glm::ivec2 size);
  bool FindRoom(Spot& spot, glm::ivec2 size);
  bool Free(int unusedFrames);

  Renderer& renderer_;
  std::vector<Page> pages_;
  Spot white_;
  int frame_ = 0;
};

}  // namespace morvane::engine
