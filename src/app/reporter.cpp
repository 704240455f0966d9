#include "app/reporter.h"

namespace morvane::app {

static OpenTime TimeOf(const ScreenTimingEntry& screen) { return {screen.name, screen.instanceId, screen.duration}; }

Reporter::Reporter(TelemetryContext& telemetry, UserInterface& ui) {
  telemetry.sources.openScreens = [&ui] {
    std::vector<OpenTime> open;
    std::ranges::transform(ui.screenEvents.GetAllScreenTimings(), std::back_inserter(open), TimeOf);
    return open;
  };
  const auto listen = [this](auto& signal, auto listener) { connections_.push_back(signal.Connect(listener)); };
  listen(ui.screenEvents.ScreenTiming, [&](const ScreenTimingEntry& screen) { telemetry.OnScreenClosed(TimeOf(screen)); });
  listen(ui.lifecycle.LifecycleStateSwitch, [&](SceneMapping scene) { telemetry.OnSceneOpened(SceneName(scene)); });
  listen(ui.lifecycle.Suspended, [&] { telemetry.EndSession(); });
  listen(ui.lifecycle.Resumed, [&] { telemetry.BeginSession(); });
}

}  // namespace morvane::app
