#include "engine/graphics/shelf_packer.h"

#include <algorithm>

namespace morvane::engine {

// Shelf heights are multiples of this, so that what leaves is soon replaced.
static constexpr int kRounding = 8;

ShelfPacker::ShelfPacker(glm::ivec2 page) : width_(page.x) { shelves_.push_back({0, page.y, {{0, width_, false}}}); }

std::optional<glm::ivec2> ShelfPacker::Add(glm::ivec2 size) {
  const int height = (size.y + kRounding - 1) / kRounding * kRounding;
  const auto freeSpan = [&](const Shelf& shelf) {
    return std::find_if(shelf.spans.begin(), shelf.spans.end(),
                        [&](const Span& s) { return !s.taken && s.width >= size.x; });
  };

  // The lowest shelf that fits without much waste, else the lowest free stretch of the page.
  const auto find = [&](bool free, int highest) {
    int best = -1;
    for (int i = 0; i < static_cast<int>(shelves_.size()); ++i) {
      const Shelf& s = shelves_[i];
      if (s.IsFree() != free || s.height < size.y || s.height > highest || freeSpan(s) == s.spans.end()) continue;
      if (best < 0 || s.height < shelves_[best].height) best = i;
    }
    return best;
  };
  int found = find(false, height + height / 4);
  if (found < 0) {
    found = find(true, INT32_MAX);
    if (found < 0) found = find(false, INT32_MAX);
    if (found < 0) return std::nullopt;
    Shelf& free = shelves_[found];
    if (free.IsFree() && free.height > height) {
      const Shelf rest{free.y + height, free.height - height, free.spans};
      free.height = height;
      shelves_.insert(shelves_.begin() + found + 1, rest);
    }
  }

  Shelf& shelf = shelves_[found];
  const auto span = shelf.spans.begin() + (freeSpan(shelf) - shelf.spans.cbegin());
  const glm::ivec2 corner{span->x, shelf.y};
  const Span rest{span->x + size.x, span->width - size.x, false};
  *span = {span->x, size.x, true};
  if (rest.width > 0) shelf.spans.insert(span + 1, rest);
  return corner;
}

// Joins a free neighbour to the one at `i`.
template <class List, class IsFree, class Join>
static void JoinFree(List& list, size_t i, IsFree isFree, Join join) {
  if (i + 1 < list.size() && isFree(list[i + 1])) {
    join(list[i], list[i + 1]);
    list.erase(list.begin() + i + 1);
  }
  if (i > 0 && isFree(list[i - 1])) {
    join(list[i - 1], list[i]);
    list.erase(list.begin() + i);
  }
}

void ShelfPacker::Remove(glm::ivec2 corner) {
  for (size_t i = 0; i < shelves_.size(); ++i) {
    Shelf& shelf = shelves_[i];
    if (shelf.y != corner.y) continue;
    for (size_t k = 0; k < shelf.spans.size(); ++k) {
      if (shelf.spans[k].x != corner.x) continue;
      shelf.spans[k].taken = false;
      JoinFree(
          shelf.spans, k, [](const Span& s) { return !s.taken; }, [](Span& a, const Span& b) { a.width += b.width; });
      break;
    }
    if (!shelf.IsFree()) return;
    JoinFree(
        shelves_, i, [](const Shelf& s) { return s.IsFree(); }, [](Shelf& a, const Shelf& b) { a.height += b.height; });
    return;
  }
}

}  // namespace morvane::engine
