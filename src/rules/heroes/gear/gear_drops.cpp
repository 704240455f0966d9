#include "rules/heroes/gear/gear_drops.h"

#include "foundation/base/log.h"
#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "gamestate/tables/find_first.h"

namespace morvane::rules {

static const Logger kLog("GearDropConfig");

// ---- items

GearRarity GearDropDungeonConfig::RollRandomRarity(Random& random) const {
  std::vector<int32_t> tickets;
  for (const RarityChance& chance : rarityChance) tickets.push_back(chance.tickets);
  const int32_t drawn = random.Draw(tickets);
  const GearRarity rarity = drawn < 0 ? GearRarity::None : rarityChance[static_cast<size_t>(drawn)].rarity;
  if (rarity == GearRarity::None) kLog.Error("GearRarity.None was rolled!");
  return rarity;
}

std::vector<const GearItemConfig*> PickGearTypes(const GearMainConfig& gear, GearRarity rarity, size_t count,
                                                 Random& random) {
  std::vector<const GearItemConfig*> types;
  for (const AssetRef<GearItemConfig>& type : gear.gearItemConfig) {
    if (type->rarity == rarity) types.push_back(type.Get());
  }
  random.Shuffle(types);
  if (types.size() > count) types.resize(count);
  return types;
}

std::optional<std::vector<GearData>> GearDropConfig::RollRandomDungeonAreaBattleReward(const GearMainConfig& gear,
                                                                                       const GameDatabase& db,
                                                                                       int32_t dungeonIndex,
                                                                                       const std::string& streakId,
                                                                                       Random& random) const {
  if (dungeonIndex < 0 || dungeonIndex >= static_cast<int32_t>(dungeonDropList.size())) {
    kLog.Error("Nothing says what drops in dungeon " + std::to_string(dungeonIndex + 1));
    return {};
  }
  const GearDropDungeonConfig& dungeon = dungeonDropList[static_cast<size_t>(dungeonIndex)];
  if (!dungeon.dungeonBattleDropChance.Roll(db.statistics.random.GetState(streakId).lastSuccess, random)) return {};
  std::vector<GearData> items;
  for (const GearItemConfig* type : PickGearTypes(gear, dungeon.RollRandomRarity(random), 1, random)) {
    items.push_back(type->GenerateGearData(random));
  }
  return items;
}

std::string GearDropStreakId(const std::string& locationId, const std::string& dungeonId) {
  return locationId + "-" + dungeonId + "-gearRandomness";
}

// ---- gold

static int32_t GoldOf(const std::vector<GearDropConfig::RarityToGoldDrop>& table, Rarity rarity) {
  const auto* entry = FindFirst(table, rarity, &GearDropConfig::RarityToGoldDrop::rarity);
  return entry ? entry->goldDrop : 0;
}
int32_t GearDropConfig::GetGoldDrop(const Waves& waves) const {
  int32_t gold = 0;
  for (const HeroConfigAndDb& enemy : GetAllValidHeroConfigAndDbs(waves)) {
    gold += GoldOf(baseRarityGoldDrop, enemy.config->baseRarity) + GoldOf(fusionRarityGoldDrop, enemy.rarity);
    if (levelGoldDivisor != 0) gold += enemy.level / levelGoldDivisor;
  }
  return gold;
}

// ---- content

void GearDropDungeonConfig::RarityChance::Serialize(Archive& ar) {
  ar("rarity", rarity);
  ar("tickets", tickets);
}
void GearDropDungeonConfig::Serialize(Archive& ar) {
  ar("dungeonBattleDropChance", dungeonBattleDropChance);
  ar("rarityChance", rarityChance);
}
void GearDropConfig::RarityToGoldDrop::Serialize(Archive& ar) {
  ar("rarity", rarity);
  ar("goldDrop", goldDrop);
}
void GearDropConfig::Serialize(Archive& ar) {
  ar("levelGoldDivisor", levelGoldDivisor);
  ar("baseRarityGoldDrop", baseRarityGoldDrop);
  ar("fusionRarityGoldDrop", fusionRarityGoldDrop);
  ar("dungeonDropList", dungeonDropList);
}
void GearDropConfig::Check(Problems& problems) const {
  for (const GearDropDungeonConfig& dungeon : dungeonDropList) {
    int32_t tickets = 0;
    for (const auto& chance : dungeon.rarityChance) {
      if (chance.rarity == GearRarity::None) problems.Add("dungeonDropList", "a rarity is missing");
      tickets += chance.tickets;
    }
    if (tickets <= 0) problems.Add("dungeonDropList", "rarityChance needs tickets");
  }
}

}  // namespace morvane::rules
