#pragma once
// A stage without a display, for tests that look at what is drawn on it.
#include <gtest/gtest.h>

#include <map>
#include <memory>
#include <string>

#include "engine/graphics/painter.h"

#ifdef __SANITIZE_ADDRESS__
#include <sanitizer/lsan_interface.h>
#endif

namespace morvane::engine {

// All pictures are found by their path below content/pictures/.
class TestPictures {
 public:
  const Picture& Get(const std::string& path) {
    std::unique_ptr<Picture>& picture = pictures_[path];
    if (!picture) {
      picture = std::make_unique<Picture>();
      picture->path = path.starts_with('/') ? path : "content/pictures/" + path + ".svg";
    }
    return *picture;
  }

 private:
  std::map<std::string, std::unique_ptr<Picture>> pictures_;
};

// The graphics driver leaks a little. The sanitizer only overlooks that while the driver is loaded, so it looks now.
struct LeakCheck {
#ifdef __SANITIZE_ADDRESS__
  ~LeakCheck() {
    __lsan_do_leak_check();
    __lsan_disable();
  }
#endif
};

struct ScreenTest : testing::Test {
  // What the painter's list holds, drawn on `kNight`.
  Pixels Show() {
    renderer.BeginFrame();
    renderer.Draw(painter.list);
    painter.list.Clear();
    Pixels pixels = renderer.Read();
    renderer.EndFrame();
    painter.atlas.NextFrame();
    return pixels;
  }

  TestPictures pictures;
  Renderer renderer{{.size = {540, 960}, .offScreen = true}};
  Painter painter{renderer};
  LeakCheck leakCheck;
};

inline constexpr uint32_t kNight = 0xff141a2e;

// How far two colours are apart, by the part that differs most.
inline int Distance(uint32_t a, uint32_t b) {
  int most = 0;
  for (int shift = 0; shift < 24; shift += 8) {
    most = std::max(most, std::abs(static_cast<int>(a >> shift & 255) - static_cast<int>(b >> shift & 255)));
  }
  return most;
}

}  // namespace morvane::engine
