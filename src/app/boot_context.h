#pragma once
// The start-up: one table of steps, one after the other, from the settings to the dungeon. The scene `boot` runs it,
// also when progress has been restored from the server: then it begins anew in the same process.
//
// No step waits for the server. Whatever must happen only once in a process sees to that itself.
#include "ui/controls/localizable_text.h"
#include "views/common/notice_dialog.h"

namespace morvane::app {

class Game;
class Intro;

class BootContext final : public Component, public One<BootContext> {
 public:
  std::string_view CurrentStep() const { return currentStep_; }  // its label
  void Serialize(Archive& ar) override;

 private:
  // Either it is done at once, or it waits for something.
  struct Step {
    const char* label;
    void (*work)(Game&) = nullptr;
    Routine (BootContext::*wait)() = nullptr;
  };
  static const Step kSteps[];

  void Start() override;
  Routine Boot();

  Routine LoadLocalSettings();
  Routine WaitForConsent();
  Routine InitSavegame();
  Routine StartRewardedAds();
  Routine LogIn();
  Routine SignIn();
  Routine StartGame();

  Routine OpenDatabase();
  Routine BeginNewGame();

  Routine WaitForIntro();                      // before the player is asked anything
  Routine Ask(TemplateRef<NoticeDialog> box);  // until `answer_` is there
  Routine TellOfDamage();
  Routine AskForRoom();
  Routine Quit();

  Part<LocalizableText> versionText_;
  Part<Intro> intro_;
  TemplateRef<NoticeDialog> damagedBox_, damagedWithAccountBox_, newerVersionBox_, diskFailsBox_, linkedBox_;
  std::string_view currentStep_;
  bool isFirstStart_ = false;
  std::optional<bool> answer_;
};

}  // namespace morvane::app
