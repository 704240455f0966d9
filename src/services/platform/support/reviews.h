#pragma once
// The system's own question whether the player would rate the game.
#include <functional>
#include <memory>
#include <string>

#include "foundation/base/one.h"
#include "foundation/base/random.h"
#include "foundation/base/signal.h"
#include "foundation/time/clock.h"

namespace morvane::services {

class ReviewSdk {
 public:
  virtual ~ReviewSdk() = default;
  virtual void RequestReview(const std::string& reviewId, std::function<void()> ready) = 0;
  virtual void LaunchReviewFlow(const std::string& reviewId, std::function<void()> launched) = 0;
};

// One question, which the system needs a moment to prepare.
struct ReviewFlow {
  std::string reviewId;
  bool isReady = false;
  DateTime readyUtcDate;
  bool isLaunched = false;
  Signal<> Ready, Launched;
};

class ReviewManager : public One<ReviewManager> {
 public:
  ReviewManager(ReviewSdk& sdk, const Clock& clock, Random& random) : sdk_(sdk), clock_(clock), random_(random) {}

  std::shared_ptr<ReviewFlow> PrepareReviewFlow();
  // Only warns when it is not ready, or was asked before.
  void LaunchReviewFlow(const std::shared_ptr<ReviewFlow>& flow);

 private:
  ReviewSdk& sdk_;
  const Clock& clock_;
  Random& random_;
};

}  // namespace morvane::services
