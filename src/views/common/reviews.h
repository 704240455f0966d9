#pragma once
// Whoever gives the player a good moment may have him asked to rate the game. The main scene asks when he is back
// there.
#include <memory>

#include "services/platform/support/reviews.h"

namespace morvane::views {

// Waits in the `ContextConfigStore`.
struct ReviewRequestConfig {
  std::shared_ptr<ReviewFlow> reviewFlow;
};

void PrepareReview();

}  // namespace morvane::views
