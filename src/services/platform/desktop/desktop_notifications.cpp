#include "services/platform/desktop/desktop_notifications.h"

#include <gio/gio.h>

#include <filesystem>
#include <list>

#include "foundation/base/log.h"

namespace morvane::services {
namespace {

constexpr const char *kService = "org.freedesktop.Notifications", *kPath = "/org/freedesktop/Notifications";

// The way to the desktop's notification service. One that does not answer is given up when the game ends.
class Bus {
 public:
  Bus(const std::stop_token& stop, std::string theProgram)
      : program(std::move(theProgram)), stopping_(stop, [this] { g_cancellable_cancel(cancel_.get()); }) {
    g_autofree gchar* address = g_dbus_address_get_for_bus_sync(G_BUS_TYPE_SESSION, cancel_.get(), nullptr);
    const auto flags = static_cast<GDBusConnectionFlags>(G_DBUS_CONNECTION_FLAGS_AUTHENTICATION_CLIENT |
                                                         G_DBUS_CONNECTION_FLAGS_MESSAGE_BUS_CONNECTION);
    if (address) connection = g_dbus_connection_new_for_address_sync(address, flags, nullptr, cancel_.get(), nullptr);
  }
  ~Bus() {
    if (connection) g_dbus_connection_flush_sync(connection, nullptr, nullptr);
    g_clear_object(&connection);
  }
  Bus(const Bus&) = delete;
  Bus& operator=(const Bus&) = delete;

  // The number of the notice, or 0.
  uint32_t Notify(GVariant* notice) const {
    if (!connection) return g_variant_unref(g_variant_ref_sink(notice)), 0;
    g_autoptr(GVariant) answer =
        g_dbus_connection_call_sync(connection, kService, kPath, kService, "Notify", notice, G_VARIANT_TYPE("(u)"),
                                    G_DBUS_CALL_FLAGS_NONE, -1, cancel_.get(), nullptr);
    uint32_t id = 0;
    if (answer) g_variant_get(answer, "(u)", &id);
    return id;
  }
  void Close(uint32_t id) const {  // and waits for no answer
    g_dbus_connection_call(connection, kService, kPath, kService, "CloseNotification", g_variant_new("(u)", id),
                           nullptr, G_DBUS_CALL_FLAGS_NONE, -1, nullptr, nullptr, nullptr);
  }

  const std::string program;
  GDBusConnection* connection = nullptr;  // null without a desktop

 private:
  const std::unique_ptr<GCancellable, void (*)(void*)> cancel_{g_cancellable_new(), g_object_unref};
  const std::stop_callback<std::function<void()>> stopping_;
};

// One notice on the desktop, for as long as this object lives.
class Bubble {
 public:
  Bubble(const Bus& bus, const Notification& notice, std::function<void()> clicked)
      : bus_(bus), clicked_(std::move(clicked)) {
    const Picture* const picture = notice.style ? notice.style->desktopIcon.Get() : nullptr;
    const std::string icon = picture ? std::filesystem::absolute(picture->path).string() : "";
    g_autofree gchar* text = g_markup_escape_text(notice.text.c_str(), -1);
    const std::string& button = notice.buttonText.empty() ? notice.title : notice.buttonText;
    const char* const actions[] = {"default", button.c_str()};
    id_ = bus.Notify(g_variant_new("(susss@asa{sv}i)", bus.program.c_str(), 0, icon.c_str(), notice.title.c_str(), text,
                                   g_variant_new_strv(actions, std::size(actions)), nullptr, -1));
    if (id_ == 0) {
      Logger("Notifications").Info("No notification service has taken " + notice.name);
      return;
    }
    clicks_ = g_dbus_connection_signal_subscribe(bus.connection, kService, kService, "ActionInvoked", kPath, nullptr,
                                                 G_DBUS_SIGNAL_FLAGS_NONE, OnAction, this, nullptr);
  }
  ~Bubble() {
    if (id_ == 0) return;
    g_dbus_connection_signal_unsubscribe(bus_.connection, clicks_);
    bus_.Close(id_);
  }
  Bubble(const Bubble&) = delete;
  Bubble& operator=(const Bubble&) = delete;

 private:
  static void OnAction(GDBusConnection*, const char*, const char*, const char*, const char*, GVariant* what,
                       gpointer self) {
    uint32_t id = 0;
    if (g_variant_is_of_type(what, G_VARIANT_TYPE("(us)"))) g_variant_get(what, "(us)", &id, nullptr);
    const auto* bubble = static_cast<const Bubble*>(self);
    if (id == bubble->id_) bubble->clicked_();
  }

  const Bus& bus_;
  const std::function<void()> clicked_;
  uint32_t id_ = 0;  // none when nobody shows it
  guint clicks_ = 0;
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
  std::optional<Bus> bus(std::in_place, stop, channel);
  std::list<Bubble> shown;
  for (std::unique_lock lock(mutex_); !stop.stop_requested();) {
    const bool isCancelled = std::exchange(isCancelled_, false);
    const std::vector<Notification> due = TakeDue();
    lock.unlock();
    if (isCancelled) shown.clear();
    for (const Notification& notice : due)
      shown.emplace_back(*bus, notice, [this, name = notice.name] { OnClicked(name); });
    while (g_main_context_iteration(clicks, false)) {}
    lock.lock();
    if (shown.empty()) changed_.wait(lock, stop, [this] { return !waiting_.empty(); });
    // In short naps, since a wait does not count the time that the computer sleeps.
    changed_.wait_for(lock, stop, std::chrono::milliseconds(shown.empty() ? 1000 : 100), [] { return false; });
  }
  shown.clear();
  bus.reset();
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
