#pragma once
// What the player sets for this device: sound, graphics and language; and the ways out of the game, to the studio and
// to its other players. Each choice counts at once and is stored with it.
#include "foundation/storage/settings.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/toggle.h"
#include "ui/screens/screen.h"

namespace morvane::views {

class LanguageSelectScreen;

// Stands on a button and says which of three levels is chosen.
class LevelButton final : public Component {
 public:
  template <class Level>
  void Show(Level level);
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> low_, medium_, high_;
};

class SettingsScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Update() override;

  void ListenToSounds();
  void ListenToGraphics();
  template <class Level, class Set>
  void ListenToLevel(LevelButton& button, Level level, Set set);
  static void AskForHelp();
  void ChooseLanguage();
  void ShowLanguage();
  void ShowVersion();

  Part<ToggleButton> musicToggle_, soundToggle_, vibrationToggle_;
  Part<LevelButton> graphicsButton_, frameRateButton_;
  Part<StatefulButton> languageButton_, supportButton_;
  Part<LocalizableText> playerId_, versionText_, notSyncedText_;
  Part<SceneObject> connecting_, simplerNote_;
  TemplateRef<LanguageSelectScreen> languageSelectScreen_;
};

}  // namespace morvane::views
