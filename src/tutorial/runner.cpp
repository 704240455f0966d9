#include "tutorial/runner.h"

#include <algorithm>

#include "engine/input/input.h"
#include "engine/scene/world.h"
#include "foundation/base/log.h"
#include "rules/dungeon/cheat_state.h"
#include "tutorial/commands/command.h"
#include "ui/controls/button.h"
#include "ui/guidance/live_scene.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "views/common/refusals.h"

namespace morvane::tutorial {

static void Tell(const std::string& line) { LogPlain(LogSeverity::Info, line); }

// ---- beginning

bool TutorialContext::AllAreDone() const { return CheatState::IsOn(&CheatState::allTutorialsDone); }

const TutorialConfig* TutorialContext::FindNext() const {
  if (AllAreDone()) return nullptr;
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
  Begin(tutorial.commands.GetCommandList(), &tutorial);
}

void TutorialContext::PushCommands(Commands commands, std::string_view context) {
  Tell("Activating CustomCommands: " + std::string(context));
  Begin(std::move(commands), nullptr);
}

void TutorialContext::Begin(Commands commands, const TutorialConfig* tutorial) {
  if (running_) Drop();
  tutorial_ = tutorial;
  quietFor_ = strandedFor_ = 0;
  running_ = std::make_shared<StateMachine>(std::move(commands));
}

// ---- each frame

static bool IsQuiet() {
  const ScreenController* menu = ScreenController::MenuInstance();
  const RefusalBox* refusals = RefusalBox::Instance();
  return (!menu || menu->ScreenCount() == 0) && (!refusals || !refusals->IsOpen()) &&
         !LoadingScreenContext::BlocksInput() && Input::Instance()->Touches().empty();
}

float TutorialContext::QuietSeconds() const { return IsQuiet() ? quietFor_ : 0; }

void TutorialContext::Update() {
  quietFor_ = !running_ && IsQuiet() ? quietFor_ + GetWorld().time.realFrame : 0;
  if (!running_) return StartNext();
  Step();
  RescueStrandedPlayer();
}

void TutorialContext::Step() {
  const std::shared_ptr<StateMachine> script = running_;  // its commands may begin another one
  script->Update();
  if (script != running_ || !script->IsFinished()) return;
  running_.reset();
  StartNext();
  if (!running_) TutorialFinished();
}

// ---- breaking off

// The guide's own panel, or a box that has come over the lesson and asks nobody.
static bool CanAnswerScreen(const World& world) {
  bool can = false;
  const auto look = [&can](const auto& button) {
    can |=
        button.element.ignoreTutorial && button.Object().template GetAbove<IScreen>() && button.element.IsWithinReach();
  };
  world.Each<SimpleButton>(look);
  world.Each<StatefulButton>(look);
  return can;
}

// All is blocked, and there is nothing to read, press, drag or watch.
static bool IsStranded(const World& world) {
  const TutorialUIManager& elements = *TutorialUIManager::Instance();
  if (!elements.IsBlocking() || LoadingScreenContext::BlocksInput() || elements.CanPressAllowedButton()) return false;
  const LiveScene* scene = LiveScene::Instance();
  return !CanAnswerScreen(world) && (!scene || !scene->HasSomethingToDo());
}

// No script can foresee everything: a notice from the server may lie over its button, or a full disk keep its screen
// from opening.
void TutorialContext::RescueStrandedPlayer() {
  constexpr float kPatience = 3;  // seconds
  strandedFor_ = running_ && IsStranded(GetWorld()) ? strandedFor_ + GetWorld().time.realFrame : 0;
  if (strandedFor_ < kPatience) return;
  Logger("TutorialContext")
      .Warn("Nothing can be pressed at command " + std::to_string(CommandIndex()) + " of " +
            (tutorial_ ? tutorial_->name : "a script"));
  PutOff();
  Drop();
  TutorialFinished();
}

void TutorialContext::PutOff() { std::erase(tutorials_, AssetRef<TutorialConfig>(tutorial_)); }

void TutorialContext::Drop() {
  if (ScreenController* screens = ScreenController::TutorialInstance()) {
    while (screens->CancelWaitingScreen()) {}
    screens->PopAllScreens();
  }
  LiftBlocks();
}

void TutorialContext::LiftBlocks() {
  running_.reset();
  TutorialUIManager::Instance()->Reset();
  Unblock();
}

void TutorialConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("conditions", conditions);
  ar("commands", commands);
}

}  // namespace morvane::tutorial
