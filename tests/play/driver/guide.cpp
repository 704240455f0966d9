// The step `follow`: a player who does what the guide says.
#include "player.h"
#include "tutorial/runner.h"
#include "ui/guidance/tutorial_screen.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/scene/formation.h"

namespace morvane::app {

static constexpr double kLongestWait = 90, kLongestLesson = 120;  // seconds

static const TutorialConfig* Lesson() { return TutorialContext::Find() ? TutorialContext::Find()->Running() : nullptr; }

// A line of a play text, or "" while there is only something to watch.
static std::string WhatTheGuideAsks() {
  if (!Lesson() || LoadingScreenContext::BlocksInput()) return "";
  const auto* panel = dynamic_cast<const TutorialScreen*>(ScreenController::TutorialInstance()->GetCurrentScreen());
  if (ScreenController::TutorialInstance()->ScreenCount() > 0 && (!panel || panel->WaitsForTap())) return "tap 270,480";
  if (Menu().GetCurrentScreenId() == "battle_pause") return "tap battle_pause.continueButton";
  if (BattleFormationTutorialContext::IsShown()) return "drag battle.place_1 to battle.place_2";
  for (const std::string& id : TutorialUIManager::Instance()->Highlighted()) {
    for (const UiElement* element : UIManager::Instance()->GetUIObjects(id)) {
      const glm::ivec2 at = AreaOf(element->Object()).Center() * Engine::Instance()->renderer.Scale();
      if (element->IsWithinReach()) return "tap " + std::to_string(at.x) + "," + std::to_string(at.y);
    }
  }
  return "";
}

bool Player::AwaitLesson(std::string_view name, double seconds) {
  for (const double end = clock_.SteadySeconds() + seconds; clock_.SteadySeconds() < end;) {
    const TutorialConfig* const begun = Lesson();
    if (begun && begun->name == name) return true;
    Frame();  // those that nobody sees are over at once
    if (begun && Lesson() == begun) throw Stuck("the guide begins with " + begun->name);
  }
  return false;
}

// Until the lesson is over, or he has done `mostSteps` things. Answers how many he did.
int Player::FollowLesson(int mostSteps, bool takesPictures) {
  const TutorialConfig* const lesson = Lesson();
  const double end = clock_.SteadySeconds() + kLongestLesson;
  int steps = 0;
  loggedWarning_.clear();
  for (; lesson && Lesson() == lesson && steps < mostSteps; Frame()) {
    if (clock_.SteadySeconds() > end) throw Stuck(lesson->name + " does not end");
    if (WhatTheGuideAsks().empty()) continue;
    Play(takesPictures ? 2.5 : 1);  // he reads
    const std::string step = WhatTheGuideAsks();
    if (step.empty()) continue;
    if (takesPictures) TakePicture(lesson->name + "_" + std::to_string(steps + 1) + ".png");
    const int32_t command = TutorialContext::Find()->CommandIndex();
    Perform(step);
    Frame();
    steps += Lesson() != lesson || TutorialContext::Find()->CommandIndex() != command || takesPictures;
  }
  if (loggedWarning_.find("[TutorialContext]") != std::string::npos) throw Stuck(loggedWarning_);
  return steps;
}

void Player::Follow(std::string_view rest) {
  LiftFinger({});
  const std::string_view name = rest.substr(0, rest.find(' '));
  if (name.empty()) {
    while (Lesson()) FollowLesson(INT32_MAX, false);
    return;
  }
  if (!AwaitLesson(name, kLongestWait)) throw Stuck("the guide says nothing");
  const std::string_view how = rest.substr(std::min(rest.size(), name.size() + 1));
  if (how.empty() || how == "shots") return (void)FollowLesson(INT32_MAX, how == "shots");
  if (how != "killed") return (void)FollowLesson(std::stoi(std::string(how)), false);

  // What a sudden end would leave behind at each step. The game must go on from all of them.
  std::vector<MemoryFiles> remains{files_};
  for (const TutorialConfig* const lesson = Lesson(); Lesson() == lesson; remains.push_back(files_)) {
    FollowLesson(1, false);
  }
  for (const MemoryFiles& left : remains) {
    game_.reset();
    files_ = left;
    OpenGame();
    if (&left == &remains.back()) return Play(1);  // the text goes on from here
    for (Play(3); Lesson(); Play(3)) FollowLesson(INT32_MAX, false);
    if (TutorialUIManager::Instance()->IsBlocking()) throw Stuck("the guide has left, and all is blocked");
  }
}

}  // namespace morvane::app
