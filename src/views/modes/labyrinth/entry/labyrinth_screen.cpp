#include "views/modes/labyrinth/entry/labyrinth_screen.h"

#include "foundation/base/context_store.h"
#include "rules/dungeon/game_rules.h"
#include "rules/modes/labyrinth/run/labyrinth_run.h"
#include "views/battle/launcher.h"
#include "views/common/hud/navigation.h"
#include "views/modes/labyrinth/handover.h"

namespace morvane::views {

void LabyrinthEnterCard::Awake() {
  const auto enter = [this] {
    ContextConfigStore::Instance()->StoreConfig(WayBack(DungeonReturnConfig::ReturnType::VillageLabyrinth));
    EnterLabyrinth(labyrinthId_);
  };
  Listen(enterBtn_->Clicked, enter);
  Listen(enterBtn_->DisabledClicked, enter);  // a finished floor may still be looked at
}

void LabyrinthEnterCard::OnShow() {
  const GameRules& game = Rules();
  const auto& config = game.Section<LabyrinthConfig>();
  labyrinth_ = config.IsUnlocked(game.db.Live()) ? config.GetConfig(labyrinthId_) : nullptr;
  enterBtn_->Object().SetActive(labyrinth_);
  remainingTimeContainer_->SetActive(labyrinth_);
  isComplete_ = labyrinth_ && LabyrinthRun(game, *labyrinth_).IsFinished();
  isChestLeft_ = labyrinth_ && LabyrinthRun(game, *labyrinth_).NextStep() == LabyrinthStep::FloorReward;
  Update();
}

void LabyrinthEnterCard::Update() {
  if (!labyrinth_) return;
  const GameRules& game = Rules();
  const DateTime now = game.clock.UtcNow();
  const bool hasTime = labyrinth_->CanBeContinued(game.db.Live(), now);
  const bool goesOn = hasTime || isChestLeft_;
  startAdventure_->SetActive(!goesOn);
  continueAdventure_->SetActive(goesOn && !isComplete_);
  completeAdventure_->SetActive(goesOn && isComplete_);
  enterBtn_->SetState(!goesOn || !isComplete_);
  remainingTimeContainer_->SetActive(hasTime || !isChestLeft_);
  const TimeSpan left = labyrinth_->GetRemainingTimeSpan(game.db.Live(), now);
  remainingTime_->Show(left);
  remainingTime_->Object().SetActive(!goesOn || !isComplete_);
  timeToNext_->Show(left);
  timeToNext_->Object().SetActive(goesOn && isComplete_);
}

void LabyrinthEnterCard::Serialize(Archive& ar) {
  ar("labyrinthId", labyrinthId_);
  ar("remainingTimeContainer", remainingTimeContainer_);
  ar("startAdventure", startAdventure_);
  ar("continueAdventure", continueAdventure_);
  ar("completeAdventure", completeAdventure_);
  ar("remainingTime", remainingTime_);
  ar("timeToNext", timeToNext_);
  ar("enterBtn", enterBtn_);
}

void LabyrinthScreen::OnShow(bool) {
  SelectInNavigation(NavState::Village);
  labyrinthCard_->OnShow();
}

void LabyrinthScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("labyrinthCard", labyrinthCard_);
}

}  // namespace morvane::views
