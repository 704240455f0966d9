#pragma once
// Packs what the game reports (see foundation/ports.h) into batches for the server, and adds figures of its own every
// 30 seconds: the frame rate, how long session, screens and scene have lasted, and how the videos fare. Nothing is sent
// twice, and nothing at all without a server.
#include "services/backend/account/user_service.h"

namespace morvane::services {

// Frames a second, as the mean of the last ten seconds.
class FrameRateCounter {
 public:
  void Count(float seconds);
  float Average() const;

 private:
  std::array<int32_t, 10> samples_{};
  size_t taken_ = 0;
  int32_t frames_ = 0;
  float time_ = 0;
};

// A screen or a scene, and the seconds that it has been open.
struct OpenTime {
  std::string name;
  std::string instanceId;
  float duration = 0;
};

class TelemetryContext final : public Telemetry {
 public:
  using Counts = std::map<std::string, int32_t, std::less<>>;
  struct AdRequests {
    int32_t success = 0;
    int32_t fail = 0;
  };
  // What others know. `take...` answers what has gathered since it was last asked.
  struct Sources {
    std::function<std::vector<OpenTime>()> openScreens = [] { return std::vector<OpenTime>(); };
    std::function<Counts()> takeAdErrors = [] { return Counts(); };
    std::function<AdRequests()> takeAdRequests = [] { return AdRequests(); };
    std::function<std::vector<float>(TelemetryAdType)> takeAdLatencies = [](auto) { return std::vector<float>(); };
  };

  TelemetryContext(SocketService& socket, UserService& user, const Clock& clock);

  Sources sources;
  bool isEnabled = true;  // the one switch for all of it
  bool sendFPSData = true, sendScreenData = true, sendSessionData = true, sendSceneData = true, sendAdStatistics = true;

  // Batches wait until the getter knows the id of this installation; it answers "" before.
  void Initialize(std::function<std::string()> trackingId);

  void TrackEvent(std::string_view name, float value) override;
  void TrackButton(std::string_view name, int32_t count) override;
  void TrackNotification(std::string_view id) override;
  void TrackRating(int32_t stars) override;
  void TrackHeatmapEvent(std::string_view type, std::string_view context, float x, float y) override;
  void TrackMatchingId(std::string_view provider, std::string_view matchingId) override;
  void TrackAdImpression(std::string_view placement, TelemetryAdType type, TelemetryAdImpressionResult result,
                         float latency) override;
  void TrackDelayedButton(std::string_view name, int32_t count) override;
  void TrackErrorMetric(std::string_view name, int32_t count) override;
  void TrackAdAvailability(std::string_view placement, bool isAvailable) override;
  void SyncUserProperties(const UserProperties& properties) override;

  void OnScreenClosed(const OpenTime& screen);
  void OnSceneOpened(std::string_view name);  // which closes the one before
  void BeginSession();                        // at the start, and when the player comes back
  void EndSession();                          // when he leaves
  // With a session, once a day at most. Whoever knows the device and the player's consent answers with
  // `SyncUserProperties`.
  Signal<> SystemStatisticsDue;

  size_t WaitingCount() const { return waiting_.size(); }
  void Step(float seconds);  // once a frame

 private:
  using Messages = std::vector<std::string>;  // each in JSON
  struct Availability {
    int32_t available = 0;
    int32_t notAvailable = 0;
  };

  bool IsHeard() const { return isEnabled && socket_.HasSocketURL(); }
  void AddDelayedButtons(Messages& to);
  void AddErrorMetrics(Messages& to);
  void AddPeriodicUpdate(Messages& to);
  void AddAdLatencies(Messages& to);
  std::string ButtonMessage(std::string_view name, int32_t count);
  void Send(const Messages& messages);
  void SendBatch(TelemetryBatch batch);

  SocketService& socket_;
  UserService& user_;
  const Clock& clock_;
  std::function<std::string()> trackingId_;
  std::vector<TelemetryBatch> waiting_;

  FrameRateCounter frameRate_;
  std::string sessionId_;
  double sessionDuration_ = 0;
  std::optional<OpenTime> scene_;
  std::optional<double> lastUserStatsSync_;
  float elapsedTime_ = 0, elapsedButtonTime_ = 0, elapsedErrorTime_ = 0;
  Counts delayedButtons_, errorMetrics_;
  std::map<std::string, Availability, std::less<>> adAvailability_;
};

}  // namespace morvane::services
