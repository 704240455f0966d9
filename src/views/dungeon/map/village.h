#pragma once
// The village: a building for each thing that can be done outside of dungeons.
#include <optional>
#include <vector>

#include "engine/scene/group.h"
#include "foundation/content/part.h"
#include "ui/camera/clickable_info.h"
#include "ui/camera/simple_camera.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen.h"
#include "views/common/hud/highlights.h"
#include "views/common/screen_links.h"
#include "views/dungeon/map/world_label.h"
#include "views/dungeon/world/labels.h"

namespace morvane::views {

class VillageLabel final : public WorldLabel {
 public:
  void Show(const std::string& name, const std::string& highlightContext);
  void SetLocked(const std::optional<std::string>& why);
  Signal<>& Tapped() { return button_->Clicked; }
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> text_, lockedText_;
  Part<Highlight> highlight_;
  Part<SceneObject> locked_;
  Part<SimpleButton> button_;
};

// What is behind its door opens with a tap on it or on its name. It is grey while that is locked.
class VillageClickable final : public Component {
 public:
  ScreenLink Link() const { return link_; }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDisable() override { TakeLabelDown(); }
  void TakeLabelDown();
  void Tap();

  inline static const VillageClickable* lastTapped_ = nullptr;  // of all doors
  LocalizableTextProperty labelText_;
  Part<ClickableInfo> clickableInfo_;
  ScreenLink link_ = ScreenLink::None;
  std::string highlightContext_;
  Part<Group> building_;
  float lockedSaturation_ = 0.25f;
  TemplateRef<VillageLabel> villageLabel_;
  Hanging<VillageLabel> label_;
  Connection labelTapped_;
};

class VillageContext final : public Component {
 public:
  const SimpleCameraConfig& CameraConfig() const { return *cameraConfig_; }
  std::optional<glm::vec3> PlaceOf(ScreenLink building) const;
  void Serialize(Archive& ar) override;

 private:
  AssetRef<SimpleCameraConfig> cameraConfig_;
  std::vector<Part<VillageClickable>> buildings_;
};

// Stands above the village, so that the back key leads out of it.
class VillageScreen final : public IScreen {
 private:
  void OnShow(bool firstTime) override;
};

}  // namespace morvane::views
