#pragma once
// What the window and the system tell the game.
#include <cstdint>
#include <vector>

#include "engine/input/input.h"
#include "engine/input/unseen_release.h"

union SDL_Event;
struct SDL_TouchFingerEvent;
struct SDL_WindowEvent;

namespace morvane::engine {

class Renderer;

class WindowEvents {
 public:
  WindowEvents(const Renderer& renderer, Input& input);

  // Takes what happened since the last time. Fingers and keys go to the input.
  void Poll();
  // Sleeps until something happens, or for a while.
  void Wait(float seconds);
  // Brings the window to the front, also a minimised one. May be called from any thread.
  static void AskToShowWindow();

  bool isClosed = false;
  bool isHidden = false;   // minimised; on a phone, in the background
  bool isAttended = true;  // it has the focus, or the pointer is over it
  bool isShortOfMemory = false;
  bool hasOtherSpeakers = false;
  bool hasLostSpeakers = false;  // those that the game was heard through

 private:
  glm::vec2 OnStage(uint32_t window, glm::vec2 at) const;  // from points of the window to pixels of the stage
  bool IsOnStage(glm::vec2 at) const;
  void Press(int finger, glm::vec2 at);
  int FingerOf(int64_t id);
  void PressWhatSdlMissed();
  void Take(const SDL_Event& event);
  void TakeWindow(const SDL_WindowEvent& event);
  void TakeFinger(const SDL_TouchFingerEvent& event);

  const Renderer& renderer_;
  Input& input_;
  uint32_t window_ = 0;
  UnseenRelease unseenRelease_;
  std::vector<int64_t> fingers_;  // those on the screen; the mouse is finger 0, these count from 1
};

}  // namespace morvane::engine
