#pragma once
// Tells the telemetry what the interface does, which it cannot see from its floor: screens, scenes and sessions.
#include "services/backend/telemetry/telemetry_context.h"
#include "ui/user_interface.h"

namespace morvane::app {

class Reporter {
 public:
  Reporter(TelemetryContext& telemetry, UserInterface& ui);

 private:
  std::vector<Connection> connections_;
};

}  // namespace morvane::app
