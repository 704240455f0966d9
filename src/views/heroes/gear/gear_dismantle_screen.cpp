#include "views/heroes/gear/gear_dismantle_screen.h"

#include "foundation/ports.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenGearDismantle(GearRef item, std::function<void(bool)> closed) {
  Menu().PushScreen(HeroScreens().gearDismantleSingleScreen, {std::move(item)}, std::move(closed));
}

// Filled only once: when the question on top of it closes, the item may be gone.
void GearDismantleSingleScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(dismantleButton_->Clicked, [this] { Ask(); });
  gearCard_->OnShow(config.gearData);
  rewards_.Show(rewardPrefab_, *rewardContainer_, GetRewardForDismiss(Rules().gear, {config.gearData}));
}

void GearDismantleSingleScreen::Ask() {
  if (!IsDear(Rules().gear, *config.gearData)) return Dismantle();
  Menu().PushScreen(question_, {}, [this](ScreenResult answer) {
    if (answer == ScreenResult::Yes) Dismantle();
  });
}

void GearDismantleSingleScreen::Dismantle() {
  if (!DismantleGear(Rules().gear, {config.gearData})) return;
  TrackEvent("gearDismiss/single");
  rewards_.PlayFx();
  Close(true);
}

void GearDismantleSingleScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  gearCard_->OnHide();
  rewards_.Clear();
}

void GearDismantleSingleScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("gearCard", gearCard_);
  ar("dismantleButton", dismantleButton_);
  ar("rewardPrefab", rewardPrefab_);
  ar("rewardContainer", rewardContainer_);
  ar("question", question_);
}

}  // namespace morvane::views
