#pragma once
// Clicks that follow one another quickly at one place are all meant for the page on which the first one fell. What has
// opened there since, or come to light, nobody has read yet.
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
  // Whether a finger that comes down there makes the next one.
  bool GoesOn(glm::vec2 at, double now, float dotsPerInch) const {
    return now - last_ < kPause && glm::distance(at, at_) < dotsPerInch / 4;
  }

  // After a second even who clicks on and on has seen a new page. One that was bared he may want to close, too.
  bool IsMeantFor(const Page& page, double now) const {
    const bool isBared = page && page_ && !*page_;
    return page == page_ || now - taken_ >= (isBared ? kPause : 1);
  }

  void Take(glm::vec2 at, const Page& page, double now) {
    at_ = at;
    page_ = page;
    taken_ = last_ = now;
  }
  void Miss(double now) { last_ = now; }  // it was not meant for what lay there

 private:
  static constexpr double kPause = 0.35;  // at most, in seconds

  glm::vec2 at_{0};
  Page page_;
  double taken_ = -1, last_ = -1;  // when its page took one, and when one came at all
};

}  // namespace morvane::engine
