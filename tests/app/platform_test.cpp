// The platform's services in the running game. Their screens are played by consent.play and its neighbours.
#include <gmock/gmock.h>

#include "../services/platform/listening_device.h"
#include "foundation/storage/hashed_file.h"
#include "game_test.h"
#include "views/settings/developer/cheats.h"

namespace morvane::app {
namespace {

struct PlatformGameTest : GameTest {
  void Press(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      Play(0.8f);
      Tap(button);
    }
    Play(0.8f);
  }
  void StartAsNewcomer() {
    settings.asNewcomer = true;
    settings.device = libraries.Plugged();
    Start();
  }
  ~PlatformGameTest() override { game.reset(); }
  ListeningTracking libraries;
};

TEST_F(PlatformGameTest, DecliningStartsTheGameAndNoLibrary) {
  StartAsNewcomer();
  Press({"consent.manageData", "consent_choices.overAge16", "consent_choices.accept"});
  EXPECT_EQ(game->database.LatestLiveTransaction(), 0u);
  Press({"consent_decline_box.cancelButton"});
  Play(3);
  const Consent& consent = game->platform.consent;
  EXPECT_TRUE(game->HasStarted());
  EXPECT_FALSE(consent.acceptedPersonalAds || consent.acceptedAnalytics || consent.acceptedFirstPopup);
  EXPECT_EQ(consent.areYouSurePersonalAds, Consent::FlowState::Decline);
  EXPECT_THAT(libraries.calls, testing::IsEmpty());
}

TEST_F(PlatformGameTest, EachBoxAllowsWhatItAsksFor) {
  StartAsNewcomer();
  Press({"consent.manageData", "consent_choices.infoAnalytics", "consent_analytics_box.okButton",
         "consent_choices.overAge16", "consent_choices.accept", "consent_decline_box.okButton"});
  Play(3);
  const Consent& consent = game->platform.consent;
  EXPECT_TRUE(consent.acceptedPersonalAds && consent.acceptedAnalytics);
  EXPECT_THAT(libraries.calls, testing::Contains("analytics"));
}

TEST_F(PlatformGameTest, WhoLeavesIsRemindedUntilHeIsBack) {
  Start();
  Play(4);
  game->engine.SetPaused(true);
  EXPECT_THAT(*LoadSecure(files, "NotificationScheduleData"), testing::HasSubstr("two_days_later"));
  game->engine.SetPaused(false);
  EXPECT_EQ(LoadSecure(files, "NotificationScheduleData"), std::string(4, '\0'));
}

// When this finds a file that was left over, add its name to the list of `SavegameReset`.
TEST_F(PlatformGameTest, AResetDeletesTheGamesOwnFilesOnly) {
  files.files["holiday.dat"] = "not ours";
  settings.desktop.account = "ann";
  Start();
  Play(4);
  game->language.SetLanguage(SupportedLanguages::DE);
  game->settings.SetMusic(false);
  CheatSetup::ResetSavegame();
  Close();
  EXPECT_THAT(files.files, testing::ElementsAre(testing::Key("holiday.dat")));
}

}  // namespace
}  // namespace morvane::app
