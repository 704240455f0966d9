#pragma once
// The system's own question whether the player would rate the game. This one never asks: what a phone offers takes its
// place.
#include <memory>

#include "foundation/base/one.h"

namespace morvane::services {

// One question, which the system needs a moment to prepare. When it is not ready, or was asked before, nothing happens.
class ReviewFlow {
 public:
  virtual ~ReviewFlow() = default;
  virtual void Launch() = 0;
};

class ReviewManager : public One<ReviewManager> {
 public:
  virtual ~ReviewManager() = default;
  virtual std::shared_ptr<ReviewFlow> PrepareReviewFlow() { return nullptr; }
};

}  // namespace morvane::services
