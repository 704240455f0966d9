#include "ui/screens/back_button.h"

#include "foundation/base/log.h"

namespace morvane::ui {

static const Logger kLog("BackButtonStack");

Connection BackButtonStack::AddCallback(std::function<void()> ofScreen) {
  const int id = ++screens_->lastId;
  screens_->all.push_back({id, std::move(ofScreen)});
  kLog.Info("Added screen callback: " + std::to_string(screens_->all.size()));
  return Connection(screens_, id, [](void* handlers, int ended) {
    std::vector<Handler>& all = static_cast<Handlers*>(handlers)->all;
    std::erase_if(all, [ended](const Handler& h) { return h.id == ended; });
    kLog.Info("Removed screen callback: " + std::to_string(all.size()));
  });
}

void BackButtonStack::Notify() {
  if (!screens_->all.empty() && !ignoreBackButtonOnScreen) {
    kLog.Info("Notify back button to screen.");
    const std::function<void()> newest = screens_->all.back().call;  // it may end itself while it runs
    newest();
  } else if (!context_.Empty()) {
    kLog.Info("Notify back button to context.");
    context_();
  } else {
    kLog.Warn("Notify back button called, but no callbacks available.");
  }
}

}  // namespace morvane::ui
