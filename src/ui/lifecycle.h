#pragma once
// The game as an app: in which scene it is, which balancing holds, and how it is left, comes back and ends.
#include <optional>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/content/main_config.h"
#include "foundation/time/session.h"

namespace morvane::engine {
class Engine;
}

namespace morvane::ui {

// Stored in the records that scenes hand to each other.
enum class SceneMapping : int32_t { Boot = 0, Dungeon = 1, Battle = 2, Summoning = 3, SyncDown = 5, Labyrinth = 6 };
const char* SceneName(SceneMapping state);

class Lifecycle : public One<Lifecycle> {
 public:
  Lifecycle(Engine& engine, const AssetStore& content, Files& files, const Clock& clock);

  // At the end of this frame, while the caller goes on. Mostly called behind the loading screen.
  void SwitchState(SceneMapping state);
  SceneMapping State() const { return state_; }
  Signal<SceneMapping> LifecycleStateSwitch;  // just before: the scene that is there can still clean up

  // The root of all balancing, chosen when it is first asked for.
  const MainConfig& Config();
  void ResetConfig() { selectedConfig_ = nullptr; }  // the server may name another one by now
  void SetMainConfig(const MainConfig& config) { selectedConfig_ = &config; }

  // The player leaves the game or ends it, and comes back. Whoever has something to save listens.
  Signal<> Suspended;
  Signal<> Resumed;
  void Quit();  // by the same way as if the window was closed

  void Start();  // in the first frame

 private:
  void ReportLowMemory();

  Engine& engine_;
  const AssetStore& content_;
  const Clock& clock_;
  SessionTrackingUtil session_;
  const MainConfig* selectedConfig_ = nullptr;
  SceneMapping state_ = SceneMapping::Boot;
  std::optional<double> lastLowMemory_;
  Connection paused_, lowMemory_;
};

}  // namespace morvane::ui
