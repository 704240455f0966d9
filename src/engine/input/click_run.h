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
    return now - last_ < kPause && IsBack(at, dotsPerInch);
  }
  // Whether it comes down where the last click was taken.
  bool IsBack(glm::vec2 at, float dotsPerInch) const { return glm::distance(at, at_) < dotsPerInch / 4; }

  // A new page counts as seen after a second of clicks. One that the last page had covered is known, and counts sooner.
  bool IsMeantFor(const Page& page, double now) const {
    const bool isBared = page && page_ && !*page_;
    return page == page_ || now - taken_ >= (isBared ? kPause : 1);
  }

  void Take(glm::vec2 at, const Page& page, double now) {
    at_ = at;
    page_ = page;
    taken_ = last_ = now;
  }
  void Miss(double now) { last_ = now; }  // one that hit an unread page

 private:
  static constexpr double kPause = 0.35;  // at most, in seconds

  glm::vec2 at_{0};
  Page page_;
  double taken_ = -1, last_ = -1;  // the times of the last click that its page took, and of the last one at all
};

}  // namespace morvane::engine
