// Which notice has brought the player back.
#include "foundation/storage/hashed_file.h"
#include "platform_test.h"

namespace morvane::services {
namespace {

TEST_F(PlatformTest, ANoticeOfTheLastFiveMinutesIsToldOnce) {
  const std::pair<double, std::optional<std::string>> cases[] = {{30, {}},      {90, {}},  {240, "full"},
                                                                 {420, "full"}, {421, {}}, {1000, "later"}};
  for (const auto& [away, name] : cases) {
    Start().notifications.ScheduleNotifications(
        {{.seconds = 60, .name = "full"}, {.seconds = 1000, .name = "later"}, {.seconds = 120, .name = "full"}});
    clock.Advance(away);
    EXPECT_EQ(Start().notifications.TryGetLastClickedNotificationName(), name) << away;
    EXPECT_EQ(LoadSecure(files, "NotificationScheduleData"), std::string(4, '\0'));
  }
  ASSERT_TRUE(SaveSecure(files, "NotificationScheduleData", "\xff\xff\xff\x7f"));
  EXPECT_FALSE(platform->notifications.TryGetLastClickedNotificationName());
}

TEST_F(PlatformTest, AClickGoesBeforeTheSchedule) {
  struct : NotificationCenter {
    void RegisterForNotifications() override {}
    void ScheduleNotification(const Notification&, const std::string&) override {}
    void CancelAllNotifications() override {}
    std::optional<std::string> TakeClickedName() override { return std::exchange(clicked, {}); }
    std::optional<std::string> clicked = "clicked";
  } center;
  NotificationManager& notices = Start({.notifications = &center}).notifications;
  notices.ScheduleNotifications({{.name = "fired"}});
  EXPECT_EQ(notices.TryGetLastClickedNotificationName(), "clicked");
  EXPECT_EQ(notices.TryGetLastClickedNotificationName(), "fired");
}

}  // namespace
}  // namespace morvane::services
