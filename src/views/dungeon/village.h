#pragma once
// The village: a building for each thing that can be done outside of dungeons.
#include <optional>
#include <vector>

#include "engine/group.h"
#include "foundation/part.h"
#include "ui/clickable_info.h"
#include "ui/localizable_text.h"
#include "ui/screen.h"
#include "ui/simple_camera.h"
#include "views/common/highlights.h"
#include "views/common/screen_links.h"
#include "views/dungeon/labels.h"
#include "views/dungeon/world_label.h"

namespace morvane::views {

class VillageLabel final : public WorldLabel {
 public:
  void Show(const std::string& name, const std::string& highlightContext, bool isLocked);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> text_;
  Part<Highlight> highlight_;
  Part<SceneObject> locked_;
};

// What is behind its door opens with a tap. While there is nothing yet it is grey, and says so.
class VillageClickable final : public Component {
 public:
  ScreenLink Link() const { return link_; }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDisable() override { label_.TakeDown(); }
  void Tap();

  LocalizableTextProperty labelText_;
  Part<ClickableInfo> clickableInfo_;
  ScreenLink link_ = ScreenLink::None;
  std::string highlightContext_;
  Part<Group> building_;
  float lockedSaturation_ = 0.25f;
  TemplateRef<VillageLabel> villageLabel_;
  Hanging<VillageLabel> label_;
  Connection tapped_, languageChanged_;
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
