#pragma once
// Tells the telemetry what it cannot see by itself: screens, scenes, sessions, how videos fare, and the device.
#include "services/backend/telemetry/telemetry_context.h"
#include "services/platform/platform_services.h"
#include "ui/user_interface.h"

namespace morvane::app {

class Reporter {
 public:
  Reporter(TelemetryContext& telemetry, UserInterface& ui, PlatformServices& platform);

 private:
  std::vector<Connection> connections_;
};

}  // namespace morvane::app
