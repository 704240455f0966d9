#include "app/reporter.h"

#include <fstream>

#include "engine/platform.h"

namespace morvane::app {

static OpenTime TimeOf(const ScreenTimingEntry& screen) { return {screen.name, screen.instanceId, screen.duration}; }

static void CountVideos(TelemetryContext::Sources& sources, RewardedAdsManager& ads) {
  sources.takeAdErrors = [&ads] {
    const auto errors = ads.GetErrors();
    return TelemetryContext::Counts(errors.begin(), errors.end());
  };
  sources.takeAdRequests = [&ads] {
    const TelemetryContext::AdRequests requests = {ads.RewardedRequestsSucceeded(), ads.RewardedRequestsFailed()};
    ads.ClearRewardedRequestStates();
    return requests;
  };
  sources.takeAdLatencies = [&ads](TelemetryAdType type) {
    const auto loads = type == TelemetryAdType::Rewarded ? ads.GetRewardedAdsLatency() : ads.GetInterstitialLatency();
    std::vector<float> seconds;
    for (const AdLatencyInfo& load : loads) seconds.push_back(load.duration);
    return seconds;
  };
}

static std::string DeviceModel() {
  std::string model;
  std::getline(std::ifstream("/sys/class/dmi/id/product_name"), model);
  return model.empty() ? PlatformName() : model;
}

// There is an advertising id only when the player has allowed it.
static void ReportDevice(const AdvertisingInfo& info) {
  UserProperties properties = {{"deviceModel", DeviceModel()},
                               {"idfaEnabled", info.trackingEnabled ? "True" : "False"}};
  if (!info.advertisingId.empty()) properties["idfa"] = info.advertisingId;
  SyncUserProperties(properties);
}

Reporter::Reporter(TelemetryContext& telemetry, UserInterface& ui, PlatformServices& platform) {
  telemetry.sources.openScreens = [&ui] {
    std::vector<OpenTime> open;
    std::ranges::transform(ui.screenEvents.GetAllScreenTimings(), std::back_inserter(open), TimeOf);
    return open;
  };
  CountVideos(telemetry.sources, platform.ads);

  const auto listen = [this](auto& signal, auto listener) { connections_.push_back(signal.Connect(listener)); };
  listen(ui.screenEvents.ScreenTiming,
         [&](const ScreenTimingEntry& screen) { telemetry.OnScreenClosed(TimeOf(screen)); });
  listen(ui.lifecycle.LifecycleStateSwitch, [&](SceneMapping scene) { telemetry.OnSceneOpened(SceneName(scene)); });
  listen(telemetry.SystemStatisticsDue, [&] { platform.deviceId.RetrieveAdvertiserId(ReportDevice); });
  listen(ui.lifecycle.Suspended, [&] { telemetry.EndSession(); });
  listen(ui.lifecycle.Resumed, [&] { telemetry.BeginSession(); });
}

}  // namespace morvane::app
