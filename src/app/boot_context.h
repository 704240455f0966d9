#pragma once
// The start-up: one table of steps, one after the other, from the settings to the dungeon. The scene `boot` runs it,
// also when the progress of another account has been restored: then it begins anew in the same process.
#include "ui/controls/localizable_text.h"
#include "ui/screens/yes_no_message_box.h"

namespace morvane::app {

class BootContext final : public Component, public One<BootContext> {
 public:
  void Serialize(Archive& ar) override;

 private:
  using Step = Routine (BootContext::*)();
  static const Step kSteps[];

  void Start() override;
  Routine Boot();

  Routine ApplySettings();
  Routine OpenDatabase();
  Routine ChooseConfig();
  Routine BeginNewGame();
  Routine RunMigrations();
  Routine StartGame();

  Routine Ask(TemplateRef<YesNoMessageBox> box);  // until `answer_` is there
  Routine AskForRoom();
  Routine Quit();

  Part<LocalizableText> versionText_;
  TemplateRef<YesNoMessageBox> damagedBox_, newerVersionBox_, diskFailsBox_;
  std::optional<ScreenResult> answer_;
};

}  // namespace morvane::app
