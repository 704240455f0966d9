// Which notice has brought the player back.
#include <sys/socket.h>
#include <sys/un.h>
#include <unistd.h>

#include "../../foundation/own_folder.h"
#include "foundation/storage/hashed_file.h"
#include "platform_test.h"
#include "services/platform/desktop/desktop_notifications.h"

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

// The desktop hangs: it takes calls and never answers.
TEST(DesktopNotifications, DoNotHoldUpTheEndOfTheGame) {
  const OwnFolder folder;
  const std::string path = folder / "bus";
  const int listener = socket(AF_UNIX, SOCK_STREAM | SOCK_CLOEXEC, 0);
  sockaddr_un address = {.sun_family = AF_UNIX};
  path.copy(address.sun_path, sizeof address.sun_path - 1);
  ASSERT_EQ(bind(listener, reinterpret_cast<const sockaddr*>(&address), sizeof address), 0);
  ASSERT_EQ(listen(listener, 5), 0);
  setenv("DBUS_SESSION_BUS_ADDRESS", ("unix:path=" + path).c_str(), 1);
  const SystemClock clock;
  double end = 0;
  {
    DesktopNotifications notices(clock, [] {});
    notices.ScheduleNotification({.seconds = 0, .name = "full"}, "test");
    ASSERT_GE(accept(listener, nullptr, nullptr), 0);
    end = clock.SteadySeconds();
  }
  EXPECT_LT(clock.SteadySeconds() - end, 5);
  close(listener);
}

}  // namespace
}  // namespace morvane::services
