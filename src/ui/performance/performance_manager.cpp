#include "ui/performance/performance_manager.h"

#include <algorithm>
#include <numeric>

#include "engine/engine.h"
#include "foundation/base/event_bus.h"
#include "foundation/ports.h"

namespace morvane::ui {

static constexpr float kTooMuch = 4 / 3.f;  // of a frame's time: 45 frames a second in place of 60
static constexpr float kMemory = 2;         // seconds that a workload counts
static constexpr float kSimpler = 10 * 60;  // seconds until a scene is tried again

static const char* ToTrackingName(GraphicsLevel level) {
  switch (level) {
    case GraphicsLevel::Low: return "v1_low";
    case GraphicsLevel::Medium: return "v1_medium";
    case GraphicsLevel::High: return "v1_high";
    default: return "None";
  }
}

void PerformanceManager::SetGraphicsLevel(GraphicsLevel level) {
  if (level < GraphicsLevel::Low || level > GraphicsLevel::High) throw std::invalid_argument("graphicsLevel");
  chosenGraphicsLevel_ = level;
  simplerFor_ = {};
  workload_ = 0;
  if (auto* settings = LocalSettingsManager::Instance()) settings->SetGraphicsLevel(level);
  SyncUserProperties({{"performance_mode", ToTrackingName(level)}});
  Apply(level);
}

void PerformanceManager::Apply(GraphicsLevel level) {
  currentGraphicsLevel_ = level;
  engine_.display.worldScale = ScaleOf(level);
  NotifyAll(GraphicsChangedEvent{level});
}

void PerformanceManager::SetFrameRate(FrameRateLevel level) {
  if (auto* settings = LocalSettingsManager::Instance()) settings->SetFrameRateLevel(level);
  switch (level) {
    case FrameRateLevel::High: engine_.framesPerSecond = engine_.renderer.RefreshRate(); break;
    case FrameRateLevel::Medium: engine_.framesPerSecond = 60; break;
    default: engine_.framesPerSecond = 30; break;
  }
}

float PerformanceManager::GetAverageFPS() const {
  return std::accumulate(frameSamples_.begin(), frameSamples_.end(), 0.f) / static_cast<float>(frameSamples_.size());
}

// The server hears of a slow device, not of each scene that is drawn more simply for a while.
void PerformanceManager::ApplyGraphicsLevelByFrameRate() {
  if (GetAverageFPS() * kTooMuch < static_cast<float>(engine_.RateToKeep())) {
    MakeSceneSimpler();
    SyncUserProperties({{"performance_mode", ToTrackingName(GraphicsLevel::Low)}});
  }
}

// ---- scenes that ask too much

void PerformanceManager::EnterScene(SceneMapping scene) {
  scene_ = static_cast<size_t>(scene);
  workload_ = 0;
  const GraphicsLevel level = simplerFor_.at(scene_) > 0 ? GraphicsLevel::Low : chosenGraphicsLevel_;
  if (level != currentGraphicsLevel_) Apply(level);
}

void PerformanceManager::MakeSceneSimpler() {
  if (currentGraphicsLevel_ <= GraphicsLevel::Low) return;
  simplerFor_[scene_] = kSimpler;
  Apply(GraphicsLevel::Low);
}

bool PerformanceManager::IsAnySceneSimpler() const {
  return std::ranges::any_of(simplerFor_, [](float seconds) { return seconds > 0; });
}

void PerformanceManager::Watch(float realSeconds) {
  const bool wasSimpler = simplerFor_[scene_] > 0;
  for (float& seconds : simplerFor_) seconds -= std::min(seconds, realSeconds);
  if (wasSimpler && simplerFor_[scene_] <= 0) Apply(chosenGraphicsLevel_);
  // A single long frame, in which something was loaded, says little.
  workload_ += (std::min(engine_.workload, 3.f) - workload_) * std::min(1.f, realSeconds / kMemory);
  if (workload_ > kTooMuch) MakeSceneSimpler();
}

void PerformanceManager::Step(float realSeconds) {
  Watch(realSeconds);
  ++frameCounter_;
  elapsedTime_ += realSeconds;
  if (elapsedTime_ <= 1) return;
  if (frameSamples_.size() == kSeconds) frameSamples_.erase(frameSamples_.begin());
  frameSamples_.push_back(std::exchange(frameCounter_, 0));
  elapsedTime_ = std::fmod(elapsedTime_, 1.f);  // one long frame is one sample, not several
}

}  // namespace morvane::ui
