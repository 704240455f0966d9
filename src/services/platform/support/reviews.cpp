#include "services/platform/support/reviews.h"

#include "foundation/base/log.h"

namespace morvane::services {

static const Logger kLog("ReviewManager");

std::shared_ptr<ReviewFlow> ReviewManager::PrepareReviewFlow() {
  const auto flow = std::make_shared<ReviewFlow>();
  flow->reviewId = random_.Guid();
  sdk_.RequestReview(flow->reviewId, [this, flow] {
    flow->isReady = true;
    flow->readyUtcDate = clock_.UtcNow();
    flow->Ready();
  });
  return flow;
}

void ReviewManager::LaunchReviewFlow(const std::shared_ptr<ReviewFlow>& flow) {
  if (!flow->isReady) return kLog.Warn("Review Flow is not ready!");
  if (flow->isLaunched) return kLog.Warn("Review Flow already launched!");
  sdk_.LaunchReviewFlow(flow->reviewId, [flow] {
    flow->isLaunched = true;
    flow->Launched();
  });
}

}  // namespace morvane::services
