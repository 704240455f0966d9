#pragma once
// Asks the player to rate the game, if somebody prepared that (views/common/reviews.h) and it is time for it.
#include <memory>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "services/platform/support/reviews.h"

namespace morvane::views {

class ReviewPrompt final : public Component, public One<ReviewPrompt> {
 public:
  void HandleReviews();

 private:
  void Awake() override;
  Routine Show(std::shared_ptr<ReviewFlow> review);
};

}  // namespace morvane::views
