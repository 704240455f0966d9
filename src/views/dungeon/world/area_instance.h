#pragma once
// An area of the dungeon as it is seen: who fights there, what piles up, whether there is something to do. Its object
// has the name of the area. One that is still closed lies in the dark, and says what opens it.
#include <vector>

#include "foundation/content/part.h"
#include "foundation/flow/command.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "ui/camera/clickable_info.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "views/dungeon/world/idle_battle_view.h"
#include "views/dungeon/world/labels.h"

namespace morvane::views {

class AreaInstance final : public Component {
 public:
  const std::string& Id() const { return Object().name; }
  void Show(DungeonArea& area, LiveArea* live);  // null while it is closed
  void ShowFinished();                           // all of the dungeon is done

  const SceneObject& WispDock() const { return *wispDock_; }
  const CommandList& UnlockCommands() const { return areaUnlockCommand_; }

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDisable() override;
  void Tap();
  void ShowName();
  void ShowLock();
  void ShowPile();

  Part<ClickableInfo> clickableInfo_;
  Part<TutorialCameraAnchor> cameraAnchor_, crystalCameraAnchor_;
  Part<SceneObject> open_, closed_;  // what is there only then
  Part<IdleBattleView> battle_;
  std::vector<Part<SceneObject>> pileList_;  // the smallest first
  Part<SceneObject> wispDock_, nameAnchor_, lockAnchor_, fightAnchor_, pileAnchor_;
  Part<SceneObject> butterfly_;
  TemplateRef<AreaLabel> nameLabel_;
  TemplateRef<LockLabel> lockLabel_;
  TemplateRef<ValueLabel> pileLabel_;
  LocalizableTextProperty lockedText_;
  CommandList areaUnlockCommand_;

  DungeonArea* area_ = nullptr;
  LiveArea* live_ = nullptr;
  bool isFinished_ = false;
  Hanging<AreaLabel> name_;
  Hanging<LockLabel> lock_;
  Hanging<ValueLabel> pile_;
  Connection labelTapped_;
};

}  // namespace morvane::views
