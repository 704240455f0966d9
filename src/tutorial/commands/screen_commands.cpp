#include "tutorial/commands/screen_commands.h"

#include "rules/dungeon/game_rules.h"
#include "ui/guidance/tutorial_screen.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"
#include "views/common/money/rewards.h"

namespace morvane::tutorial {

static ScreenController& Layer() { return *ScreenController::TutorialInstance(); }

// ---- the guide

void WaitForTutorialDialog::OnEnter(StateMachineContext&) {
  isPressed_ = !screen;
  if (!screen) return;
  clicked_ = UIManager::Instance()->ButtonClicked.Connect([this](const std::string& id) { Hear(id); });
  block_ = TutorialUIManager::Instance()->BlockButtons();  // its panel may have to wait for another one to go
  Layer().PushScreen(screen);
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = true;
}

void WaitForTutorialDialog::Hear(const std::string& clickedId) {
  const auto* shown = dynamic_cast<const TutorialScreen*>(Layer().GetCurrentScreen());
  if (!shown || shown->Object().origin != screen.Get() || clickedId != shown->InterfaceId()) return;
  isPressed_ = true;
  Layer().PopScreen(screen);
}

void WaitForTutorialDialog::OnExit(StateMachineContext&) {
  clicked_.End();
  if (screen) Layer().PopScreen(screen);
  TutorialUIManager::Instance()->UnblockButtons(block_);
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = false;
}

void PushTutorialScreenCmd::Update(StateMachineContext&) {
  if (screen) Layer().PushScreen(screen);
}

// A quick player is done before the panel has even come.
void PopTutorialScreenCmd::Update(StateMachineContext&) {
  if (!Layer().CancelWaitingScreen()) Layer().PopTopScreen();
}

// ---- rewards

void ShowRewardScreenCmd::OnEnter(StateMachineContext&) {
  if (!rewardScreen) return;
  *isClosed_ = false;
  RewardsContainer rewards = rewardConfig ? Rules().CreateRewards(*rewardConfig) : RewardsContainer();
  Layer().PushScreen(rewardScreen, {std::move(rewards)}, [isClosed = isClosed_] { *isClosed = true; });
}

// ---- records

void WaitForTutorialDialog::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 3, "WaitForTutorialDialog");
  if (version >= 1) ar.Main("screen", screen);
  if (std::vector<int32_t> dropped; version == 2) ar("dropped", dropped);
}

void PushTutorialScreenCmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "PushTutorialScreenCmd", 2)) ar.Main("screen", screen);
}

void PopTutorialScreenCmd::Serialize(Archive& ar) { StoredVersion(ar, 1, "PopTutorialScreenCmd"); }

void ShowRewardScreenCmd::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("rewardScreen", rewardScreen);
  ar("rewardConfig", rewardConfig);
}

}  // namespace morvane::tutorial
