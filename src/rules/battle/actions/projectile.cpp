#include "rules/battle/actions/projectile.h"

namespace morvane::rules {

BattleEntity& BringHelper(BattleSimulation& battle, const BattleEntity& caster, const HeroConfig& type, glm::vec2 place,
                          bool isInvulnerable) {
  const HeroData as({}, caster.db.heroId, caster.db.level, caster.db.rarity);
  const auto helper = std::make_shared<BattleEntity>(type, as, battle.Tables());
  helper->teamId = caster.teamId;
  helper->isInvulnerable = isInvulnerable;
  helper->isHelper = true;
  helper->position = place;
  battle.BringIn(helper);
  return *helper;
}

}  // namespace morvane::rules
