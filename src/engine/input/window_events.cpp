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
  const bool isDown = unseen_ != Unseen::No && SDL_GetGlobalMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
  const bool isReleased = unseen_ == Unseen::Held && !isDown;
  if (unseen_ == Unseen::Released && isDown && SDL_GetMouseFocus()) {
    unseen_ = Unseen::No;
    glm::ivec2 at(0);
    SDL_GetMouseState(&at.x, &at.y);
    Press(kMouse, OnStage(window_, at));
  }
  SDL_Event e;
  while (SDL_PollEvent(&e)) {
    switch (e.type) {
      case SDL_QUIT:
      case SDL_APP_TERMINATING: isClosed = true; break;
      case SDL_APP_LOWMEMORY: isShortOfMemory = true; break;
      case SDL_AUDIODEVICEADDED: hasOtherSpeakers |= !e.adevice.iscapture; break;
      case SDL_AUDIODEVICEREMOVED:
        hasOtherSpeakers |= !e.adevice.iscapture;
        hasLostSpeakers |= !e.adevice.iscapture && e.adevice.which != 0;  // only a device in use has a number
        break;
      case SDL_WINDOWEVENT:
        window_ = e.window.windowID;
        isHidden = SDL_GetWindowFlags(SDL_GetWindowFromID(window_)) & SDL_WINDOW_MINIMIZED;
        isAttended = SDL_GetKeyboardFocus() || SDL_GetMouseFocus();
        if (!SDL_GetMouseFocus()) input_.mouse.reset();
        // From now on another window may be told when the button is released.
        if (e.window.event == SDL_WINDOWEVENT_HIDDEN || e.window.event == SDL_WINDOWEVENT_FOCUS_LOST) {
          input_.LetGo();
          const bool isHeld = SDL_GetMouseState(nullptr, nullptr) & SDL_BUTTON_LMASK;
          if (isHeld && unseen_ == Unseen::No) unseen_ = Unseen::Held;
        }
        break;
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
        if (std::exchange(unseen_, Unseen::No) == Unseen::Released && !isHidden) Press(kMouse, at);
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
      case SDL_FINGERUP: {
        glm::ivec2 window(1);
        SDL_GetWindowSize(SDL_GetWindowFromID(e.tfinger.windowID), &window.x, &window.y);
        const glm::vec2 at = OnStage(e.tfinger.windowID, glm::vec2(e.tfinger.x, e.tfinger.y) * glm::vec2(window));
        const int finger = FingerOf(e.tfinger.fingerId);
        input_.mouse.reset();
        if (e.type == SDL_FINGERDOWN) Press(finger, at);
        if (e.type == SDL_FINGERMOTION) input_.Move(finger, at);
        if (e.type != SDL_FINGERUP) break;
        input_.Lift(finger, at);
        fingers_[static_cast<size_t>(finger - 1)] = -1;
        break;
      }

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
  // Only after the events: when SDL reports the release among them, it reports the next press as well.
  if (isReleased && unseen_ == Unseen::Held) unseen_ = Unseen::Released;
}

}  // namespace morvane::engine
