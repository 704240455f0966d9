#include "tutorial/commands/camera_commands.h"

#include <algorithm>

#include "engine/scene/world.h"
#include "ui/camera/camera_states.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "views/battle/battle_context.h"
#include "views/battle/scene/battle_camera.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/scene/close_up.h"

namespace morvane::tutorial {

// ---- places

static const DungeonArea* NewestArea() {
  Dungeon* dungeon = CurrentDungeon();
  return dungeon ? dungeon->GetNewestArea() : nullptr;
}

// Islands of the map and areas are known by their ids.
static const SceneObject* LastReachedDungeon() {
  Dungeon* dungeon = CurrentDungeon();
  const Dungeon* last = dungeon ? dungeon->location.GetLastReachedDungeon() : nullptr;
  return last ? TutorialCameraAnchor::Get(last->Id()) : nullptr;
}

static const SceneObject* NextLockedDungeon() {
  const Dungeon* here = CurrentDungeon();
  if (!here) return nullptr;
  const auto& all = here->location.dungeons;
  const auto next = std::ranges::find_if(all, [](const Dungeon& dungeon) { return !dungeon.HasMapPieces(); });
  return next == all.end() ? nullptr : TutorialCameraAnchor::Get(next->Id());
}

// The player may have gone on: what he looks at now is not taken from him.
static void LookAt(const SceneObject* target) {
  SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera || !target || !target->IsActiveInTree() || IsCloseUp()) return;
  camera->SetTargetPosition(target->WorldPlace().position);
}

static void Play(TemplateRef<WorldFxInstance> effect, const SceneObject* at) {
  if (effect && at && at->IsActiveInTree()) SpawnFx(effect, *at);
}

// ---- the camera

void MoveCameraCommand::OnEnter(StateMachineContext&) {
  waitTime_ = 0;
  LookAt(FindTarget());
}

void MoveCameraCommand::Update(StateMachineContext&) {
  if (const SimpleCamera* camera = SimpleCamera::Instance()) waitTime_ += camera->GetWorld().time.frame;
}

void SetCameraState::OnEnter(StateMachineContext&) {
  SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  if (action == Action::Disable) return camera->SetState(nullptr);
  if (DungeonContext::Instance()) camera->SetState(std::make_shared<CameraDungeonState>());
  if (BattleContext* battle = BattleContext::Instance()) {
    camera->SetState(std::make_shared<CameraBattleState>(battle->Director(), battle->Views()));
  }
}

void MoveCameraToTutorialAnchor::OnEnter(StateMachineContext&) { LookAt(TutorialCameraAnchor::Get(targetAnchorId)); }

const SceneObject* MoveCameraToLatestArea::FindTarget() const {
  if (targetType == TargetType::Target) return TutorialCameraAnchor::Get(targetAreaId);
  const DungeonArea* area = NewestArea();
  if (area && targetType == TargetType::BeforeLastUnlocked && area->index > 0) {
    area = &area->dungeon.areas[static_cast<size_t>(area->index - 1)];
  }
  return area ? TutorialCameraAnchor::Get(area->Id()) : nullptr;
}

const SceneObject* MoveCameraToLatestDungeon::FindTarget() const {
  switch (targetType) {
    case TargetType::Target: return TutorialCameraAnchor::Get(targetDungeonId);
    case TargetType::LastUnlocked: return LastReachedDungeon();
    case TargetType::Current: return CurrentDungeon() ? TutorialCameraAnchor::Get(CurrentDungeon()->Id()) : nullptr;
  }
  return nullptr;
}

void MapMoveCameraToDungeon::OnEnter(StateMachineContext&) {
  LookAt(targetType == TargetType::NextLocked ? NextLockedDungeon() : LastReachedDungeon());
}

// ---- effects

void PlayFxAtTutorialAnchor::OnEnter(StateMachineContext&) {
  const SceneObject* anchor = TutorialCameraAnchor::Get(targetAnchorId);
  LookAt(anchor);
  Play(worldFxInstance, anchor);
}

void PlayUnlockAreaFx::OnEnter(StateMachineContext&) {
  const DungeonArea* area = NewestArea();
  if (area) Play(worldFxInstance, TutorialCameraAnchor::Get(area->Id()));
}

void PlayUnlockDungeonFx::OnEnter(StateMachineContext&) { Play(worldFxInstance, LastReachedDungeon()); }

// ---- records

EnumNames NamesOf(SetCameraState::Action) {
  static constexpr const char* names[] = {"Enable", "Disable"};
  return MakeNames(names);
}
EnumNames NamesOf(MoveCameraToLatestArea::TargetType) {
  static constexpr const char* names[] = {"Target", "LastUnlocked", "BeforeLastUnlocked"};
  return MakeNames(names);
}
EnumNames NamesOf(MoveCameraToLatestDungeon::TargetType) {
  static constexpr const char* names[] = {"Target", "LastUnlocked", "Current"};
  return MakeNames(names);
}

EnumNames NamesOf(MapMoveCameraToDungeon::TargetType) {
  static constexpr const char* names[] = {"NextLocked", "LastUnlocked"};
  return MakeNames(names);
}

void SetCameraState::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1, "SetCameraState")) ar.Main("action", action);
}

void MoveCameraToTutorialAnchor::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("targetAnchorId", targetAnchorId);
}

void MoveCameraToLatestArea::Serialize(Archive& ar) {
  if (StoredVersion(ar, 2) != 2) return;
  ar("targetAreaId", targetAreaId);
  ar("targetType", targetType);
  ar("targetWaitTime", targetWaitTime);
}

void MoveCameraToLatestDungeon::Serialize(Archive& ar) {
  if (StoredVersion(ar, 2) != 2) return;
  ar("targetDungeonId", targetDungeonId);
  ar("targetType", targetType);
  ar("targetWaitTime", targetWaitTime);
}

void MapMoveCameraToDungeon::Serialize(Archive& ar) {
  if (StoredVersion(ar, 2) == 2) ar.Main("targetType", targetType);
}

void PlayFxAtTutorialAnchor::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("targetAnchorId", targetAnchorId);
  ar("worldFxInstance", worldFxInstance);
}

void PlayUnlockAreaFx::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("worldFxInstance", worldFxInstance);
}

void PlayUnlockDungeonFx::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("worldFxInstance", worldFxInstance);
}

}  // namespace morvane::tutorial
