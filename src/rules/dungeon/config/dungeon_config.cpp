#include "rules/dungeon/config/dungeon_config.h"

#include "foundation/content/problems.h"
#include "foundation/remote_numbers.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/dungeon/progress/quests.h"

namespace morvane::rules {

void DungeonConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("name", displayName);
  ar("adventureConfig", adventureConfig);
  ar("completedCostMultiplier", completedCostMultiplier);
  ar("wispCostMultiplier", wispCostMultiplier);
  ar("crystalCostMultiplier", crystalCostMultiplier);
  ar("ascensionBoostMultiplier", ascensionBoostMultiplier);
  ar("requiredMapPieces", requiredMapPieces);
  ar("startingCash", startingCash);
  ar("isComingSoon", isComingSoon);
  ar("scene", scene);
  ar("areaBalancingList", areaBalancingList);
  ar("quests", quests);
  ar("battleScene", battleScene);
}

void DungeonConfig::Check(Problems& problems) const {
  if (areaBalancingList.empty() && !isComingSoon) problems.Add("areaBalancingList", "a dungeon needs an area");
  if (adventureConfig && adventureConfig->GetTotalKeys() >= static_cast<int32_t>(areaBalancingList.size())) {
    problems.Add("adventureConfig", "has " + std::to_string(adventureConfig->GetTotalKeys()) +
                                        " keys, but the first area is open without one: at most " +
                                        std::to_string(areaBalancingList.size() - 1) + " can open something");
  }
  if (quests) quests->CheckFor(*this, problems);
}

void LocationConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("dungeonConfigList", dungeonConfigList);
}
void LocationConfigList::Serialize(Archive& ar) { ar.Main("locationConfigList", locationConfigList); }

std::string DungeonGlobalConfig::GetAreaName(int32_t number) const { return areaLoca.Filled({std::to_string(number)}); }
std::string DungeonGlobalConfig::GetStageName(int32_t number) const {
  return stageLoca.Filled({std::to_string(number)});
}
bool DungeonGlobalConfig::CrystalRefillEnabled() { return RemoteValue("dungeon.crystalRefill.enabled", false); }
int32_t DungeonGlobalConfig::CrystalsRefillGemCost() const {
  return RemoteAmount("dungeon.crystalRefill.gemCost", crystalsRefillGemCost);
}
TimeSpan DungeonGlobalConfig::CrystalRefillDuration() const {
  return RemoteMinutes("dungeon.crystalRefill.rewardDuration", crystalsRefillDuration.Timespan());
}
void DungeonGlobalConfig::Serialize(Archive& ar) {
  ar("areaLoca", areaLoca);
  ar("stageLoca", stageLoca);
  ar("dungeonFinishedBoost", dungeonFinishedBoost);
  ar("crystalsRefillGemCost", crystalsRefillGemCost);
  ar("crystalsRefillDuration", crystalsRefillDuration);
}

void GlobalConfig::Serialize(Archive& ar) {
  ar("offlineCashMultiplier", offlineCashMultiplier);
  ar("offlineCashTrigger", offlineCashTrigger);
  ar("maxOfflineEarning", maxOfflineEarning);
  ar("maxOfflineEarningPlus10Manager", maxOfflineEarningPlus10Manager);
  ar("reviewLocationId", reviewLocationId);
  ar("reviewDungeonId", reviewDungeonId);
  ar("reviewAreaId", reviewAreaId);
  ar("reviewConditionList", reviewConditionList);
}

void BattleRewardCalculationConfig::DivisorFn::Serialize(Archive& ar) {
  ar("baseValue", baseValue);
  ar("divisorValue", divisorValue);
}
void BattleRewardCalculationConfig::Serialize(Archive& ar) {
  ar("xpDivisorFn", xpDivisorFn);
  ar("valorDivisorFn", valorDivisorFn);
  ar("battleGoldReward", battleGoldReward);
}
void BattleRewardCalculationConfig::Check(Problems& problems) const {
  if (xpDivisorFn.divisorValue == 0) problems.Add("xpDivisorFn", "cannot divide by 0");
  if (valorDivisorFn.divisorValue == 0) problems.Add("valorDivisorFn", "cannot divide by 0");
}

void IdleBattleConfig::Serialize(Archive& ar) {
  ar("idleHero", idleHero);
  ar("idleHeroRanged", idleHeroRanged);
  ar("idleEnemy", idleEnemy);
}
void IdleBattleConfig::Check(Problems& problems) const {
  // A hit has to take exactly 1 from an enemy whose health is the seconds that it lasts.
  for (const AssetRef<HeroConfig>& hero : {idleHero, idleHeroRanged}) {
    if (!hero || !hero->defaultAttack) continue;
    const AttackAction& attack = *hero->defaultAttack;
    if (attack.attackPoint + attack.attackBackSwing != 1) problems.Add(hero->name + " must hit once a second");
    if (!hero->moveAction) problems.Add(hero->name + " cannot walk to the next enemy");
  }
}

}  // namespace morvane::rules
