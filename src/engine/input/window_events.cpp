#include "engine/input/window_events.h"

#include <SDL.h>

#include <algorithm>

#include "engine/graphics/renderer.h"

namespace morvane::engine {

static constexpr int kMouse = 0;

WindowEvents::WindowEvents(const Renderer& renderer, Input& input) : renderer_(renderer), input_(input) {
  SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");  // a finger is not a mouse as well
  SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
  SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");  // the click that brings the focus counts
  float dotsPerInch = 0;
  if (SDL_GetDisplayDPI(0, &dotsPerInch, nullptr, nullptr) == 0 && dotsPerInch > 0) input.dotsPerInch = dotsPerInch;
}

glm::vec2 WindowEvents::OnStage(uint32_t id, glm::vec2 at) const {
  glm::ivec2 points(1), pixels(1);
  if (SDL_Window* window = SDL_GetWindowFromID(id)) {
    SDL_GetWindowSize(window, &points.x, &points.y);
    SDL_GetWindowSizeInPixels(window, &pixels.x, &pixels.y);
  }
  const glm::vec2 scale = glm::vec2(pixels) / glm::vec2(points);
  input_.pixelsPerPoint = scale.x;
  return at * scale - glm::vec2(renderer_.Corner());
}

// The curtains beside the stage hide what lies there, and hear nothing.
bool WindowEvents::IsOnStage(glm::vec2 at) const {
  const glm::vec2 size(renderer_.Size());
  return at.x >= 0 && at.y >= 0 && at.x < size.x && at.y < size.y;
}

void WindowEvents::Press(int finger, glm::vec2 at) {
  if (IsOnStage(at)) input_.Press(finger, at);
}

int WindowEvents::FingerOf(int64_t id) {
  auto finger = std::find(fingers_.begin(), fingers_.end(), id);
  if (finger == fingers_.end()) finger = std::find(fingers_.begin(), fingers_.end(), -1);
  if (finger == fingers_.end()) finger = fingers_.insert(finger, id);
  *finger = id;
  return static_cast<int>(finger - fingers_.begin()) + 1;
}

void WindowEvents::Wait(float seconds) { SDL_WaitEventTimeout(nullptr, static_cast<int>(seconds * 1000)); }

void WindowEvents::AskToShowWindow() {
  SDL_Event wish{.type = SDL_USEREVENT};
  SDL_PushEvent(&wish);
}

void WindowEvents::Poll() {
  isShortOfMemory = hasOtherSpeakers = hasLostSpeakers = false;
  PressWhatSdlMissed();
  SDL_Event event;
  while (SDL_PollEvent(&event)) Take(event);
}

void WindowEvents::PressWhatSdlMissed() {
  if (!unseenRelease_.IsWatching()) return;
  const bool isDown = SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
  if (!unseenRelease_.FindPress(isDown, SDL_GetMouseFocus())) return;
  glm::ivec2 at(0);
  SDL_GetMouseState(&at.x, &at.y);
  Press(kMouse, OnStage(window_, at));
}

void WindowEvents::Take(const SDL_Event& e) {
  switch (e.type) {
    case SDL_QUIT:
    case SDL_APP_TERMINATING: isClosed = true; break;
    case SDL_APP_LOWMEMORY: isShortOfMemory = true; break;
    case SDL_AUDIODEVICEADDED: hasOtherSpeakers |= !e.adevice.iscapture; break;
    case SDL_AUDIODEVICEREMOVED:
      hasOtherSpeakers |= !e.adevice.iscapture;
      hasLostSpeakers |= !e.adevice.iscapture && e.adevice.which != 0;  // only a device in use has a number
      break;
    case SDL_WINDOWEVENT: TakeWindow(e.window); break;
    case SDL_USEREVENT:
      SDL_RestoreWindow(SDL_GetWindowFromID(window_));
      SDL_RaiseWindow(SDL_GetWindowFromID(window_));
      break;

    case SDL_MOUSEBUTTONDOWN:
      if (e.button.button == SDL_BUTTON_LEFT) Press(kMouse, OnStage(e.button.windowID, {e.button.x, e.button.y}));
      break;
    case SDL_MOUSEBUTTONUP: {
      if (e.button.button != SDL_BUTTON_LEFT) break;
      const glm::vec2 at = OnStage(e.button.windowID, {e.button.x, e.button.y});
      if (unseenRelease_.Hear() && !isHidden) Press(kMouse, at);
      input_.Lift(kMouse, at);
      break;
    }
    case SDL_MOUSEMOTION:
      input_.mouse = OnStage(e.motion.windowID, {e.motion.x, e.motion.y});
      input_.Move(kMouse, *input_.mouse);
      break;
    case SDL_MOUSEWHEEL: {
      const glm::vec2 at = OnStage(e.wheel.windowID, {e.wheel.mouseX, e.wheel.mouseY});
      if (IsOnStage(at)) input_.TurnWheel(at, e.wheel.preciseY);
      break;
    }

    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP: TakeFinger(e.tfinger); break;

    case SDL_KEYDOWN:
    case SDL_KEYUP: {
      const Key key = e.key.keysym.sym == SDLK_AC_BACK ? kEscapeKey : e.key.keysym.sym;
      if (e.type == SDL_KEYUP) input_.ReleaseKey(key);
      if (e.type == SDL_KEYDOWN && !e.key.repeat) input_.PressKey(key);
      break;
    }
    default: break;
  }
}

void WindowEvents::TakeWindow(const SDL_WindowEvent& event) {
  window_ = event.windowID;
  isHidden = SDL_GetWindowFlags(SDL_GetWindowFromID(window_)) & SDL_WINDOW_MINIMIZED;
  isAttended = SDL_GetKeyboardFocus() || SDL_GetMouseFocus();
  if (!SDL_GetMouseFocus()) input_.mouse.reset();
  if (event.event != SDL_WINDOWEVENT_HIDDEN && event.event != SDL_WINDOWEVENT_FOCUS_LOST) return;
  input_.LetGo();
  if (SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK) unseenRelease_.Expect();
}

void WindowEvents::TakeFinger(const SDL_TouchFingerEvent& event) {
  glm::ivec2 window(1);
  SDL_GetWindowSize(SDL_GetWindowFromID(event.windowID), &window.x, &window.y);
  const glm::vec2 at = OnStage(event.windowID, glm::vec2(event.x, event.y) * glm::vec2(window));
  const int finger = FingerOf(event.fingerId);
  input_.mouse.reset();
  if (event.type == SDL_FINGERDOWN) Press(finger, at);
  if (event.type == SDL_FINGERMOTION) input_.Move(finger, at);
  if (event.type != SDL_FINGERUP) return;
  input_.Lift(finger, at);
  fingers_[static_cast<size_t>(finger - 1)] = -1;
}

}  // namespace morvane::engine
