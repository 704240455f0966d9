#include "tutorial/runner.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"

namespace morvane::tutorial {

static void Tell(const std::string& line) { LogPlain(LogSeverity::Info, line); }

const TutorialConfig* TutorialContext::FindNext() const {
  const auto found =
      std::ranges::find_if(tutorials_, [](const auto& tutorial) { return tutorial->conditions.Evaluate(); });
  return found == tutorials_.end() ? nullptr : found->Get();
}

void TutorialContext::StartNext() {
  if (running_) return;
  if (const TutorialConfig* next = FindNext()) PushTutorial(*next);
}

void TutorialContext::PushTutorial(const TutorialConfig& tutorial) {
  Tell("Activating tutorial: " + tutorial.name);
  Begin(tutorial.commands.GetCommandList());
}

void TutorialContext::PushCommands(Commands commands, std::string_view context) {
  Tell("Activating CustomCommands: " + std::string(context));
  Begin(std::move(commands));
}

void TutorialContext::Begin(Commands commands) {
  Drop();
  running_ = std::make_shared<StateMachine>(std::move(commands));
}

// A script that breaks off leaves nothing blocked behind.
void TutorialContext::Drop() {
  if (!running_) return;
  running_.reset();
  if (auto* elements = TutorialUIManager::Instance()) elements->Reset();
  if (auto* backButton = BackButtonStack::Instance()) backButton->ignoreBackButtonOnScreen = false;
}

void TutorialContext::CancelTutorial() {
  if (auto* screens = ScreenController::TutorialInstance()) screens->PopAllScreens();
  Drop();
}

void TutorialContext::Update() {
  if (!running_) return StartNext();
  const std::shared_ptr<StateMachine> script = running_;  // its commands may begin another one
  script->Update();
  if (script != running_ || !script->IsFinished()) return;
  running_.reset();
  StartNext();
  if (!running_) TutorialFinished();
}

void TutorialConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("conditions", conditions);
  ar("commands", commands);
}

}  // namespace morvane::tutorial
