#include "tutorial/commands/dungeon_commands.h"

#include <algorithm>

#include "ui/camera/camera_states.h"
#include "views/dungeon/dungeon_context.h"

namespace morvane::tutorial {

// ---- wisps

class CameraWispTutorialState final : public SimpleCamera::State {
 public:
  void OnUpdate() override {
    constexpr float kHighest = 8;
    const DungeonContext* dungeon = DungeonContext::Instance();
    if (!dungeon || !dungeon->Scene()) return;
    glm::vec3& target = context->intendInfo.targetPosition;
    target = dungeon->Scene()->GetTutorialWisp().WorldPlace().position;
    target.y = std::min(target.y, kHighest);
    GlidePivot(*context);
  }
};

void FollowWispTutorialStartCommand::OnEnter(StateMachineContext&) {
  SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  camera->SetState(std::make_shared<CameraWispTutorialState>());
  camera->SetLensShift({0, 0.1f});
}

void FollowWispTutorialEndCommand::OnEnter(StateMachineContext&) {
  SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera) return;
  camera->SetLensShift({0, 0});
  camera->SetState(std::make_shared<CameraDungeonState>());
}

// ---- fights

void SetDungeonBattleStateLatestArea::OnEnter(StateMachineContext&) {
  const ActiveDelvehold* here = ActiveDelvehold::Instance();
  const DungeonArea* newest = here && here->Live() ? here->Current()->GetNewestArea() : nullptr;
  LiveArea* area = newest ? here->Live()->FindArea(newest->Id()) : nullptr;
  if (area) activate ? area->battle.Start() : area->battle.Stop();
}

// ---- upgrades

// Also when there is no such area.
bool UpgradeAreaUntilLevel::IsFinished() const {
  Dungeon* dungeon = Rules().Find(locationId, dungeonId);
  const DungeonArea* area = dungeon ? dungeon->FindArea(areaId) : nullptr;
  return !area || area->Level() >= level;
}

// ---- records

void UpgradeAreaUntilLevel::Serialize(Archive& ar) {
  if (!StoredVersion(ar, 1, "UpgradeAreaUntilLevel")) return;
  ar("locationId", locationId);
  ar("dungeonId", dungeonId);
  ar("areaId", areaId);
  ar("comparator", comparator);
  ar("level", level);
  ar("ignoreBackButton", ignoreBackButton);
  ar("interfaceIds", interfaceIds);
}

void SetDungeonBattleStateLatestArea::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("activate", activate);
}

}  // namespace morvane::tutorial
