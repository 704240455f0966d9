#include "ui/performance/performance_manager.h"

#include <numeric>

#include "engine/engine.h"
#include "foundation/base/event_bus.h"
#include "foundation/ports.h"

namespace morvane::ui {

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
  currentGraphicsLevel_ = level;
  engine_.display.worldScale = RenderScale();
  if (auto* settings = LocalSettingsManager::Instance()) settings->SetGraphicsLevel(level);
  SyncUserProperties({{"performance_mode", ToTrackingName(level)}});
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

float PerformanceManager::RenderScale() const { return currentGraphicsLevel_ == GraphicsLevel::Low ? 0.6f : 1; }

float PerformanceManager::GetAverageFPS() const {
  return std::accumulate(frameSamples_.begin(), frameSamples_.end(), 0.f) / static_cast<float>(frameSamples_.size());
}

void PerformanceManager::ApplyGraphicsLevelByFrameRate() {
  if (GetAverageFPS() < 45) SetGraphicsLevel(GraphicsLevel::Low);
}

void PerformanceManager::Step(float realSeconds) {
  ++frameCounter_;
  elapsedTime_ += realSeconds;
  if (elapsedTime_ <= 1) return;
  if (frameSamples_.size() == kSeconds) frameSamples_.erase(frameSamples_.begin());
  frameSamples_.push_back(std::exchange(frameCounter_, 0));
  elapsedTime_ = std::fmod(elapsedTime_, 1.f);  // one long frame is one sample, not several
}

}  // namespace morvane::ui
