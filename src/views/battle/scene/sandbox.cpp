#include "views/battle/scene/sandbox.h"

#include "foundation/base/context_store.h"
#include "rules/dungeon/game_rules.h"
#include "views/battle/battle_context.h"

namespace morvane::views {

void BattleSandbox::LateUpdate() {
  input_.Update();
  if (const auto tap = input_.CheckClicked()) {
    Spawn(SimpleCamera::Instance()->GetCamera().GetView().RayThrough(*tap));
  }
}

void BattleSandbox::Spawn(const Ray& ray) const {
  const std::optional<float> distance = HitGround(ray);
  const auto spawn = ContextConfigStore::Instance()->GetConfig<BattleSandboxSpawnConfig>();
  BattleContext& battle = *BattleContext::Instance();
  if (!distance || !spawn || !spawn->enabled || battle.State() != BattleContext::BattleState::Running) return;
  HeroConfigAndDb chosen = spawn->selectedSandboxHeroConfigAndDb;
  if (!chosen.config) chosen.config = dummy_;
  EntityRef fighter = chosen.Completed(1).CreateBattleEntity(Rules().heroes.battleTables);
  fighter->teamId = spawn->teamId;
  const glm::vec3 at = ray.At(*distance);
  fighter->position = {at.x, at.z};
  battle.Director().Simulation()->BringIn(std::move(fighter));
  battle.Director().Set(BattleDirector::Hold::Ended, false);
}

}  // namespace morvane::views
