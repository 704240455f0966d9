#pragma once
// The engine in one object: window, input, sound, the world of scene objects, and the frame that steps it.
#include <string>

#include "engine/display.h"
#include "engine/graphics/renderer.h"
#include "engine/input/input.h"
#include "engine/input/pointers.h"
#include "engine/input/window_events.h"
#include "engine/scene/world.h"
#include "engine/sound/mixer.h"
#include "engine/templates/scenes.h"
#include "engine/templates/templates.h"
#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/time/clock.h"

namespace morvane::engine {

class Engine : public One<Engine> {
 public:
  // `content` is read by the caller, after the classes of all libraries were added to it and to `templates`.
  Engine(const Renderer::Settings& window, AssetStore& content);

  Renderer renderer;
  Input input;
  Mixer mixer;
  Display display;
  Templates templates;
  World world;
  Scenes scenes;

  // True when the game is left alone and stands still, false when it goes on. It is left when its window is minimised,
  // the computer sleeps, or before it ends. Losing the focus is no pause.
  Signal<bool> Paused;
  Signal<> LowMemory;
  Signal<> SpeakersChanged;

  // Runs frame after frame until the window is closed.
  void Run(const Clock& clock);
  void Close() { events_.isClosed = true; }
  void SetPaused(bool paused);  // the window says it, or the play driver
  // A computer does not announce its sleep. So `Paused` is only called on waking, and `PausedSince` says how late.
  void WakeUp(double secondsSlept);
  double PausedSince() const { return slept_; }
  int framesPerSecond = 60;
  int RateToKeep() const;  // 60 frames a second, or the fewer that are asked for or that the display can show
  // How much of its time the last frame of a window took. Above 1 the computer does not keep up with that rate.
  float workload = 0;

  // One frame. Without a picture it is over much sooner.
  void Frame(float seconds, bool draws = true);
  // How it looks now.
  Pixels TakePicture();

 private:
  Pointers pointers_;
  WindowEvents events_;
  bool isPaused_ = false;
  double slept_ = 0;
};

}  // namespace morvane::engine
