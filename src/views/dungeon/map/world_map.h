#pragma once
// The map of the world: an island for each dungeon. A tap on one that is open goes there.
#include <functional>
#include <vector>

#include "foundation/content/part.h"
#include "foundation/flow/command.h"
#include "rules/dungeon/game_rules.h"
#include "ui/camera/clickable_info.h"
#include "ui/camera/simple_camera.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/effect.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "ui/screens/screen.h"
#include "views/dungeon/map/world_label.h"
#include "views/dungeon/world/labels.h"

namespace morvane::views {

// Says how things stand there: what it earns, what opens it, or that all is done.
class WorldMapUi final : public WorldLabel {
 public:
  void Show(const Dungeon& dungeon, bool isHere);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> dungeonLabel_, requiredMapPiecesText_, dungeonIncomeText_;
  Part<SceneObject> youAreHere_, unlockedContainer_, lockedContainer_, finishedContainer_;
};

// An island. Its object has the name of the dungeon.
class WorldMapDungeonInstance final : public Component {
 public:
  Signal<> Tapped;

  Dungeon* Find() const;  // null while nobody knows what will be there
  void Show(const Dungeon* dungeon);
  bool IsLocked() const { return locked_->IsActive(); }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnDisable() override { label_.TakeDown(); }

  std::string locationId_;
  Part<ClickableInfo> clickable_;
  Part<TutorialCameraAnchor> anchor_;
  Part<SceneObject> unlocked_, locked_, finished_;
  TemplateRef<WorldMapUi> worldMapUi_;
  Hanging<WorldMapUi> label_;
};

class WorldMapContext final : public Component {
 public:
  const SimpleCameraConfig& CameraConfig() const { return *cameraConfig_; }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override;
  void Tap(const Dungeon* dungeon);
  void UnlockNextDungeon();

  AssetRef<SimpleCameraConfig> cameraConfig_;
  std::vector<Part<WorldMapDungeonInstance>> dungeonList_;
  LocalizableTextProperty dungeonLockedHeaderText_, dungeonLockedText_, dungeonComingSoonText_;
  CommandList unlockCommand_;
  TemplateRef<FullScreenTextFx> unlockFullScreenTextFx_;
};

// What stands on the screen above the map.
class MapScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<LocalizableText> mapPiecesText_, dungeonBoostText_;
  Part<SceneObject> dungeonBoostPanel_;
};

}  // namespace morvane::views
