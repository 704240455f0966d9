#include "views/settings/options/settings_screen.h"

#include <algorithm>

#include "engine/platform.h"
#include "engine/scene/scene_object.h"
#include "foundation/build_info.h"
#include "gamestate/database/transaction_db_manager.h"
#include "services/backend/backend.h"
#include "services/platform/support/support_desk.h"
#include "ui/performance/performance_manager.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/settings/options/language_select_screen.h"

namespace morvane::views {

void SettingsScreen::OnShow(bool firstTime) {
  Backend& backend = *Backend::Instance();
  if (firstTime) {
    backend.sync.SetFastSyncMode(true);
    ListenToSounds();
    ListenToGraphics();
    supportButton_->Object().SetActive(SupportDesk::Instance()->HasPages());
    Listen(supportButton_->Clicked, [] { AskForHelp(); });
    Listen(languageButton_->Clicked, [this] { ChooseLanguage(); });
  }
  ShowLanguage();
  ShowVersion();
}

void SettingsScreen::OnHide(bool lastTime) {
  if (lastTime) Backend::Instance()->sync.SetFastSyncMode(false);
}

// ---- this device

void SettingsScreen::ListenToSounds() {
  LocalSettingsManager& settings = *LocalSettingsManager::Instance();
  const auto wire = [this, &settings](ToggleButton& toggle, bool isOn, void (LocalSettingsManager::*set)(bool)) {
    toggle.SetState(isOn);
    Listen(toggle.Toggled, [&settings, set](bool on) {
      (settings.*set)(on);
      AudioManager::Instance()->LoadAudioSettings();
    });
  };
  wire(*musicToggle_, settings.Music(), &LocalSettingsManager::SetMusic);
  wire(*soundToggle_, settings.SFX(), &LocalSettingsManager::SetSFX);
  wire(*vibrationToggle_, settings.Vibration(), &LocalSettingsManager::SetVibration);
  const std::string platform = PlatformName();
  vibrationToggle_->Object().SetActive(platform == "Android" || platform == "iOS");  // nothing else can vibrate
}

void SettingsScreen::ListenToGraphics() {
  const LocalSettingsManager& settings = *LocalSettingsManager::Instance();
  PerformanceManager& performance = *PerformanceManager::Instance();
  ListenToLevel(*graphicsButton_, settings.GetGraphicsLevel(),
                [&](auto level) { performance.SetGraphicsLevel(level); });
  ListenToLevel(*frameRateButton_, settings.GetFrameRateLevel(), [&](auto level) { performance.SetFrameRate(level); });
}

template <class Level, class Set>
void SettingsScreen::ListenToLevel(LevelButton& button, Level level, Set set) {
  button.Show(level);
  StatefulButton& next = *button.Object().Get<StatefulButton>();
  next.takesDoubleClicks = false;
  Listen(next.Clicked, [&button, level, set]() mutable {
    level = level == Level::High ? Level::Low : static_cast<Level>(static_cast<int32_t>(level) + 1);
    set(level);
    button.Show(level);
  });
}

// The language changes at once when one is chosen.
void SettingsScreen::ChooseLanguage() {
  LanguageManager& languages = *LanguageManager::Instance();
  Controller().PushScreen(languageSelectScreen_, {.currentLanguage = languages.Language()},
                          [this, &languages](SupportedLanguages language) {
                            languages.SetLanguage(language);
                            ShowLanguage();
                          });
}
void SettingsScreen::ShowLanguage() {
  languageButton_->Text()->SetText(OwnNameOf(LanguageManager::Instance()->Language()));
}

// ---- the way out

// A player whose letter was answered wants to read that first.
void SettingsScreen::AskForHelp() {
  SupportDesk& desk = *SupportDesk::Instance();
  if (ReadsHelpPages(LanguageManager::Instance()->Language()) && desk.UnreadMessageCount() == 0) {
    desk.ShowFAQs();
  } else {
    desk.ShowConversation();
  }
}

// ---- small print

void SettingsScreen::Update() {
  ShowVersion();
  simplerNote_->SetActive(PerformanceManager::Instance()->IsAnySceneSimpler());
}

// Also says how much progress the server has not got yet, if there is one.
void SettingsScreen::ShowVersion() {
  static const std::string version = GetVersionWithBuildHashText();
  const uint64_t latest = TransactionDBManager::Instance()->LatestLiveTransaction();
  versionText_->SetText(version, std::to_string(latest));
  const Backend& backend = *Backend::Instance();
  playerId_->Object().SetActive(backend.user.HasHandle());  // a new player gets his at any moment
  playerId_->SetText(backend.user.UserHandle());
  const std::optional<uint64_t> stored = backend.sync.LastServerTransaction();
  connecting_->SetActive(backend.HasServer() && !stored);
  notSyncedText_->Object().SetActive(stored.has_value());
  if (stored) notSyncedText_->SetText(std::to_string(latest - std::min(latest, *stored)));
}

// ---- its parts

template <class Level>
void LevelButton::Show(Level level) {
  low_->SetActive(level == Level::Low);
  medium_->SetActive(level == Level::Medium);
  high_->SetActive(level == Level::High);
}

void LevelButton::Serialize(Archive& ar) {
  ar("low", low_);
  ar("medium", medium_);
  ar("high", high_);
}

void SettingsScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("musicToggle", musicToggle_);
  ar("soundToggle", soundToggle_);
  ar("vibrationToggle", vibrationToggle_);
  ar("graphicsButton", graphicsButton_);
  ar("frameRateButton", frameRateButton_);
  ar("languageButton", languageButton_);
  ar("languageSelectScreen", languageSelectScreen_);
  ar("supportButton", supportButton_);
  ar("playerId", playerId_);
  ar("versionText", versionText_);
  ar("notSyncedText", notSyncedText_);
  ar("connecting", connecting_);
  ar("simplerNote", simplerNote_);
}

}  // namespace morvane::views
