// The settings as a player with a server, a support desk and a games service sees them. How they act on the game is
// told by tests/play/settings.play.
#include "../common/view_test.h"
#include "services/backend/game_server.h"
#include "services/platform/games/games_service.h"
#include "services/platform/support/support_desk.h"
#include "ui/controls/localizable_text.h"
#include "views/settings/classes.h"

namespace morvane::views {
namespace {

using SignInState = GamesService::SignInState;

struct SettingsTest : ViewTest {
  SettingsTest() {
    content.AddClasses(SettingsViewAssets());
    engine.templates.AddClasses(SettingsViewComponents());
  }
  void OpenSettings() {
    Begin();
    language.emplace(files, content, "en");
    AddSettingsLinks(views.links);
    Open(ScreenLink::Settings);
    Play(1);
  }
  bool IsShown(const std::string& part) { return Part("settings." + part).IsActiveInTree(); }
  std::string Says(const std::string& part) { return Part("settings." + part).Get<LocalizableText>()->Text(); }

  std::optional<LanguageManager> language;
};

TEST_F(SettingsTest, CountAtOnce) {
  OpenSettings();
  Tap("settings.musicToggle");
  EXPECT_EQ(engine.mixer.Decibels(Bus::Music), kSilence);
  EXPECT_EQ(engine.mixer.Decibels(Bus::Effects), 0);
  Tap("settings.soundToggle");
  EXPECT_EQ(engine.mixer.Decibels(Bus::Effects), kSilence);

  const struct {
    GraphicsLevel graphics;
    int framesPerSecond;
  } afterTaps[] = {
      {GraphicsLevel::High, engine.renderer.RefreshRate()}, {GraphicsLevel::Low, 30}, {GraphicsLevel::Medium, 60}};
  for (const auto& expected : afterTaps) {
    Tap("settings.graphicsButton");
    Tap("settings.frameRateButton");
    EXPECT_EQ(settings.GetGraphicsLevel(), expected.graphics);
    EXPECT_EQ(engine.display.worldScale < 1, expected.graphics == GraphicsLevel::Low);
    EXPECT_EQ(engine.framesPerSecond, expected.framesPerSecond);
  }
}

TEST_F(SettingsTest, HurryTheServer) {
  struct : GameServer {
    std::vector<bool> hurried;
    std::optional<uint64_t> last;
    std::string UserHandle() const override { return "QRST-UVWX"; }
    std::optional<uint64_t> LastServerTransaction() const override { return last; }
    void SetFastSyncMode(bool on) override { hurried.push_back(on); }
  } server;
  OpenSettings();
  EXPECT_EQ(Says("playerId"), "Player QRST-UVWX");
  EXPECT_TRUE(IsShown("connecting") && !IsShown("notSyncedText"));
  server.last = db.LatestLiveTransaction();
  Give({});
  Play(0.1f);
  EXPECT_FALSE(IsShown("connecting"));
  EXPECT_EQ(Says("notSyncedText"), "(Not synced: 1)");

  Tap("settings.languageButton");  // covers them for a while
  Play(1);
  PressBack();
  Play(1);
  PressBack();
  Play(1);
  EXPECT_EQ(Menu().ScreenCount(), 0);
  EXPECT_EQ(server.hurried, (std::vector{true, false}));
}

TEST_F(SettingsTest, AskForHelpInAWayThatThePlayerCanRead) {
  struct : SupportDesk {
    std::string shown;
    void ShowConversation() override { shown = "conversation"; }
    void ShowFAQs() override { shown = "articles"; }
  } desk;
  OpenSettings();
  const struct {
    SupportedLanguages language;
    int unread;
    const char* shown;
  } cases[] = {
      {SupportedLanguages::DE, 0, "articles"},
      {SupportedLanguages::DE, 2, "conversation"},
      {SupportedLanguages::KO, 0, "conversation"},
  };
  for (const auto& c : cases) {
    language->SetLanguage(c.language);
    desk.unreadMessages = c.unread;
    Tap("settings.supportButton");
    EXPECT_EQ(desk.shown, c.shown);
  }
}

TEST_F(SettingsTest, SignInWhereThereIsSomethingToSignInTo) {
  OpenSettings();
  EXPECT_FALSE(IsShown("signIn"));
  PressBack();
  Play(1);

  struct : GamesService {
    SignInState state = SignInState::SignedOut;
    void Set(SignInState to) {
      state = to;
      SignInStateChanged();
    }
    SignInState State() const override { return state; }
    std::string DisplayName() const override { return "Rat King"; }
    void SignIn() override { Set(SignInState::SigningIn); }
    void SignOut() override { Set(SignInState::SignedOut); }
  } service;
  Open(ScreenLink::Settings);
  Play(1);
  Tap("settings.signInButton");
  EXPECT_TRUE(IsShown("spinner") && !IsShown("signInButton"));
  service.Set(SignInState::SignedIn);
  Play(0.1f);
  EXPECT_EQ(Says("userNameLabel"), "Rat King");
  Shot("settings_signed_in");
  Tap("settings.signInButton");
  EXPECT_TRUE(IsShown("signInText") && !IsShown("signOutText"));
}

}  // namespace
}  // namespace morvane::views
