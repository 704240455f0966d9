#pragma once
// The bars of the labyrinth: above the time and the floor, below the ways to its screens and items.
#include "engine/animation/animator.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "views/common/countdown.h"
#include "views/common/hud/navigation.h"

namespace morvane::views {

// Put on a text, it counts down the time of the run.
class LabyrinthTimer final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("timer", timer_); }

 private:
  void Update() override;
  Part<Countdown> timer_;
};

// Screens speak to it as to the bar of the main scene, through the event bus.
class LabyrinthHud final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void Connect(StatefulButton& button, std::function<void()> open);
  void ShowBar(bool show);
  void Select(NavState state);

  Part<SceneObject> topHudContainer_, items_;
  Part<LocalizableText> stageText_;
  Part<Animator> botNavMenuAnimator_;
  Part<StatefulButton> dungeonButton_, labyrinthButton_, heroesButton_, artifactButton_, itemsButton_, gemShopButton_;
  Part<StatefulButton> switchCamera_, phoenixAshButton_, spyGlassButton_;
  BarTaps taps_;
  bool isBarShown_ = false;
};

}  // namespace morvane::views
