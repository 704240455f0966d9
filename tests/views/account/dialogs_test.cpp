// What counts as an answer, and when. How the dialogs come about is played in tests/play/.
#include "../common/view_test.h"
#include "views/account/classes.h"
#include "views/account/conflict_screen.h"

namespace morvane::views {
namespace {

struct DialogTest : ViewTest {
  DialogTest() { engine.templates.AddClasses(AccountViewComponents()); }

  void TapBeside() {
    engine.input.Press(0, {20, 900});
    engine.input.Lift(0, {20, 900});
    Play(0.05f);
  }
};

TEST_F(DialogTest, EachNoticeHasItsRuleForTheBackKeyAndForATapBesideIt) {
  Begin();
  const struct {
    const char* name;
    std::optional<bool> atBackKey, atTapBeside;
  } notices[] = {
      {"server_denied_error", true, {}},
      {"restore_failed", true, {}},
      {"cloud_to_local_confirm", false, false},
      {"old_version_notice", {}, {}},
  };
  for (const auto& notice : notices) {
    for (const bool byKey : {true, false}) {
      SCOPED_TRACE(notice.name + std::string(byKey ? " by key" : " by tap"));
      std::optional<bool> answer;
      Menu().PushScreen(Which<NoticeDialog>(notice.name), {}, [&](bool confirmed) { answer = confirmed; });
      Play(0.3f);
      byKey ? PressBack() : TapBeside();
      EXPECT_FALSE(answer) << "in its first half second";
      Play(0.3f);
      byKey ? PressBack() : TapBeside();
      EXPECT_EQ(answer, byKey ? notice.atBackKey : notice.atTapBeside);
      Menu().PopAllScreens();
      Play(0.5f);
    }
  }
}

TEST_F(DialogTest, ANoticeWithAnActionStays) {
  Begin();
  int opened = 0;
  Menu().PushScreen(Which<NoticeDialog>("old_version_notice"), {.action = [&] { ++opened; }});
  Play(0.6f);
  Tap("old_version_notice.okButton");
  Play(0.5f);
  EXPECT_EQ(opened, 1);
  EXPECT_EQ(Menu().ScreenCount(), 1);
}

TEST_F(DialogTest, AConflictIsNeverSettledByAccident) {
  Begin();
  std::vector<ConflictAnswer> answers;
  Menu().PushScreen(Which<ConflictScreen>("games_service_conflict"), {},
                    [&](ConflictAnswer answer) { answers.push_back(answer); });
  Play(0.3f);
  Tap("games_service_conflict.logoutButton");
  Play(0.3f);
  PressBack();
  TapBeside();
  Tap("games_service_conflict.remoteButton");
  Tap("games_service_conflict.localButton");
  Play(0.6f);
  EXPECT_EQ(Menu().ScreenCount(), 2);
  Tap("cloud_to_local_confirm.cancelButton");
  Play(1);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "games_service_conflict");
  EXPECT_TRUE(answers.empty());

  Tap("games_service_conflict.localButton");
  Play(0.6f);
  Tap("local_to_cloud_confirm.okButton");
  Play(1);
  EXPECT_EQ(answers, std::vector{ConflictAnswer::UseLocal});
  EXPECT_EQ(Menu().ScreenCount(), 0);
}

}  // namespace
}  // namespace morvane::views
