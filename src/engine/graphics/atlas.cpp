#include "engine/graphics/atlas.h"

#include "foundation/base/log.h"

namespace morvane::engine {

static const Logger kLog("Atlas");

static constexpr int kMostPages = 4, kMostPagesInNeed = 8;
static constexpr int kLongUnused = 60 * 60;  // frames: about a minute

bool Atlas::PutOn(int page, Spot& spot, glm::ivec2 size) {
  const std::optional<glm::ivec2> corner = pages_[page].packer.Add(size);
  if (!corner) return false;
  spot.page_ = page;
  spot.corner_ = *corner;
  spot.patch_ = pages_[page].texture->Whole().Part(*corner + 1, *corner + size - 1);
  pages_[page].spots.push_back(&spot);
  return true;
}

// Takes away what was not drawn for so many frames.
bool Atlas::Free(int unusedFrames) {
  bool freed = false;
  for (Page& page : pages_) {
    freed |= std::erase_if(page.spots, [&](Spot* spot) {
               if (frame_ - spot->lastFrame_ < unusedFrames) return false;
               page.packer.Remove(spot->corner_);
               spot->page_ = Spot::kAway;
               spot->patch_ = {};
               return true;
             }) > 0;
  }
  return freed;
}

void Atlas::Clear() {
  ++frame_;
  Free(1);
  pages_.clear();
}

bool Atlas::FindRoom(Spot& spot, glm::ivec2 size) {
  const auto tryPages = [&] {
    for (int page = 0; page < Pages(); ++page) {
      if (PutOn(page, spot, size)) return true;
    }
    return false;
  };
  const auto tryNewPage = [&](int mostPages) {
    auto texture = Pages() < mostPages ? renderer_.MakeTexture({kPageSize, kPageSize}, false) : nullptr;
    if (!texture) return false;
    pages_.push_back({std::move(texture), ShelfPacker({kPageSize, kPageSize}), {}});
    return PutOn(Pages() - 1, spot, size);
  };
  if (tryPages() || (Free(kLongUnused) && tryPages()) || tryNewPage(kMostPages)) return true;
  // Everything gives way but what this frame shows. That may lie so scattered that a large picture needs a new page.
  return (Free(1) && tryPages()) || tryNewPage(kMostPagesInNeed);
}

void Atlas::Put(Spot& spot, const Pixels& picture) {
  spot.lastFrame_ = frame_;
  spot.page_ = Spot::kNothing;
  if (picture.IsEmpty()) return;
  const glm::ivec2 size = picture.size + 4;
  if (!FindRoom(spot, size)) {
    kLog.Error("No room for a picture of " + std::to_string(picture.size.x) + " x " + std::to_string(picture.size.y));
    return;
  }
  Pixels withEdge(size);
  for (int y = 0; y < picture.size.y; ++y) {
    std::copy_n(&picture.argb[static_cast<size_t>(y) * picture.size.x], picture.size.x, &withEdge.At(2, y + 2));
  }
  renderer_.Write(*pages_[spot.page_].texture, spot.corner_, withEdge);
}

const Patch& Atlas::White() {
  if (!Use(white_)) {
    Pixels white({4, 4});
    std::fill(white.argb.begin(), white.argb.end(), ~0u);
    Put(white_, white);
    white_.patch_ = white_.patch_.Part({3, 3}, {3, 3});  // its middle, or plain shapes get soft edges
  }
  return white_.patch_;
}

}  // namespace morvane::engine
