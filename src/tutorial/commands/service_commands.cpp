#include "tutorial/commands/service_commands.h"

#include "foundation/base/context_store.h"
#include "foundation/ports.h"
#include "ui/performance/performance_manager.h"
#include "views/common/reviews.h"
#include "views/dungeon/scene/review_prompt.h"

namespace morvane::tutorial {

void TelemetryTrackCmd::OnEnter(StateMachineContext&) { TrackEvent(eventName); }

void TelemetryTrackCmd::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version == 1 || version == 2) ar.Main("eventName", eventName);
  if (float dropped = 0; version == 1) ar("dropped", dropped);
}

void PerformanceMonitoringResetFrameSamples::OnEnter(StateMachineContext&) {
  PerformanceManager::Instance()->ResetFrameSamples();
}

void PerformanceMonitoringApplySettings::OnEnter(StateMachineContext&) {
  PerformanceManager::Instance()->ApplyGraphicsLevelByFrameRate();
}

void PrepareReviewFlow::OnEnter(StateMachineContext&) {
  if (!ContextConfigStore::Instance()->GetConfig<ReviewRequestConfig>()) PrepareReview();
}

void ShowReviewFlow::OnEnter(StateMachineContext&) {
  if (ReviewPrompt* prompt = ReviewPrompt::Instance()) prompt->HandleReviews();
}

}  // namespace morvane::tutorial
