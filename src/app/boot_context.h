#pragma once
// The start-up: one table of steps, one after the other, from the settings to the dungeon. The scene `boot` runs it,
// also when the progress of another account has been restored: then it begins anew in the same process.
#include "engine/component.h"
#include "engine/label.h"
#include "foundation/part.h"

namespace morvane::app {

class Game;

class BootContext final : public Component {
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

  Part<Label> versionText_;
};

}  // namespace morvane::app
