// The settings as a player with a server, a support desk and a games service sees them. How they act on the game is
// told by tests/play/settings.play.
#include "../../services/platform/listening_device.h"
#include "../common/view_test.h"
#include "server/simulated_network.h"
#include "services/backend/backend.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "views/settings/classes.h"
#include "views/settings/openers.h"

namespace morvane::views {
namespace {

struct SettingsTest : ViewTest {
  SettingsTest() {
    content.AddClasses(SettingsViewAssets());
    engine.templates.AddClasses(SettingsViewComponents());
    desktop.browser.takesExamples = true;
  }
  void OpenSettings(const Backend::Settings& connection = {}) {
    Begin();
    backend.emplace(db, secrets, files, clock, connection);
    language.emplace(files, content, "en");
    AddSettingsLinks(views.links);
    Open(ScreenLink::Settings);
    Play(1);
  }
  bool IsShown(const std::string& part) { return Part("settings." + part).IsActiveInTree(); }
  std::string Says(const std::string& part) { return Part("settings." + part).Get<LocalizableText>()->Text(); }

  std::optional<LanguageManager> language;
  server::StandIn standIn{clock};
  server::SimulatedNetwork network{standIn, clock};
  std::optional<Backend> backend;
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
  const std::string user = standIn.store.AddUser();
  OpenSettings({network.kUrl, &network});
  ASSERT_TRUE(db.StoreUserCredentials(user, standIn.store.NewPassword(user)));
  backend->SignIn();
  backend->StartSync();
  Play(0.1f);
  EXPECT_EQ(Says("playerId"), "Player " + HandleOf(user));
  EXPECT_TRUE(IsShown("connecting") && !IsShown("notSyncedText"));
  const Connection stepping = timer.EveryFrame.Connect([this] { backend->Step(0.02f); });
  Play(0.5f);
  EXPECT_FALSE(IsShown("connecting"));
  EXPECT_EQ(Says("notSyncedText"), "(Not synced: 0)");
  Give({});
  Play(0.1f);
  EXPECT_EQ(Says("notSyncedText"), "(Not synced: 1)");
  Play(1);
  EXPECT_EQ(Says("notSyncedText"), "(Not synced: 0)");

  Tap("settings.languageButton");  // covers them for a while
  Play(1);
  EXPECT_TRUE(backend->sync.FastSyncMode());
  PressBack();
  Play(1);
  PressBack();
  Play(1);
  EXPECT_EQ(Menu().ScreenCount(), 0);
  EXPECT_FALSE(backend->sync.FastSyncMode());
}

TEST_F(SettingsTest, AskForHelpInAWayThatThePlayerCanRead) {
  ListeningSupport desk;
  Plug({.support = &desk});
  OpenSettings();
  platform->support.Initialize();
  platform->support.Register(*language);
  const struct {
    SupportedLanguages language;
    int unread;
    const char* shown;
  } cases[] = {
      {SupportedLanguages::DE, 0, "FAQs {}"},
      {SupportedLanguages::DE, 2, "Conversation {}"},
      {SupportedLanguages::KO, 0, "Conversation {}"},
  };
  for (const auto& c : cases) {
    language->SetLanguage(c.language);
    desk.letters = c.unread;
    platform->support.RequestUnreadMessageCount();
    EXPECT_EQ(views.highlights.HasHighlight("support"), c.unread > 0);
    Tap("settings.supportButton");
    EXPECT_EQ(desk.calls.back(), c.shown);
  }
}

TEST_F(SettingsTest, LeadOnlyToAddressesThatAreSet) {
  for (const bool areSet : {true, false}) {
    desktop.browser.takesExamples = areSet;
    areSet ? OpenSettings() : Open(ScreenLink::Settings);
    Play(1);
    for (const char* button :
         {"communityButton", "chatButton", "helpButton", "supportButton", "tosButton", "privacyButton"}) {
      EXPECT_EQ(IsShown(button), areSet) << button;
    }
    PressBack();
    Play(1);
  }
}

TEST_F(SettingsTest, SignInWhereThereIsSomethingToSignInTo) {
  OpenSettings();
  EXPECT_FALSE(IsShown("signIn"));
  PressBack();
  Play(1);

  Timer network(clock);  // it answers when the test steps it
  DelayedCalls later(network, clock);
  StandInGames service(later, "Rat King");
  Plug({.games = &service});
  Open(ScreenLink::Settings);
  Play(1);
  Tap("settings.signInButton");
  EXPECT_TRUE(IsShown("spinner") && !Part("settings.signInButton").Get<StatefulButton>()->State());
  network.Step();
  Play(0.1f);
  EXPECT_EQ(Says("userNameLabel"), "Rat King");
  Shot("settings_signed_in");
  Tap("settings.signInButton");
  network.Step();
  EXPECT_TRUE(IsShown("signInText") && !IsShown("signOutText"));
}

}  // namespace
}  // namespace morvane::views
