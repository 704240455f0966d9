#pragma once
// What the player does with fingers and keys, as a picture that holds for one frame. The left mouse button is a finger.
// The window reports what happens, or the play driver does.
#include <algorithm>
#include <cstdint>
#include <glm/vec2.hpp>
#include <optional>
#include <vector>

#include "foundation/base/one.h"

namespace morvane::engine {

// Positions are pixels of the stage, to the right and down.
struct Touch {
  enum class Phase : uint8_t { Began, Moved, Stationary, Ended };
  int finger = 0;
  Phase phase = Phase::Began;
  glm::vec2 position{0};
  glm::vec2 movement{0};  // in this frame
  bool isOverInterface = false;
  bool isStray = false;  // meant for something that lay there before, or never lifted: it does not tap
};

// The character that the key writes, as a small letter.
using Key = int32_t;
inline constexpr Key kEscapeKey = 27;  // also the back key of a phone

class Input : public One<Input> {
 public:
  // ---- what happens; to be called at any time between two frames
  void Press(int finger, glm::vec2 at) { events_.push_back({.kind = Event::Press, .finger = finger, .at = at}); }
  void Move(int finger, glm::vec2 to) { events_.push_back({.kind = Event::Move, .finger = finger, .at = to}); }
  void Lift(int finger, glm::vec2 at) { events_.push_back({.kind = Event::Lift, .finger = finger, .at = at}); }
  // All fingers have gone unseen, as when the window is hidden below them. They tap nothing.
  void LetGo() { events_.push_back({.kind = Event::LetGo}); }
  void TurnWheel(glm::vec2 at, float steps) { events_.push_back({.kind = Event::Wheel, .at = at, .steps = steps}); }
  void PressKey(Key key) { events_.push_back({.kind = Event::KeyDown, .key = key}); }
  void ReleaseKey(Key key) { events_.push_back({.kind = Event::KeyUp, .key = key}); }

  // Where the mouse points while it presses nothing; none when it is elsewhere.
  std::optional<glm::vec2> mouse;

  // Takes over what happened since the last frame. A finger begins or ends once in a frame: what follows waits for the
  // next one, so that the quickest tap is seen, where it was.
  void BeginFrame();

  // ---- what holds in this frame
  // A finger that was lifted is still among them, as `Ended`.
  const std::vector<Touch>& Touches() const { return touches_; }
  bool WasPressed(Key key) const;
  bool WasReleased(Key key) const;
  // The wheel pinches: above 1 as if fingers came together. 1 while it stands still or scrolls the interface.
  float WheelPinch() const;
  glm::vec2 WheelPosition() const { return wheelAt_; }

  // A finger that moved less is a tap. On a coarse screen a mouse slips by more than a finger would.
  float DragThreshold() const { return std::max(dotsPerInch * 5 / 160, 8 * pixelsPerPoint); }
  float dotsPerInch = 96;
  float pixelsPerPoint = 1;  // 2 on a desktop that doubles everything: the mouse moves two pixels at once

 private:
  friend class Pointers;
  struct Event {
    enum Kind : uint8_t { Press, Move, Lift, LetGo, Wheel, KeyDown, KeyUp } kind;
    int finger = 0;
    glm::vec2 at{0};
    float steps = 0;
    Key key = 0;
  };
  bool MustWait(const Event& event) const;
  void Take(const Event& event);
  Touch* Find(int finger);

  std::vector<Event> events_, later_;
  std::vector<Touch> touches_;
  std::vector<Event> keys_;
  float wheel_ = 0;
  glm::vec2 wheelAt_{0};
};

}  // namespace morvane::engine
