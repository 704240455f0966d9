#pragma once
// Who hears the back key: the newest open screen, or else the scene itself. A layer that covers all menus until it is
// answered, such as a purchase, goes first: what opens below it is not even seen yet.
#include <functional>
#include <memory>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::engine {
class SceneObject;
}

namespace morvane::ui {

class BackButtonStack : public One<BackButtonStack> {
 public:
  [[nodiscard]] Connection AddCallback(std::function<void()> ofScreen) { return Add(0, std::move(ofScreen)); }
  [[nodiscard]] Connection AddCallbackAboveMenus(const SceneObject& on, std::function<void()> ofLayer);
  bool HasLayerAboveMenus() const { return !screens_->all.empty() && screens_->all.back().layer > 0; }
  [[nodiscard]] Connection SetContextCallback(std::function<void()> ofScene) {
    return context_.Connect(std::move(ofScene));
  }
  // Tutorials keep the player from leaving their screens, but not from answering what lies above all.
  bool ignoreBackButtonOnScreen = false;

  void Notify();  // the key was pressed

 private:
  struct Handler {
    int id;
    int layer;  // above the menus, or 0
    std::function<void()> call;
  };
  struct Handlers {
    std::vector<Handler> all;  // the topmost layer last, and in each the newest
    int lastId = 0;
  };
  Connection Add(int layer, std::function<void()> call);

  std::shared_ptr<Handlers> screens_ = std::make_shared<Handlers>();
  Signal<> context_;
};

}  // namespace morvane::ui
