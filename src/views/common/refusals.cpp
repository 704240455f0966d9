#include "views/common/refusals.h"

#include "engine/scene/scene_object.h"
#include "foundation/base/context_store.h"
#include "gamestate/database/transaction_db_manager.h"

namespace morvane::views {

void RetryUntilStored(std::function<bool()> attempt, std::function<void()> then) {
  if (attempt()) return then();
  if (RefusalBox* box = RefusalBox::Instance()) box->waiting_.push_back({std::move(attempt), std::move(then)});
}

// A refusal whose box the player had not read when its scene ended. The next scene tells of it.
struct UntoldRefusal {};

void RefusalBox::Awake() {
  if (auto* db = TransactionDBManager::Instance()) Listen(db->Refused, [this] { wasRefused_ = true; });
  ContextConfigStore& records = *ContextConfigStore::Instance();
  wasRefused_ = records.GetConfig<UntoldRefusal>() != nullptr;
  records.ClearConfig<UntoldRefusal>();
}

void RefusalBox::OnDestroy() {
  if ((wasRefused_ || isTelling_) && waiting_.empty()) ContextConfigStore::Instance()->StoreConfig(UntoldRefusal{});
}

// One box speaks for all that is refused while it stands.
void RefusalBox::Update() {
  const bool wasRefused = std::exchange(wasRefused_, false);
  if (!wasRefused && waiting_.empty()) return;
  if (layer_->ScreenCount() > 0) return;
  if (!waiting_.empty()) return layer_->PushScreen(retryBox_, {}, [this](ScreenResult) { TryAgain(); });
  isTelling_ = true;
  layer_->PushScreen(refusedBox_, {}, [this](ScreenResult) { isTelling_ = false; });
}

void RefusalBox::TryAgain() {
  while (!waiting_.empty() && waiting_.front().attempt()) {
    const std::function<void()> then = std::move(waiting_.front().then);
    waiting_.pop_front();
    then();
  }
}

void RefusalBox::Serialize(Archive& ar) {
  ar("layer", layer_);
  ar("refusedBox", refusedBox_);
  ar("retryBox", retryBox_);
}

}  // namespace morvane::views
