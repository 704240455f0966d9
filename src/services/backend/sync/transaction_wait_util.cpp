#include "services/backend/sync/transaction_wait_util.h"

namespace morvane::services {

Connection TransactionWaitUtil::AddCallback(uint64_t transactionId, std::function<void()> callback) {
  waiting_.push_back({transactionId, Signal<>()});
  return waiting_.back().done.Connect(std::move(callback));
}

void TransactionWaitUtil::ProcessUpdates(uint64_t acknowledged) {
  std::vector<Signal<>> due;  // a callback may add the next one
  for (auto next = waiting_.rbegin(); next != waiting_.rend(); ++next) {
    if (next->transactionId <= acknowledged) due.push_back(std::move(next->done));
  }
  std::erase_if(waiting_, [](const Waiting& one) { return one.done.Empty(); });
  for (const Signal<>& done : due) done();
}

}  // namespace morvane::services
