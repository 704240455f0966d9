#pragma once
// Commands that lead the player's eye: the camera goes somewhere, something bursts there.
#include "tutorial/commands/command.h"
#include "ui/effects/world_fx.h"

namespace morvane::tutorial {

// Sends the camera somewhere, and gives it time to arrive.
class MoveCameraCommand : public ICommand {
 public:
  float targetWaitTime = 0;  // seconds

  void OnEnter(StateMachineContext&) override;
  void Update(StateMachineContext&) override;
  bool IsFinished() const override { return targetWaitTime <= waitTime_; }

 protected:
  virtual const SceneObject* FindTarget() const = 0;  // null: the camera stays

 private:
  float waitTime_ = 0;
};

// Whether the player may move the camera.
class SetCameraState final : public InstantCommand {
 public:
  enum class Action : int32_t { Enable, Disable };
  Action action = Action::Enable;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(SetCameraState::Action);

class MoveCameraToTutorialAnchor final : public InstantCommand {
 public:
  std::string targetAnchorId;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

class MoveCameraToLatestArea final : public MoveCameraCommand {
 public:
  enum class TargetType : int32_t { Target, LastUnlocked, BeforeLastUnlocked };
  std::string targetAreaId;
  TargetType targetType = TargetType::Target;
  void Serialize(Archive& ar) override;

 private:
  const SceneObject* FindTarget() const override;
};
EnumNames NamesOf(MoveCameraToLatestArea::TargetType);

class MoveCameraToLatestDungeon final : public MoveCameraCommand {
 public:
  enum class TargetType : int32_t { Target, LastUnlocked, Current };
  std::string targetDungeonId;
  TargetType targetType = TargetType::Target;
  void Serialize(Archive& ar) override;

 private:
  const SceneObject* FindTarget() const override;
};
EnumNames NamesOf(MoveCameraToLatestDungeon::TargetType);

// On the map, to the next dungeon that is closed or to the last that is open.
class MapMoveCameraToDungeon final : public InstantCommand {
 public:
  enum class TargetType : int32_t { NextLocked, LastUnlocked };
  TargetType targetType = TargetType::NextLocked;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(MapMoveCameraToDungeon::TargetType);

class PlayFxAtTutorialAnchor final : public InstantCommand {
 public:
  std::string targetAnchorId;
  TemplateRef<WorldFxInstance> worldFxInstance;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

// Where a new area, or a new dungeon on the map, has just opened.
class PlayUnlockAreaFx final : public InstantCommand {
 public:
  TemplateRef<WorldFxInstance> worldFxInstance;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};
class PlayUnlockDungeonFx final : public InstantCommand {
 public:
  TemplateRef<WorldFxInstance> worldFxInstance;
  void OnEnter(StateMachineContext&) override;
  void Serialize(Archive& ar) override;
};

}  // namespace morvane::tutorial
