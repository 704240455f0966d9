#pragma once
// Commands that the player hardly notices: telemetry, the choice of the graphics level, the plea for a review.
#include "tutorial/commands/command.h"

namespace morvane::tutorial {

class TelemetryTrackCmd final : public InstantCommand {
 public:
  std::string eventName;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// These two stand around a stretch of play. The graphics become simpler when that was too slow.
class PerformanceMonitoringResetFrameSamples final : public InstantCommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override { StoredVersion(ar, 1, "PerformanceMonitoringResetFrameSamples"); }
};
class PerformanceMonitoringApplySettings final : public InstantCommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override { StoredVersion(ar, 1, "PerformanceMonitoringApplySettings"); }
};

class PrepareReviewFlow final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};
// Does nothing unless one was prepared.
class ShowReviewFlow final : public PlainCommand {
 public:
  void OnEnter(StateMachineContext&) override;
};

}  // namespace morvane::tutorial
