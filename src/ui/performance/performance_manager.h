#pragma once
// How much the game asks of the device: three levels of graphics, three frame rates, and whether it keeps up. Where it
// does not, that scene is drawn at the lowest level for a while, and then tried again as the player has chosen.
#include <array>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/storage/archive.h"
#include "foundation/storage/settings.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::ui {

enum class SceneMapping : int32_t;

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
  // The scale at which interface cameras draw before their picture is stretched. Only the player's choice counts.
  float RenderScale() const { return ScaleOf(chosenGraphicsLevel_); }

  void EnterScene(SceneMapping scene);
  bool IsAnySceneSimpler() const;

  // Frames in each of the last ten seconds.
  void ResetFrameSamples() { frameSamples_.clear(); }
  float GetAverageFPS() const;  // not a number without samples
  void ApplyGraphicsLevelByFrameRate();

  void Step(float realSeconds);

 private:
  static float ScaleOf(GraphicsLevel level) { return level == GraphicsLevel::Low ? 0.6f : 1; }
  void Apply(GraphicsLevel level);
  void MakeSceneSimpler();
  void Watch(float realSeconds);

  static constexpr size_t kSeconds = 10;

  Engine& engine_;
  GraphicsLevel currentGraphicsLevel_ = GraphicsLevel::None;
  GraphicsLevel chosenGraphicsLevel_ = GraphicsLevel::None;
  size_t scene_ = 0;
  std::array<float, 8> simplerFor_{};  // seconds, for each scene
  float workload_ = 0;                 // of the last seconds
  int32_t frameCounter_ = 0;
  float elapsedTime_ = 0;
  std::vector<int32_t> frameSamples_;  // the oldest first
};

}  // namespace morvane::ui
