#pragma once
// Notices that the operating system shows while the game is away. This one shows none: what a phone offers takes its
// place.
#include <vector>

#include "foundation/base/one.h"
#include "services/platform/notification.h"

namespace morvane::services {

class NotificationManager : public One<NotificationManager> {
 public:
  virtual ~NotificationManager() = default;
  virtual void ScheduleNotifications(const std::vector<Notification>&) {}
  virtual void CancelAllNotifications() {}
};

}  // namespace morvane::services
