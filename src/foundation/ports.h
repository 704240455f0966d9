#pragma once
// What the floors below ask of the server's services above them. Callers use the functions at the end, which also work
// where no such service lives, as in tests of the rules.
#include <map>
#include <optional>
#include <string>
#include <string_view>

#include "foundation/base/one.h"
#include "foundation/storage/typed_value.h"

namespace morvane::foundation {

inline constexpr std::string_view kNoABGroup = "<none>";

// Values that the server may override, by key. This base class only knows those given to `Set`.
class RemoteValues : public One<RemoteValues> {
 public:
  uint32_t revision = 0;  // whoever changes the values counts one up: rules keep what they computed until then

  virtual ~RemoteValues() = default;
  virtual const TypedValue* Find(std::string_view key) const;  // null when there is no value
  virtual std::string_view ABGroup() const { return kNoABGroup; }

  // For tests and play texts: no answer of a server replaces it. 2 is an integer, 2.0 is not.
  void Set(const std::string& key, decltype(TypedValue::value) value);

 private:
  std::map<std::string, TypedValue, std::less<>> set_;
};

enum class TelemetryAdType : int32_t { Rewarded, Interstitial };
enum class TelemetryAdImpressionResult : int32_t { Viewed, Dismissed };
using UserProperties = std::map<std::string, std::string>;

// What the game reports about how it is played.
class Telemetry : public One<Telemetry> {
 public:
  virtual ~Telemetry() = default;
  virtual void TrackEvent(std::string_view name, float value) {}
  virtual void TrackButton(std::string_view name, int32_t count) {}
  virtual void TrackNotification(std::string_view id) {}
  virtual void TrackRating(int32_t stars) {}
  virtual void TrackHeatmapEvent(std::string_view type, std::string_view context, float x, float y) {}
  virtual void TrackMatchingId(std::string_view provider, std::string_view matchingId) {}
  virtual void TrackAdImpression(std::string_view placement, TelemetryAdType, TelemetryAdImpressionResult,
                                 float latency) {}
  virtual void TrackDelayedButton(std::string_view name, int32_t count) {}
  virtual void TrackErrorMetric(std::string_view name, int32_t count) {}
  virtual void TrackAdAvailability(std::string_view placement, bool isAvailable) {}
  virtual void SyncUserProperties(const UserProperties& properties) {}
};

// ---- remote values

// Null when there is none of exactly this type: bool, int32_t, double, std::string, MorvaneTimeframe or MorvaneTiming.
// Ask anew each time: the values may be replaced between two frames.
template <class T>
const T* FindRemoteValue(std::string_view key) {
  const RemoteValues* remote = RemoteValues::Instance();
  const TypedValue* found = remote ? remote->Find(key) : nullptr;
  return found ? std::get_if<T>(&found->value) : nullptr;
}
// The value that holds now, with or without a server.
template <class T>
T RemoteValue(std::string_view key, const T& fallback) {
  const T* found = FindRemoteValue<T>(key);
  return found ? *found : fallback;
}
inline float RemoteValue(std::string_view key, float fallback) {
  return static_cast<float>(RemoteValue(key, double{fallback}));
}
uint32_t RemoteRevision();
std::string_view ABGroup();  // of this player

// ---- telemetry: sent at once

void TrackEvent(std::string_view name, float value = 1);
void TrackButton(std::string_view name, int32_t count = 1);
void TrackNotification(std::string_view id);
void TrackRating(int32_t stars);
void TrackHeatmapEvent(std::string_view type, std::string_view context, float x, float y);
void TrackMatchingId(std::string_view provider, std::string_view matchingId);
void TrackAdImpression(std::string_view placement, TelemetryAdType, TelemetryAdImpressionResult, float latency);
void SyncUserProperties(const UserProperties& properties);

// ---- telemetry: counted, and sent later

void TrackDelayedButton(std::string_view name, int32_t count = 1);
void TrackErrorMetric(std::string_view name, int32_t count = 1);
void TrackAdAvailability(std::string_view placement, bool isAvailable);

}  // namespace morvane::foundation
