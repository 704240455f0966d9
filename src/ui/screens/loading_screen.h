#pragma once
// The curtain that falls between two scenes. It is the one object of the scene that outlives it.
//
//   LoadingScreenContext::TriggerLoading([] { Lifecycle::Instance()->SwitchState(SceneMapping::Battle); });
//
// The new scene calls `StopLoading` when it can be seen.
#include <functional>

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/content/part.h"

namespace morvane::ui {

class LoadingScreenContext final : public Component, public One<LoadingScreenContext> {
 public:
  // `onClosed` runs half a second later, when nothing of the scene is seen any more. By then the caller may be gone: it
  // captures ids and values.
  static void TriggerLoading(std::function<void()> onClosed = nullptr);
  // Also takes back what was asked for last and has not run yet.
  static void StopLoading();

  // Whether taps and the back key are ignored: while it covers the scene, and for a moment afterwards.
  static bool BlocksInput();

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void SetLoadingStatus(bool isLoading);
  Routine Cover(std::function<void()> onClosed);
  Routine Release();

  Part<SceneObject> clickCatcher_;
  RoutineId cover_, release_;
};

}  // namespace morvane::ui
