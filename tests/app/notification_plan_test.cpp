#include "app/notification_plan.h"

#include <gmock/gmock.h>

#include "app/classes.h"
#include "game_test.h"

namespace morvane::app {
namespace {

// The local time is that of the machine, so the clock is set by it.
struct NotificationPlanTest : GameTest {
  std::vector<std::string> PlanAt(int hour, int minute) {
    clock.SetUtc(
        (DateTime::FromDate(2024, 3, 1, DateTime::Kind::Local) + TimeSpan::FromMinutes(hour * 60 + minute)).ToUtc());
    std::vector<std::string> lines;
    for (const Notification& notice : PlanNotifications(*rules)) {
      lines.push_back(std::to_string(notice.id) + " " + notice.name + " " + std::to_string(notice.seconds / 60));
    }
    return lines;
  }
  std::optional<GameRules> rules;
};

TEST_F(NotificationPlanTest, LetsThePlayerSleep) {
  Start();
  game->content.AddFile("plan.yaml", R"(
class: GlobalNotificationBalancing
tutorialNotFinishedSchedule: 90m
tutorialNotFinishedNotification: {title: Come back}
idleRewardNotificationCondition: [PlatformCondition: {platform: iOS}]
defaultNotifications:
- {name: today, time: 9h, text: {title: Today}}
- {name: tomorrow, time: 1d 9h, text: {title: Tomorrow}})");
  game->content.AddFile("test_config.yaml", "{class: MainConfig, base: main_config, sections: [plan]}");
  game->content.Read();
  Play(3);
  rules.emplace(*game->content.Find<MainConfig>("test_config"), game->database, clock, game->random);

  using testing::ElementsAre;
  EXPECT_THAT(PlanAt(20, 0), ElementsAre("0 tutorial 90", "1 tomorrow 780"));
  EXPECT_THAT(PlanAt(21, 30), ElementsAre("0 tutorial 630", "1 tomorrow 690"));  // 23:00 becomes 8:00
  EXPECT_THAT(PlanAt(6, 29), ElementsAre("0 tutorial 91", "1 today 151", "2 tomorrow 1591"));
  EXPECT_THAT(PlanAt(6, 30), ElementsAre("0 tutorial 90", "1 today 150", "2 tomorrow 1590"));
  EXPECT_THAT(PlanAt(9, 0), ElementsAre("0 tutorial 90", "1 tomorrow 1440"));
  rules.reset();
}

}  // namespace
}  // namespace morvane::app
