#include "engine/engine.h"

#include <algorithm>
#include <chrono>
#include <limits>
#include <thread>

#include "engine/scene/guarded.h"

namespace morvane::engine {

static constexpr float kLongestFrame = 1 / 3.f;
static constexpr unsigned kFramesPerGlance = 4;  // of a window that the player is not at, one of so many is drawn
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
  double last = clock.SteadySeconds();
  unsigned frames = 0;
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
    if (passed > kSlept) {
      WakeUp(passed);
    } else if (heldBack_ > kLongestFrame) {
      // Many desktops take only one picture a second from a window that is out of sight. Its time goes on all the same.
      for (; passed > kLongestFrame; passed -= kLongestFrame) Frame(kLongestFrame, false);
    }
    Frame(static_cast<float>(passed), events_.isAttended || ++frames % kFramesPerGlance == 0);
    last = now;
    const double worked = clock.SteadySeconds() - now;
    workload = events_.isAttended  // else the desktop may hold its pictures back, which is no work
                   ? static_cast<float>(worked * std::min({60, framesPerSecond, renderer.RefreshRate()}))
                   : 0;
    const double spare = 1. / std::max(1, framesPerSecond) - worked;
    if (spare > 0.001) std::this_thread::sleep_for(std::chrono::duration<double>(spare));
  }
  SetPaused(true);
}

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
  pointers_.Send(input);
  world.Step(std::min(seconds, kLongestFrame));
  display.LayOut(world);
  pointers_.PointAt(input.mouse && input.Touches().empty() ? display.At(*input.mouse) : nullptr);
  heldBack_ = 0;
  if (draws) {
    display.Draw(world);
    const auto drawn = std::chrono::steady_clock::now();
    renderer.EndFrame();
    heldBack_ = std::chrono::duration<double>(std::chrono::steady_clock::now() - drawn).count();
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
