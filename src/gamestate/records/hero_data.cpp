#include "gamestate/records/hero_data.h"

#include <algorithm>

namespace morvane::gamestate {

void HeroData::SetGear(GearSlotType slot, const std::string& gearId) {
  RemoveGear(slot);
  gear.push_back({slot, gearId});
}
void HeroData::RemoveGear(const std::string& gearId) {
  std::erase_if(gear, [&](const GearIdentifierData& worn) { return worn.gearId == gearId; });
}
void HeroData::RemoveGear(GearSlotType slot) {
  std::erase_if(gear, [slot](const GearIdentifierData& worn) { return worn.slotType == slot; });
}
const GearIdentifierData* HeroData::GetGear(GearSlotType slot) const {
  const auto worn = std::ranges::find(gear, slot, &GearIdentifierData::slotType);
  return worn == gear.end() ? nullptr : &*worn;
}
GearSlotType HeroData::IsEquipped(const std::string& gearId) const {
  const auto worn = std::ranges::find(gear, gearId, &GearIdentifierData::gearId);
  return worn == gear.end() ? GearSlotType::None : worn->slotType;
}

void HeroData::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "HeroData");
  ar("id", id);
  ar("heroId", heroId);
  ar("level", level);
  ar("rarity", rarity);
  if (version >= 2) ar("gear", gear);
}

float GetHealth(const std::vector<HeroStateData>& states, const std::string& id) {
  const auto state = std::ranges::find(states, id, &HeroStateData::id);
  return state == states.end() ? 1 : state->hp;
}
int32_t GetActionPoints(const std::vector<HeroStateData>& states, const std::string& id) {
  const auto state = std::ranges::find(states, id, &HeroStateData::id);
  return state == states.end() ? 0 : state->ap;
}

void HeroStateData::Serialize(Archive& ar) {
  ar.Version(1, "HeroHealthInfo");
  ar("id", id);
  ar("hp", hp);
  ar("ap", ap);
}

void BattleEnemyData::Serialize(Archive& ar) {
  ar.Version(1, "StatisticsLabyrinthNodeBattleEnemyInfo");
  ar("entityId", entityId);
  ar("heroId", heroId);
  ar("rarity", rarity);
  ar("level", level);
  ar("isBoss", isBoss);
}

void BattleEnemyWave::Serialize(Archive& ar) {
  ar.Version(1);
  ar("data", data);
}

}  // namespace morvane::gamestate
