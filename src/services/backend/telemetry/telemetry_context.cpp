#include "services/backend/telemetry/telemetry_context.h"

#include <cmath>
#include <numeric>

#include "foundation/base/log.h"
#include "foundation/base/random.h"

namespace morvane::services {
namespace {

const Logger kLog("TelemetryContext");
constexpr size_t kMostWaiting = 500;
constexpr size_t kLongestPayload = 30'000;  // bytes, as it stands in the datagram
constexpr int32_t kManyErrors = 16;

// In seconds.
constexpr float kButtonInterval = 3, kShortErrorInterval = 5, kErrorInterval = 30, kUpdateInterval = 30;
constexpr double kStatisticsInterval = 24 * 3600;

// Not from the game's own source: a report must not change the player's luck.
std::string NewGuid() { return Random().Guid(); }

//   Message("rating")("stars", 5)
class Message {
 public:
  explicit Message(std::string_view type) { (*this)("type", type); }

  template <class T>
  Message& operator()(const char* name, T value) {
    if constexpr (std::is_floating_point_v<T>) value = std::isfinite(value) ? value : 0;
    json_(name, value);
    return *this;
  }
  Message& operator()(const char* name, std::string_view text) { return (*this)(name, std::string(text)); }
  operator std::string() const { return "{" + json_.text + "}"; }

