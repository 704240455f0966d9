// The dungeon as a whole beside a small picture of it. When it looks better on purpose, copy the new picture over the
// old one: the test says where it is.
#include "dungeon_scene.h"

#include <fstream>
#include <iterator>

#include "engine/stage/stage.h"
#include "screen.h"

namespace morvane::engine {
namespace {

TEST_F(ScreenTest, TheDungeonLooksAsItShould) {
  World world;
  DungeonScene dungeon(world);
  Stage(painter).Draw(dungeon.root, *dungeon.camera);
  const Pixels shown = Show();
  const Pixels small = Shrunk(shown, {54, 96});

  std::ifstream file("tests/engine/dungeon.png", std::ios::binary);
  const Pixels expected = ReadPicture(std::string((std::istreambuf_iterator<char>(file)), {}));
  size_t different = expected.size == small.size ? 0 : small.argb.size();
  for (size_t i = 0; i < small.argb.size() && expected.size == small.size; ++i) {
    different += Distance(small.argb[i], expected.argb[i]) > 12;
  }
  if (different <= 50) return;

  SavePng(shown, "build/dungeon_large.png");
  SavePng(small, "build/dungeon.png");
  ADD_FAILURE() << different << " of " << small.argb.size()
                << " spots look different: see build/dungeon.png and build/dungeon_large.png";
}

TEST_F(ScreenTest, ABackdropThatStandsStillIsCopiedAndLooksTheSame) {
  World world;
  DungeonScene dungeon(world);
  Stage stage(painter);
  Backdrop backdrop;
  for (int place = 0; place < 2; ++place) {
    dungeon.root.place.position.x += 1;
    for (int frame = 0; frame < 9; ++frame) {
      painter.list.Clear();
      stage.Draw(dungeon.root, *dungeon.camera, &backdrop);
    }
    const size_t fewer = painter.list.Vertices().size();
    const Pixels copied = Show();
    stage.Draw(dungeon.root, *dungeon.camera);
    EXPECT_LT(fewer, painter.list.Vertices().size());
    const Pixels painted = Show();
    size_t different = 0;  // a few pixels on edges fall to the other side
    for (size_t i = 0; i < painted.argb.size(); ++i) different += Distance(copied.argb[i], painted.argb[i]) > 4;
    EXPECT_LT(different, painted.argb.size() / 1000);
  }
}

}  // namespace
}  // namespace morvane::engine
