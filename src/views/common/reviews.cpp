#include "views/common/reviews.h"

#include "foundation/base/context_store.h"
#include "foundation/base/log.h"

namespace morvane::views {

void PrepareReview() {
  LogPlain(LogSeverity::Info, "[ReviewRequestConfig] Preparing Review!");
  ContextConfigStore::Instance()->StoreConfig(ReviewRequestConfig{ReviewManager::Instance()->PrepareReviewFlow()});
}

}  // namespace morvane::views
