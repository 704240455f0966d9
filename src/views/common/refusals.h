#pragma once
// Tells the player when his progress could not be stored. Whoever gets a no from `ApplyTransaction` only has to stop:
// the box comes by itself. What he cannot simply do again, such as winning a battle, waits for him:
//
//   RetryUntilStored([fight] { return fight->OnWon(); }, [this] { ShowRewards(); });
#include <deque>
#include <functional>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "ui/screens/screen_controller.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::views {

// `then` runs once `attempt` has answered true: at once, or after "Try again". Both end with the scene.
void RetryUntilStored(std::function<bool()> attempt, std::function<void()> then);

// On a layer of its own above menus and tutorials, in each scene where the player acts.
class RefusalBox final : public Component, public One<RefusalBox> {
 public:
  bool IsOpen() const { return layer_ && layer_->ScreenCount() > 0; }
  void Serialize(Archive& ar) override;

 private:
  friend void RetryUntilStored(std::function<bool()>, std::function<void()>);
  struct Waiting {
    std::function<bool()> attempt;
    std::function<void()> then;
  };
  void Awake() override;
  void Update() override;
  void OnDestroy() override;
  void TryAgain();

  Part<ScreenController> layer_;
  TemplateRef<YesNoMessageBox> refusedBox_, retryBox_;
  bool wasRefused_ = false;
  bool isTelling_ = false;  // until the player has read it
  std::deque<Waiting> waiting_;
};

}  // namespace morvane::views
