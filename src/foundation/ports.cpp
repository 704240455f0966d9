#include "foundation/ports.h"

namespace morvane::foundation {

const TypedValue* RemoteValues::Find(std::string_view key) const {
  const auto found = set_.find(key);
  return found == set_.end() ? nullptr : &found->second;
}

void RemoteValues::Set(const std::string& key, decltype(TypedValue::value) value) {
  set_[key].value = std::move(value);
  ++revision;
}

uint32_t RemoteRevision() { return RemoteValues::Instance() ? RemoteValues::Instance()->revision : 0; }
std::string_view ABGroup() { return RemoteValues::Instance() ? RemoteValues::Instance()->ABGroup() : kNoABGroup; }

template <auto Method, class... Arguments>
static void Report(const Arguments&... arguments) {
  if (Telemetry* telemetry = Telemetry::Instance()) (telemetry->*Method)(arguments...);
}

void TrackEvent(std::string_view name, float value) { Report<&Telemetry::TrackEvent>(name, value); }
void TrackButton(std::string_view name, int32_t count) { Report<&Telemetry::TrackButton>(name, count); }
void TrackNotification(std::string_view id) { Report<&Telemetry::TrackNotification>(id); }
void TrackRating(int32_t stars) { Report<&Telemetry::TrackRating>(stars); }
void TrackHeatmapEvent(std::string_view type, std::string_view context, float x, float y) {
  Report<&Telemetry::TrackHeatmapEvent>(type, context, x, y);
}
void TrackMatchingId(std::string_view provider, std::string_view matchingId) {
  Report<&Telemetry::TrackMatchingId>(provider, matchingId);
}
void TrackAdImpression(std::string_view placement, TelemetryAdType type, TelemetryAdImpressionResult result,
                       float latency) {
  Report<&Telemetry::TrackAdImpression>(placement, type, result, latency);
}
void SyncUserProperties(const UserProperties& properties) { Report<&Telemetry::SyncUserProperties>(properties); }
void TrackDelayedButton(std::string_view name, int32_t count) { Report<&Telemetry::TrackDelayedButton>(name, count); }
void TrackErrorMetric(std::string_view name, int32_t count) { Report<&Telemetry::TrackErrorMetric>(name, count); }
void TrackAdAvailability(std::string_view placement, bool isAvailable) {
  Report<&Telemetry::TrackAdAvailability>(placement, isAvailable);
}

}  // namespace morvane::foundation
