#pragma once
// The labyrinth's door in the village: whether a run begins, goes on or is complete, and how long it has.
#include <string>

#include "ui/controls/button.h"
#include "ui/screens/screen.h"
#include "views/common/countdown.h"

namespace morvane::rules {
struct LabyrinthInstanceConfig;
}

namespace morvane::views {

class LabyrinthEnterCard final : public Component {
 public:
  void OnShow();
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;

  std::string labyrinthId_;
  Part<SceneObject> remainingTimeContainer_, startAdventure_, continueAdventure_, completeAdventure_;
  Part<Countdown> remainingTime_, timeToNext_;
  Part<StatefulButton> enterBtn_;
  const LabyrinthInstanceConfig* labyrinth_ = nullptr;  // null while it cannot be entered
  bool isChestLeft_ = false;                            // which waits also when the time is over
  bool isComplete_ = false;                             // the chest is open, and the next run has not begun
};

class LabyrinthScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<LabyrinthEnterCard> labyrinthCard_;
};

}  // namespace morvane::views
