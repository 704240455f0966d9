#include "views/common/reviews.h"

#include "foundation/base/context_store.h"
#include "foundation/base/log.h"

namespace morvane::views {

void PrepareReview() {
  LogPlain(LogSeverity::Info, "[ReviewRequestConfig] Preparing Review!");
  ReviewManager* reviews = ReviewManager::Instance();
  ContextConfigStore::Instance()->StoreConfig(ReviewRequestConfig{reviews ? reviews->PrepareReviewFlow() : nullptr});
}

}  // namespace morvane::views
