#pragma once
// Notices on the desktop, for as long as the game runs. A minimised game makes no frames, and the desktop may be slow
// to answer, so a thread of their own waits for them. Where no notification service runs, nothing is shown.
#include <condition_variable>
#include <functional>
#include <mutex>
#include <thread>

#include "services/platform/notifications/notification_manager.h"

namespace morvane::services {

class DesktopNotifications final : public NotificationCenter {
 public:
  // `showWindow` is called from the other thread when one is clicked. A game without a window shows none.
  DesktopNotifications(const Clock& clock, std::function<void()> showWindow)
      : clock_(clock), showWindow_(std::move(showWindow)) {}

  void RegisterForNotifications() override {}  // a desktop does not ask
  void ScheduleNotification(const Notification& notification, const std::string& channel) override;
  void CancelAllNotifications() override;  // also takes away those that are shown
  std::optional<std::string> TakeClickedName() override;

 private:
  struct Waiting {
    double due;
    Notification notification;
  };
  void Work(const std::stop_token& stop, const std::string& channel);
  std::vector<Notification> TakeDue();
  void OnClicked(const std::string& name);

  const Clock& clock_;
  const std::function<void()> showWindow_;
  std::mutex mutex_;  // for the three below
  std::vector<Waiting> waiting_;
  bool isCancelled_ = false;
  std::optional<std::string> clicked_;
  std::condition_variable_any changed_;
  std::jthread thread_;
};

}  // namespace morvane::services
