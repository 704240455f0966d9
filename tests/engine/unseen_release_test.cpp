// A mouse button that is let go while the window cannot see it.
#include "engine/input/unseen_release.h"

#include <gtest/gtest.h>

#include <string>

namespace morvane::engine {
namespace {

// Each letter is a frame in which the button is down over the window, down beside it (b), up, or up with a release that
// SDL reports (r). The answer marks the frames in which a press is found.
std::string Play(const std::string& frames) {
  UnseenRelease release;
  release.Expect();
  std::string found;
  for (const char frame : frames) {
    const bool isPressed = release.FindPress(frame == 'd' || frame == 'b', frame != 'b');
    const bool isClicked = frame == 'r' && release.Hear();
    found += isPressed || isClicked ? '!' : '.';
  }
  return found;
}

TEST(UnseenRelease, TheNextPressIsFoundOnce) {
  EXPECT_EQ(Play("ddudddrdr"), "...!.....");
  EXPECT_EQ(Play("dduur"), "....!") << "a click that is over before the next frame";
  EXPECT_EQ(Play("ddrdrur"), ".......") << "SDL has heard of the release";
  EXPECT_EQ(Play("dubbud"), ".....!") << "presses beside the window are not meant for the game";
}

}  // namespace
}  // namespace morvane::engine
