#include "ui/guidance/tutorial_camera_anchor.h"

#include <map>

#include "foundation/storage/archive.h"

namespace morvane::ui {

static std::map<std::string, Ref<SceneObject>>& Anchors() {
  static std::map<std::string, Ref<SceneObject>> anchors;
  return anchors;
}

SceneObject* TutorialCameraAnchor::Get(const std::string& id) {
  const auto found = Anchors().find(id);
  return found == Anchors().end() ? nullptr : found->second.Get();
}

void TutorialCameraAnchor::SetId(std::string id) {
  OnDestroy();
  id_ = std::move(id);
  Awake();
}

void TutorialCameraAnchor::Awake() {
  if (!id_.empty()) Anchors()[id_] = &Object();
}

void TutorialCameraAnchor::OnDestroy() { Anchors().erase(id_); }

void TutorialCameraAnchor::Serialize(Archive& ar) { ar("id", id_); }

}  // namespace morvane::ui
