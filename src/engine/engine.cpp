#include "engine/engine.h"

#include <algorithm>
#include <chrono>
#include <limits>
#include <thread>

#include "engine/scene/guarded.h"

namespace morvane::engine {

static constexpr float kLongestFrame = 1 / 3.f;
static constexpr double kUnseenFrame = 1 / 60.;  // in longer ones things end later, and less is earned
static constexpr int kGlances = 15;              // pictures a second, when the player is not at the window
static constexpr double kSlept = 10;             // seconds without a frame: the computer was suspended

Engine::Engine(const Renderer::Settings& window, AssetStore& content)
    : renderer(window),
      mixer(window.offScreen),
      display(renderer),
      templates(content),
      scenes(world, templates, content),
      pointers_([this](glm::vec2 position) {
        display.LayOut(world);  // much may have gone or come since the last frame was shown
        return display.At(position);
      }),
      events_(renderer, input) {
  display.painter.findPicture = [&content](std::string_view name) { return content.FindPicture(name); };
}

void Engine::Run(const Clock& clock) {
  double last = clock.SteadySeconds(), waited = 0;
  int unseen = 0;
  for (events_.Poll(); !events_.isClosed; events_.Poll()) {
    if (events_.isShortOfMemory) Guarded("engine", "LowMemory", [this] { LowMemory(); });
    if (events_.hasLostSpeakers) mixer.LoseDevice();
    if (events_.hasOtherSpeakers) Guarded("engine", "SpeakersChanged", [this] { SpeakersChanged(); });
    SetPaused(events_.isHidden);
    if (isPaused_) {
      events_.Wait(0.5f);
      last = clock.SteadySeconds();
      continue;
    }
    const double now = clock.SteadySeconds();
    double passed = now - last;
    last = now;
    if (passed > kSlept) {
      WakeUp(passed);
    } else if (waited > kUnseenFrame) {
      // Many desktops take only one picture a second from a window that is out of sight. Its time goes on all the same.
      for (; passed > kUnseenFrame; passed -= kUnseenFrame) Frame(kUnseenFrame, false);
    }
    const bool draws = events_.isAttended || ++unseen >= RateToKeep() / kGlances;
    if (draws) unseen = 0;
    const double begun = clock.SteadySeconds();
    Frame(static_cast<float>(passed), draws);
    const double done = clock.SteadySeconds();
    waited = draws ? renderer.Waited() : 0;
    // A frame that had to wait for the display has kept up with it.
    workload = static_cast<float>((done - begun - waited) / std::max(waited, 1. / RateToKeep()));
    const double spare = 1. / std::max(1, framesPerSecond) - (done - now);
    if (spare > 0.001) std::this_thread::sleep_for(std::chrono::duration<double>(spare));
  }
  SetPaused(true);
}

int Engine::RateToKeep() const { return std::min({60, framesPerSecond, renderer.RefreshRate()}); }

void Engine::SetPaused(bool paused) {
  if (isPaused_ == paused) return;
  isPaused_ = paused;
  mixer.Pause(paused);
  Guarded("engine", "Paused", [&] { Paused(paused); });
}

void Engine::WakeUp(double secondsSlept) {
  slept_ = secondsSlept;
  SetPaused(true);
  slept_ = 0;
  SetPaused(false);
}

void Engine::Frame(float seconds, bool draws) {
  input.BeginFrame();
  pointers_.Send(input, world.time.realNow);
  world.Step(std::min(seconds, kLongestFrame));
  display.LayOut(world);
  pointers_.PointAt(input.mouse && input.Touches().empty() ? display.At(*input.mouse) : nullptr);
  if (draws) {
    display.Draw(world);
    renderer.EndFrame();
  }
  world.EndFrame();
  scenes.EndFrame();
  mixer.Step(world.time.frame);
}

Pixels Engine::TakePicture() {
  display.LayOut(world);
  display.Draw(world, std::numeric_limits<int>::max());
  Pixels picture = renderer.Read();
  renderer.EndFrame();
  return picture;
}

}  // namespace morvane::engine
