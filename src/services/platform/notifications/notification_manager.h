#pragma once
// Hands the system the notices to show while the game is away, and finds out which one has brought the player back.
#include <optional>
#include <string>
#include <vector>

#include "foundation/storage/files.h"
#include "foundation/time/clock.h"
#include "services/platform/notifications/notification.h"

namespace morvane::services {

// What the game asks of the system.
class NotificationCenter {
 public:
  virtual ~NotificationCenter() = default;
  virtual void RegisterForNotifications() = 0;  // where the player has to allow them first
  virtual void ScheduleNotification(const Notification& notification, const std::string& channel) = 0;
  virtual void CancelAllNotifications() = 0;
  virtual std::optional<std::string> TakeClickedName() = 0;  // told once
};

class NotificationManager {
 public:
  NotificationManager(NotificationCenter& center, Files& files, const Clock& clock)
      : center_(center), files_(files), clock_(clock) {}

  void RegisterForNotifications() { center_.RegisterForNotifications(); }
  // Those that were scheduled before stay.
  void ScheduleNotifications(const std::vector<Notification>& notifications);
  void CancelAllNotifications();
  // The one that was clicked, else one that came within the last five minutes. Each is told once.
  std::optional<std::string> TryGetLastClickedNotificationName();

 private:
  NotificationCenter& center_;
  Files& files_;
  const Clock& clock_;
};

}  // namespace morvane::services
