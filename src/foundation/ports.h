#pragma once
// What the rules below ask of services above them. `app/` plugs the real ones in; these defaults are quiet.
#include <map>
#include <string>
#include <string_view>

#include "foundation/base/one.h"
#include "foundation/time/timing.h"

namespace morvane::foundation {

// Values that the server may override, by key.
class RemoteValues : public One<RemoteValues> {
 public:
  uint32_t revision = 0;  // whoever changes the values counts one up: rules keep what they computed until then

  virtual ~RemoteValues() = default;
  virtual bool GetConfigValue(std::string_view /*key*/, bool fallback) const { return fallback; }
  virtual int32_t GetConfigValue(std::string_view /*key*/, int32_t fallback) const { return fallback; }
  virtual double GetConfigValue(std::string_view /*key*/, double fallback) const { return fallback; }
  virtual std::string GetConfigValue(std::string_view /*key*/, const std::string& fallback) const { return fallback; }
  virtual MorvaneTiming GetConfigValue(std::string_view /*key*/, const MorvaneTiming& fallback) const {
    return fallback;
  }
};

enum class TelemetryAdType : int32_t { Rewarded, Interstitial };
enum class TelemetryAdImpressionResult : int32_t { Viewed, Dismissed };

// What the game reports about how it is played.
class Telemetry : public One<Telemetry> {
 public:
  virtual ~Telemetry() = default;
  virtual void TrackEvent(std::string_view /*name*/, float /*value*/) {}
  virtual void TrackNotification(std::string_view) {}
  virtual void TrackMatchingId(std::string_view, std::string_view) {}
  virtual void TrackAdImpression(std::string_view, TelemetryAdType, TelemetryAdImpressionResult, float) {}
  virtual void TrackAdAvailability(std::string_view, bool) {}
  virtual void SyncUserProperties(const std::map<std::string, std::string>& /*properties*/) {}
};

// The value that holds now, with or without a server.
template <class T>
T RemoteValue(std::string_view key, const T& fallback) {
  const RemoteValues* remote = RemoteValues::Instance();
  return remote ? remote->GetConfigValue(key, fallback) : fallback;
}
inline void TrackEvent(std::string_view name, float value = 1) {
  if (Telemetry* telemetry = Telemetry::Instance()) telemetry->TrackEvent(name, value);
}
inline void TrackNotification(std::string_view id) {
  if (Telemetry* telemetry = Telemetry::Instance()) telemetry->TrackNotification(id);
}
inline void TrackMatchingId(std::string_view provider, std::string_view matchingId) {
  if (Telemetry* telemetry = Telemetry::Instance()) telemetry->TrackMatchingId(provider, matchingId);
}
inline void TrackAdImpression(std::string_view placement, TelemetryAdType type, TelemetryAdImpressionResult result,
                              float latency) {
  if (Telemetry* telemetry = Telemetry::Instance()) telemetry->TrackAdImpression(placement, type, result, latency);
}
inline void TrackAdAvailability(std::string_view placement, bool isAvailable) {
  if (Telemetry* telemetry = Telemetry::Instance()) telemetry->TrackAdAvailability(placement, isAvailable);
}

}  // namespace morvane::foundation
