#pragma once
// Clicks that follow one another quickly at one place are all meant for the page on which the first one fell. What has
// opened or come to light there since cannot have been read yet.
#include <glm/geometric.hpp>
#include <glm/vec2.hpp>
#include <optional>

#include "engine/scene/ref.h"

namespace morvane::engine {

class SceneObject;

// What comes and goes as a whole: a screen, a bar, a notice. None is the world.
using Page = std::optional<Ref<SceneObject>>;

class ClickRun {
 public:
  // Whether a finger that comes down there continues the run.
  bool GoesOn(glm::vec2 at, double now, float dotsPerInch) const {
    return now < end_ && glm::distance(at, at_) < dotsPerInch * (isBehindCurtain_ ? 1 : 0.25f);
  }

  // Whether a finger there is the second half of a slow double click whose first half has opened this page.
  bool IsLateHalf(glm::vec2 at, const Page& page, double now, float dotsPerInch) const {
    return page != page_ && !IsBared(page) && now - taken_ < kSlowPause && glm::distance(at, at_) < dotsPerInch / 4;
  }

  // A new page counts as seen after a second of clicks, and a new scene after a little more. A bared page, which is
  // mostly known, counts sooner.
  bool IsMeantFor(const Page& page, double now) const {
    return page == page_ || now - taken_ >= (IsBared(page) ? kPause : isBehindCurtain_ ? 1.5 : 1);
  }

  void Take(glm::vec2 at, const Page& page, double now) {
    at_ = at;
    page_ = page;
    taken_ = now;
    end_ = now + kPause;
    isBehindCurtain_ = false;
  }
  void Miss(double now) { end_ = now + kPause; }  // one that hit an unread page

  // One that hit the curtain between two scenes. Near the last click the player still means what was there, even if his
  // hand has drifted or is slow. Elsewhere he waits for what comes: his next click there is a first one.
  void HitCurtain(glm::vec2 at, const Page& curtain, double now, float dotsPerInch) {
    if (glm::distance(at, at_) >= dotsPerInch) return;
    Take(at_, curtain, now);
    end_ = now + kSlowPause;
    isBehindCurtain_ = true;
  }

 private:
  // Whether this page has come to light because the last one has closed.
  bool IsBared(const Page& page) const { return page && page_ && !*page_; }

  static constexpr double kPause = 0.35, kSlowPause = 0.6;  // at most, in seconds

  glm::vec2 at_{0};
  Page page_;
  bool isBehindCurtain_ = false;
  double taken_ = -1;  // when its page took the last click
  double end_ = -1;    // a later click begins a new run
};

}  // namespace morvane::engine
