#include "ui/screens/back_button.h"

#include <algorithm>

#include "engine/scene/scene_object.h"
#include "engine/widgets/canvas.h"
#include "foundation/base/log.h"

namespace morvane::ui {

static const Logger kLog("BackButtonStack");

Connection BackButtonStack::AddCallbackAboveMenus(const SceneObject& on, std::function<void()> ofLayer) {
  const Canvas* layer = on.GetAbove<Canvas>();
  return Add(layer ? layer->order : 0, std::move(ofLayer));
}

Connection BackButtonStack::Add(int layer, std::function<void()> call) {
  const int id = ++screens_->lastId;
  const auto above = std::ranges::upper_bound(screens_->all, layer, {}, &Handler::layer);
  screens_->all.insert(above, {id, layer, std::move(call)});
  kLog.Info("Added screen callback: " + std::to_string(screens_->all.size()));
  return Connection(screens_, id, [](void* handlers, int ended) {
    std::vector<Handler>& all = static_cast<Handlers*>(handlers)->all;
    std::erase_if(all, [ended](const Handler& h) { return h.id == ended; });
    kLog.Info("Removed screen callback: " + std::to_string(all.size()));
  });
}

void BackButtonStack::Notify() {
  if (!screens_->all.empty() && (!ignoreBackButtonOnScreen || HasLayerAboveMenus())) {
    kLog.Info("Notify back button to screen.");
    const std::function<void()> topmost = screens_->all.back().call;  // it may end itself while it runs
    topmost();
  } else if (!context_.Empty()) {
    kLog.Info("Notify back button to context.");
    context_();
  } else {
    kLog.Warn("Notify back button called, but no callbacks available.");
  }
}

}  // namespace morvane::ui
