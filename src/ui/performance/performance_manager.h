#pragma once
// How much the game asks of the device: three levels of graphics, three frame rates, and whether it keeps up.
#include <vector>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/settings.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::ui {

struct GraphicsChangedEvent {
  GraphicsLevel graphicsLevel;
};

class PerformanceManager : public One<PerformanceManager> {
 public:
  explicit PerformanceManager(Engine& engine) : engine_(engine) { frameSamples_.reserve(kSeconds); }

  // Both are stored as the player's choice.
  void SetGraphicsLevel(GraphicsLevel level);
  void SetFrameRate(FrameRateLevel level);
  GraphicsLevel CurrentGraphicsLevel() const { return currentGraphicsLevel_; }
  // Everything that cameras see is drawn so much smaller, and stretched.
  float RenderScale() const;

  // Frames in each of the last ten seconds.
  void ResetFrameSamples() { frameSamples_.clear(); }
  float GetAverageFPS() const;  // not a number without samples
  void ApplyGraphicsLevelByFrameRate();

  void Step(float realSeconds);

 private:
  static constexpr size_t kSeconds = 10;

  Engine& engine_;
  GraphicsLevel currentGraphicsLevel_ = GraphicsLevel::None;
  int32_t frameCounter_ = 0;
  float elapsedTime_ = 0;
  std::vector<int32_t> frameSamples_;  // the oldest first
};

}  // namespace morvane::ui
