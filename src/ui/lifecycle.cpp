#include "ui/lifecycle.h"

#include <stdexcept>

#include "engine/engine.h"
#include "foundation/ports.h"

namespace morvane::ui {

const char* SceneName(SceneMapping state) {
  switch (state) {
    case SceneMapping::Boot: return "boot";
    case SceneMapping::Dungeon: return "dungeon_v2";
    case SceneMapping::Battle: return "battle";
    case SceneMapping::Summoning: return "summoning_v2";
    case SceneMapping::SyncDown: return "syncDown";
    case SceneMapping::Labyrinth: return "labyrinth";
  }
  throw std::logic_error("no scene has the number " + std::to_string(static_cast<int32_t>(state)));
}

Lifecycle::Lifecycle(Engine& engine, const AssetStore& content, Files& files, const Clock& clock)
    : engine_(engine), content_(content), clock_(clock), session_(files, clock) {
  paused_ = engine.Paused.Connect([this](bool isPaused) {
    if (isPaused) {
      session_.OnSessionEnd(TimeSpan::FromSeconds(engine_.PausedSince()));
      Suspended();
    } else {
      session_.OnSessionStart();
      Resumed();
    }
  });
  lowMemory_ = engine.LowMemory.Connect([this] { ReportLowMemory(); });
}

void Lifecycle::Start() { session_.OnSessionStart(); }

void Lifecycle::SwitchState(SceneMapping state) {
  const char* name = SceneName(state);
  LifecycleStateSwitch(state);
  engine_.scenes.Load(name);
  state_ = state;
}

const MainConfig& Lifecycle::Config() {
  if (!selectedConfig_) selectedConfig_ = ChooseMainConfig(content_);
  if (!selectedConfig_) throw std::logic_error("the content has no main_config");
  return *selectedConfig_;
}

void Lifecycle::Quit() { engine_.Close(); }

void Lifecycle::ReportLowMemory() {
  const double now = clock_.SteadySeconds();
  if (lastLowMemory_ && now - *lastLowMemory_ < 600) return;
  lastLowMemory_ = now;
  TrackEvent("lowMemory");
}

}  // namespace morvane::ui
