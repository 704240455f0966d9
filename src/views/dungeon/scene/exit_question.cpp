#include "views/dungeon/scene/exit_question.h"

#include "ui/guidance/tutorials.h"
#include "ui/lifecycle.h"
#include "ui/screens/back_button.h"
#include "ui/screens/screen_controller.h"

namespace morvane::views {

void ExitQuestion::Awake() {
  Keep(BackButtonStack::Instance()->SetContextCallback([this] {
    if (TutorialIsActive()) return;
    Menu().PushScreen(leaveMessageBox_, {}, [](ScreenResult answer) {
      if (answer == ScreenResult::No) Lifecycle::Instance()->Quit();
    });
  }));
}

}  // namespace morvane::views
