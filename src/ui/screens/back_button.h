#pragma once
// Who hears the back key: the newest open screen, or else the scene itself.
#include <functional>
#include <memory>
#include <vector>

#include "foundation/base/one.h"
#include "foundation/base/signal.h"

namespace morvane::ui {

class BackButtonStack : public One<BackButtonStack> {
 public:
  [[nodiscard]] Connection AddCallback(std::function<void()> ofScreen);
  [[nodiscard]] Connection SetContextCallback(std::function<void()> ofScene) {
    return context_.Connect(std::move(ofScene));
  }
  // Tutorials keep the player from leaving their screens.
  bool ignoreBackButtonOnScreen = false;

  void Notify();  // the key was pressed

 private:
  struct Handler {
    int id;
    std::function<void()> call;
  };
  struct Handlers {
    std::vector<Handler> all;  // the newest last
    int lastId = 0;
  };
  std::shared_ptr<Handlers> screens_ = std::make_shared<Handlers>();
  Signal<> context_;
};

}  // namespace morvane::ui