 private:
  JsonWriter json_;
};

std::string DurationMessage(const char* type, const char* what, const OpenTime& open) {
  return Message(type)(what, open.name)("instanceId", open.instanceId)("duration", open.duration);
}
std::string ScreenMessage(const OpenTime& screen) { return DurationMessage("screenDuration_v2", "screen", screen); }
std::string SceneMessage(const OpenTime& scene) { return DurationMessage("sceneDuration_v2", "scene", scene); }

// Allocates only for a name that is new.
template <class Map>
auto& Entry(Map& map, std::string_view name) {
  const auto found = map.find(name);
  return found != map.end() ? found->second : map[std::string(name)];
}

}  // namespace

void FrameRateCounter::Count(float seconds) {
  ++frames_;
  time_ += seconds;
  if (time_ <= 1) return;
  samples_[taken_++ % samples_.size()] = std::exchange(frames_, 0);
  time_ -= 1;
}

float FrameRateCounter::Average() const {
  const auto sum = static_cast<float>(std::reduce(samples_.begin(), samples_.end()));
  return taken_ == 0 ? 0 : sum / static_cast<float>(std::min(taken_, samples_.size()));
}

TelemetryContext::TelemetryContext(SocketService& socket, UserService& user, const Clock& clock)
    : socket_(socket), user_(user), clock_(clock) {}

void TelemetryContext::Initialize(std::function<std::string()> trackingId) {
  kLog.Info("Initializing ....");
  trackingId_ = std::move(trackingId);
  if (sessionId_.empty()) BeginSession();  // not before: it asks what the player has consented to
}

// ---- sent at once

void TelemetryContext::TrackEvent(std::string_view name, float value) {
  if (IsHeard()) Send({Message("event_v2")("name", name)("value", value)});
}
void TelemetryContext::TrackButton(std::string_view name, int32_t count) {
  if (IsHeard()) Send({ButtonMessage(name, count)});
}
void TelemetryContext::TrackNotification(std::string_view id) { Send({Message("notification")("id", id)}); }
void TelemetryContext::TrackRating(int32_t stars) { Send({Message("rating")("stars", stars)}); }
void TelemetryContext::TrackHeatmapEvent(std::string_view type, std::string_view context, float x, float y) {
  Send({Message("heatmap")("eventType", type)("context", context)("x", x)("y", y)});
}
void TelemetryContext::TrackMatchingId(std::string_view provider, std::string_view matchingId) {
  Send({Message("matchingId")("provider", provider)("matchingId", matchingId)});
}
void TelemetryContext::TrackAdImpression(std::string_view placement, TelemetryAdType type,
                                         TelemetryAdImpressionResult result, float latency) {
  Send({Message("adImpression_v3")("placement", placement)("latency", latency)("adType", type)("result", result)});
}
void TelemetryContext::SyncUserProperties(const UserProperties& properties) {
  if (IsHeard()) user_.SyncUserProperties(properties);
}

void TelemetryContext::OnScreenClosed(const OpenTime& screen) {
  if (sendScreenData) Send({ScreenMessage(screen)});
}
void TelemetryContext::OnSceneOpened(std::string_view name) {
  if (scene_ && sendSceneData) Send({SceneMessage(*scene_)});
  scene_ = OpenTime{std::string(name), NewGuid()};
}

std::string TelemetryContext::ButtonMessage(std::string_view name, int32_t count) {
  return Message("button_v3")("name", name)("count", count)("clickId", NewGuid());
}

// ---- counted

void TelemetryContext::TrackDelayedButton(std::string_view name, int32_t count) {
  if (IsHeard()) Entry(delayedButtons_, name) += count;
}
void TelemetryContext::TrackErrorMetric(std::string_view name, int32_t count) {
  if (IsHeard()) Entry(errorMetrics_, name) += count;
}
void TelemetryContext::TrackAdAvailability(std::string_view placement, bool isAvailable) {
  if (!IsHeard()) return;
  Availability& counts = Entry(adAvailability_, placement);
  ++(isAvailable ? counts.available : counts.notAvailable);
}

void TelemetryContext::Step(float seconds) {
  sessionDuration_ += seconds;
  frameRate_.Count(seconds);
  if (scene_) scene_->duration += seconds;
  if (!IsHeard()) return;

  Messages batch;
  if ((elapsedButtonTime_ += seconds) > kButtonInterval) {
    elapsedButtonTime_ = 0;
    AddDelayedButtons(batch);
  }
  int64_t errors = 0;
  for (const auto& [name, count] : errorMetrics_) errors += count;
  if ((elapsedErrorTime_ += seconds) > (errors >= kManyErrors ? kShortErrorInterval : kErrorInterval)) {
    elapsedErrorTime_ = 0;
    AddErrorMetrics(batch);
  }
  const bool isUpdateDue = (elapsedTime_ += seconds) > kUpdateInterval;
  if (isUpdateDue) {
    elapsedTime_ = 0;
    AddPeriodicUpdate(batch);
  }
  AddAdLatencies(batch);
  Send(batch);
  if (!isUpdateDue) return;
  for (TelemetryBatch& waiting : std::exchange(waiting_, {})) SendBatch(std::move(waiting));
}

void TelemetryContext::AddDelayedButtons(Messages& to) {
  for (const auto& [name, count] : std::exchange(delayedButtons_, {})) to.push_back(ButtonMessage(name, count));
}

void TelemetryContext::AddErrorMetrics(Messages& to) {
  if (sendAdStatistics) {
    for (const auto& [name, count] : sources.takeAdErrors()) errorMetrics_[name] += count;
  }
  for (const auto& [name, count] : std::exchange(errorMetrics_, {})) {
    to.push_back(Message("errorMetric")("name", name)("count", count));
  }
}

void TelemetryContext::AddPeriodicUpdate(Messages& to) {
  if (sendFPSData) to.push_back(Message("fps_v2")("fps", frameRate_.Average()));
  if (sendSessionData) {
    to.push_back(
        Message("sessionDuration_v2")("sessionId", sessionId_)("duration", static_cast<float>(sessionDuration_)));
  }
  if (sendScreenData) std::ranges::transform(sources.openScreens(), std::back_inserter(to), ScreenMessage);
  if (sendSceneData && scene_) to.push_back(SceneMessage(*scene_));
  if (!sendAdStatistics) return;
  if (const auto [success, fail] = sources.takeAdRequests(); success > 0 || fail > 0) {
    to.push_back(Message("adFillRate")("adType", TelemetryAdType::Rewarded)("instanceId", NewGuid())(
        "success", success)("fail", fail));
  }
  for (const auto& [placement, counts] : std::exchange(adAvailability_, {})) {
    to.push_back(Message("adAvailability")("placement", placement)("instanceId", NewGuid())(
        "available", counts.available)("notAvailable", counts.notAvailable));
  }
}

void TelemetryContext::AddAdLatencies(Messages& to) {
  for (const TelemetryAdType type : {TelemetryAdType::Rewarded, TelemetryAdType::Interstitial}) {
    for (const float latency : sources.takeAdLatencies(type)) {
      to.push_back(Message("adLatency")("adType", type)("instanceId", NewGuid())("latency", latency));
    }
  }
}

// ---- sessions

void TelemetryContext::BeginSession() {
  sessionId_ = NewGuid();
  sessionDuration_ = 0;
  const double now = clock_.SteadySeconds();
  if (!IsHeard() || (lastUserStatsSync_ && now - *lastUserStatsSync_ <= kStatisticsInterval)) return;
  lastUserStatsSync_ = now;
  SystemStatisticsDue();
}

void TelemetryContext::EndSession() {
  if (!IsHeard()) return;
  Messages batch;
  AddDelayedButtons(batch);
  AddErrorMetrics(batch);
  AddPeriodicUpdate(batch);
  Send(batch);
}

// ---- batches

// As several batches, when one would be too long for a datagram.
void TelemetryContext::Send(const Messages& messages) {
  if (!IsHeard()) return;
  for (auto next = messages.begin(); next != messages.end();) {
    std::string list;
    for (size_t size = 0; next != messages.end(); ++next) {
      size += next->size() + 1 +
              static_cast<size_t>(std::ranges::count_if(*next, [](char c) { return c == '"' || c == '\\'; }));
      if (size > kLongestPayload && !list.empty()) break;
      list += (list.empty() ? "" : ",") + *next;
    }
    SendBatch({.time = ToUnixtime(clock_.UtcNow()), .payload = "[" + list + "]"});
  }
}

void TelemetryContext::SendBatch(TelemetryBatch batch) {
  batch.mvid = trackingId_ ? trackingId_() : "";
  if (!batch.mvid.empty()) {
    socket_.QueueFireAndForgetDatagram(std::move(batch));
  } else if (waiting_.size() < kMostWaiting) {
    waiting_.push_back(std::move(batch));
  }
}

}  // namespace morvane::services
