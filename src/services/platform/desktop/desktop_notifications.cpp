#include "services/platform/desktop/desktop_notifications.h"

#include <libnotify/notify.h>

#include <filesystem>
#include <list>

#include "foundation/base/log.h"

namespace morvane::services {
namespace {

// One notice on the desktop, for as long as this object lives.
class Bubble {
 public:
  Bubble(const Notification& notice, std::function<void()> clicked) : clicked_(std::move(clicked)) {
    const Picture* const picture = notice.style ? notice.style->desktopIcon.Get() : nullptr;
    const std::string icon = picture ? std::filesystem::absolute(picture->path).string() : "";
    gchar* const text = g_markup_escape_text(notice.text.c_str(), -1);
    handle_ = notify_notification_new(notice.title.c_str(), text, icon.c_str());
    g_free(text);
    const std::string& button = notice.buttonText.empty() ? notice.title : notice.buttonText;
    notify_notification_add_action(
        handle_, "default", button.c_str(),
        [](NotifyNotification*, char*, gpointer self) { static_cast<Bubble*>(self)->clicked_(); }, this, nullptr);
    isShown_ = notify_notification_show(handle_, nullptr);
    if (!isShown_) Logger("Notifications").Info("No notification service has taken " + notice.name);
  }
  ~Bubble() {
    if (isShown_) notify_notification_close(handle_, nullptr);
    g_object_unref(handle_);
  }
  Bubble(const Bubble&) = delete;
  Bubble& operator=(const Bubble&) = delete;

 private:
  const std::function<void()> clicked_;
  NotifyNotification* handle_;
  bool isShown_;
};

}  // namespace

void DesktopNotifications::ScheduleNotification(const Notification& notification, const std::string& channel) {
  if (!showWindow_) return;
  const std::lock_guard lock(mutex_);
  waiting_.push_back({clock_.SteadySeconds() + notification.seconds, notification});
  if (!thread_.joinable()) thread_ = std::jthread([this, channel](std::stop_token stop) { Work(stop, channel); });
  changed_.notify_one();
}

void DesktopNotifications::CancelAllNotifications() {
  const std::lock_guard lock(mutex_);
  waiting_.clear();
  isCancelled_ = true;
}

std::optional<std::string> DesktopNotifications::TakeClickedName() {
  const std::lock_guard lock(mutex_);
  return std::exchange(clicked_, {});
}

// ---- on their own thread

void DesktopNotifications::Work(const std::stop_token& stop, const std::string& channel) {
  GMainContext* const clicks = g_main_context_new();
  g_main_context_push_thread_default(clicks);
  notify_init(channel.c_str());
  std::list<Bubble> shown;
  for (std::unique_lock lock(mutex_); !stop.stop_requested();) {
    const bool isCancelled = std::exchange(isCancelled_, false);
    const std::vector<Notification> due = TakeDue();
    lock.unlock();
    if (isCancelled) shown.clear();
    for (const Notification& notice : due) shown.emplace_back(notice, [this, name = notice.name] { OnClicked(name); });
    while (g_main_context_iteration(clicks, false)) {}
    lock.lock();
    if (shown.empty()) changed_.wait(lock, stop, [this] { return !waiting_.empty(); });
    // In short naps, since a wait does not count the time that the computer sleeps.
    changed_.wait_for(lock, stop, std::chrono::milliseconds(shown.empty() ? 1000 : 100), [] { return false; });
  }
  shown.clear();
  notify_uninit();
  g_main_context_pop_thread_default(clicks);
  g_main_context_unref(clicks);
}

std::vector<Notification> DesktopNotifications::TakeDue() {
  std::vector<Notification> due;
  std::erase_if(waiting_, [&](const Waiting& waiting) {
    if (waiting.due > clock_.SteadySeconds()) return false;
    due.push_back(waiting.notification);
    return true;
  });
  return due;
}

void DesktopNotifications::OnClicked(const std::string& name) {
  const std::lock_guard lock(mutex_);
  clicked_ = name;
  showWindow_();
}

}  // namespace morvane::services
