#include "services/platform/notifications/notification_manager.h"

#include <fmt/format.h>

#include <algorithm>

#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/hashed_file.h"

namespace morvane::services {
namespace {

const Logger kLog("Notifications");
constexpr const char* kFileName = "NotificationScheduleData";
constexpr const char* kChannel = "Morvane";

struct Schedule {
  struct Entry {
    std::string name;
    DateTime fireTime;
    void Serialize(Archive& ar) {
      ar("name", name);
      ar("fireTime", fireTime);
    }
  };
  std::vector<Entry> entries;
  void Serialize(Archive& ar) { ar("entries", entries); }

  // Of two with the same name, the later one counts.
  void Add(const std::string& name, DateTime fireTime) {
    const auto same = std::ranges::find(entries, name, &Entry::name);
    if (same == entries.end()) return entries.push_back({name, fireTime});
    same->fireTime = std::max(same->fireTime, fireTime);
  }
};

void Save(Files& files, const Schedule& schedule) {
  if (!SaveSecure(files, kFileName, ToBytes(schedule))) kLog.Warn("Could not save the schedule.");
}

// Empty when it is missing or damaged.
Schedule Take(Files& files) {
  const std::optional<std::string> bytes = LoadSecure(files, kFileName);
  Schedule schedule;
  const bool isIntact = bytes && FromBytes(*bytes, schedule);
  if (!isIntact || !schedule.entries.empty()) Save(files, {});
  return isIntact ? schedule : Schedule();
}

}  // namespace

void NotificationManager::ScheduleNotifications(const std::vector<Notification>& notifications) {
  Schedule schedule;
  for (const Notification& notice : notifications) {
    kLog.Info(fmt::format("Scheduling Notification with id: {} in {} seconds.", notice.id, notice.seconds));
    center_.ScheduleNotification(notice, kChannel);
    schedule.Add(notice.name, clock_.UtcNow() + TimeSpan::FromSeconds(notice.seconds));
  }
  Save(files_, schedule);
}

void NotificationManager::CancelAllNotifications() {
  kLog.Info("Clearing all scheduled Notifications.");
  center_.CancelAllNotifications();
}

std::optional<std::string> NotificationManager::TryGetLastClickedNotificationName() {
  if (std::optional<std::string> clicked = center_.TakeClickedName()) {
    kLog.Info("Tracked click on " + *clicked);
    return clicked;
  }
  for (const Schedule::Entry& entry : Take(files_).entries) {
    const TimeSpan ago = clock_.UtcNow() - entry.fireTime;
    if (ago < TimeSpan() || ago > TimeSpan::FromMinutes(5)) continue;
    kLog.Info("Tracked open within 5min on " + entry.name);
    return entry.name;
  }
  return {};
}

}  // namespace morvane::services
