#include "engine/scene/component.h"

#include "engine/scene/world.h"

namespace morvane::engine {

World& Component::GetWorld() const { return object_->GetWorld(); }
std::weak_ptr<const void> Component::Life() const { return object_->Life(); }
float Component::FrameTime() const { return GetWorld().time.frame; }

void Component::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (object_) GetWorld().Sync(*this);
}

bool Component::CanRunRoutines() const { return enabled_ && object_->IsActiveInTree(); }
RoutineLoop* Component::GetRoutineLoop() const { return object_ ? &GetWorld().routines : nullptr; }

}  // namespace morvane::engine
