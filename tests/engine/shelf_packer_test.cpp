// Finding room on a page while pictures come and go.
#include "engine/graphics/shelf_packer.h"

#include <gtest/gtest.h>

#include <random>

namespace morvane::engine {
namespace {

// Puts rectangles of random sizes on a 512 by 512 page and takes some off again, checking each new
// one against the page's edges and against those still there. `placed` mirrors what the packer
// holds, so an Add that succeeds goes with a push and a Remove with an erase. Rectangles that only
// touch do not overlap.
struct Placed {
  glm::ivec2 corner, size;
  bool Overlaps(const Placed& o) const {
    return corner.x < o.corner.x + o.size.x && o.corner.x < corner.x + size.x && corner.y < o.corner.y + o.size.y &&
           o.corner.y < corner.y + size.y;
  }
};

TEST(ShelfPackerTest, NothingOverlapsWhileThingsComeAndGo) {
  constexpr int kSize = 512;
  ShelfPacker packer({kSize, kSize});
  std::mt19937 random(7);
  std::vector<Placed> placed;
  int refused = 0;
  for (int i = 0; i < 20000; ++i) {
    // Two steps in five remove and the others add, so the page fills up until Add refuses, which
    // the test demands at its end.
    if (!placed.empty() && random() % 5 < 2) {
      const size_t which = random() % placed.size();
      packer.Remove(placed[which].corner);
      placed.erase(placed.begin() + which);
      continue;
    }
    const glm::ivec2 size(1 + random() % 90, 1 + random() % 60);
    const auto corner = packer.Add(size);
    if (!corner) {
      ++refused;
      continue;
    }
    const Placed fresh{*corner, size};
    ASSERT_GE(std::min(corner->x, corner->y), 0);
    ASSERT_LE(corner->x + size.x, kSize);
    ASSERT_LE(corner->y + size.y, kSize);
    for (const Placed& other : placed) ASSERT_FALSE(fresh.Overlaps(other)) << "after " << i << " steps";
    placed.push_back(fresh);
  }
  EXPECT_GT(refused, 0);
  EXPECT_GT(placed.size(), 60u);

  for (const Placed& p : placed) packer.Remove(p.corner);
  EXPECT_TRUE(packer.Add({kSize, kSize})) << "room that became free is whole again";
}

}  // namespace
}  // namespace morvane::engine
