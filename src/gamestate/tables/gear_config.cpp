#include "gamestate/tables/gear_config.h"

#include "foundation/base/log.h"
#include "foundation/base/to_int.h"
#include "foundation/content/problems.h"
#include "gamestate/tables/find_first.h"
#include "gamestate/tables/hero_tables.h"

namespace morvane::gamestate {
// ---- items

void GearItemBalancingEntry::Serialize(Archive& ar) {
  ar("attributeType", attributeType);
  ar("balancing", balancing);
}

const GearItemBalancingEntry* GearItemConfig::GetEntry(HeroAttributeType type) const {
  return FindFirst(balancing, type, &GearItemBalancingEntry::attributeType);
}
GearData GearItemConfig::GenerateGearData(Random& random, int32_t level, bool refined) const {
  return {random.Guid(), id, level, refined, {}, rarity};
}
void GearItemConfig::Serialize(Archive& ar) {
  ar.Id("id", id);
  ar("gearName", gearName);
  ar("sprite", sprite);
  ar("slot", slot);
  ar("rarity", rarity);
  ar("balancing", balancing);
  ar("classRestriction", classRestriction);
  ar("weightRestriction", weightRestriction);
}
void GearItemConfig::Check(Problems& problems) const {
  if (slot == GearSlotType::None) problems.Add("slot", "is missing");
  if (rarity == GearRarity::None) problems.Add("rarity", "is missing");
  const GearRestrictionType restriction = GetRestrictionType(slot);
  if (restriction == GearRestrictionType::Class && classRestriction == HeroClassType::Unknown) {
    problems.Add("classRestriction", "nobody could wear it");
  }
  if (restriction == GearRestrictionType::Weight && weightRestriction == GearWeightType::None) {
    problems.Add("weightRestriction", "nobody could wear it");
  }
}

// ---- rarities

CostsContainer GearRarityConfig::GetShopCosts(bool withGems) const {
  CostsContainer costs;
  if (withGems) {
    costs.AddCosts(HardCurrencyAmount{HardCurrencyType::Gems, shopGemCost});
  } else {
    costs.AddCosts(ItemAmount{InventoryItemType::Gold, shopGoldCost});
  }
  return costs;
}

int32_t GearRarityConfig::GetUpgradeCostGold(int32_t level) const { return ToInt(upgradeCostGold.GetValue(level)); }
int32_t GearRarityConfig::GetUpgradeCostMaterial(int32_t level) const {
  return ToInt(upgradeCostMaterial.GetValue(level));
}
CostsContainer GearRarityConfig::GetUpgradeCost(int32_t level) const {
  CostsContainer costs;
  costs.AddCosts(ItemAmount{InventoryItemType::Gold, GetUpgradeCostGold(level)});
  costs.AddCosts(ItemAmount{InventoryItemType::UpgradeMaterial, GetUpgradeCostMaterial(level)});
  return costs;
}

static int32_t SumUpTo(int32_t level, const BalancingBaseFn& cost) {
  double sum = 0;
  for (int32_t from = 1; from < level; ++from) sum += ToInt(cost.GetValue(from));
  return ToInt(sum);
}
int32_t GearRarityConfig::GetAggregatedGoldCost(int32_t level) const { return SumUpTo(level, upgradeCostGold); }
int32_t GearRarityConfig::GetAggregatedUpgradeMaterialCost(int32_t level) const {
  return SumUpTo(level, upgradeCostMaterial);
}
void GearRarityConfig::Serialize(Archive& ar) {
  ar.Id("rarity", rarity);
  ar("rarityName", rarityName);
  ar("color", color);
  ar("maxLevel", maxLevel);
  ar("maxLevelRefined", maxLevelRefined);
  ar("enchantmentUnlockCost", enchantmentUnlockCost);
  ar("enchantmentRerollCost", enchantmentRerollCost);
  ar("refinementCost", refinementCost);
  ar("dismantleMaterialGain", dismantleMaterialGain);
  ar("shopGoldCost", shopGoldCost);
  ar("shopGemCost", shopGemCost);
  ar("upgradeCostMaterial", upgradeCostMaterial);
  ar("upgradeCostGold", upgradeCostGold);
}

// ---- the other tables

void GearSlotTypeConfig::Serialize(Archive& ar) {
  ar("slotType", slotType);
  ar("name", name);
}
void GearWeightTypeConfig::Serialize(Archive& ar) {
  ar.Id("gearWeightType", gearWeightType);
  ar("name", name);
  ar("icon", icon);
}
void GearEnchantmentConfig::Serialize(Archive& ar) {
  ar.Id("heroAttributeType", heroAttributeType);
  ar("minValue", minValue);
  ar("maxValue", maxValue);
  ar("steps", steps);
}

const GearItemConfig* GearMainConfig::GetGearConfig(std::string_view gearId) const {
  for (const auto& item : gearItemConfig) {
    if (item->id == gearId) return item.Get();
  }
  return nullptr;
}
const GearRarityConfig* GearMainConfig::GetRarityConfig(GearRarity rarity) const {
  return FindFirst(gearRarityConfig, rarity, &GearRarityConfig::rarity);
}
const GearSlotTypeConfig* GearMainConfig::GetSlotConfig(GearSlotType slot) const {
  return FindFirst(gearSlotConfig, slot, &GearSlotTypeConfig::slotType);
}
const GearWeightTypeConfig* GearMainConfig::GetGearWeightTypeConfig(GearWeightType weight) const {
  return FindFirst(gearWeightTypeConfig, weight, &GearWeightTypeConfig::gearWeightType);
}
const GearEnchantmentConfig* GearMainConfig::GetEnchantmentConfig(HeroAttributeType type) const {
  return FindFirst(gearEnchantmentConfig, type, &GearEnchantmentConfig::heroAttributeType);
}
const GearEnchantmentConfig& GearMainConfig::GetRandomEnchantmentConfig(Random& random) const {
  return gearEnchantmentConfig.at(
      static_cast<size_t>(random.Below(static_cast<int32_t>(gearEnchantmentConfig.size()))));
}

double GearMainConfig::GetValue(const GearItemBalancingEntry& entry, int32_t level, bool refined) const {
  return entry.balancing.GetValue(level) * (refined ? refinementStatMultiplier : 1);
}
double GearMainConfig::GetValue(const GearItemConfig& item, HeroAttributeType type, int32_t level, bool refined) const {
  const GearItemBalancingEntry* entry = item.GetEntry(type);
  return entry ? GetValue(*entry, level, refined) : 0;
}
double GearMainConfig::GetEffectValue(const GearEnchantmentData& enchantment) const {
  const GearEnchantmentConfig* config = GetEnchantmentConfig(enchantment.type);
  return config ? config->GetEffectValue(enchantment.step) : 0;
}
double GearMainConfig::GetPowerLevel(const GearData& gear) const {
  const GearItemConfig* item = GetGearConfig(gear.gearId);
  if (!item) return 0;
  const auto value = [&](HeroAttributeType type) { return GetValue(*item, type, gear.level, gear.isRefined); };
  const double strength = value(HeroAttributeType::Strength);
  return value(HeroAttributeType::MaxHealth) / 10 + strength + strength * 3 * value(HeroAttributeType::CriticalChance) +
         value(HeroAttributeType::DefensePhysical) * 4 / 5 + value(HeroAttributeType::DefenseMagical) * 4 / 5;
}

std::string GearMainConfig::GetDisplayValue(const HeroTables& heroes, const GearItemBalancingEntry& entry,
                                            int32_t level, bool refined) const {
  if (const HeroAttributeConfig* attribute = heroes.GetConfig(entry.attributeType)) {
    return attribute->FormattedValueString(GetValue(entry, level, refined), true);
  }
  LogPlain(LogSeverity::Error, "Gear has attribute without matching config!");
  return {};
}
std::string GearMainConfig::GetItemTypeDescription(const GearData& gear) const {
  const GearItemConfig* item = GetGearConfig(gear.gearId);
  const GearRarityConfig* rarity = item ? GetRarityConfig(item->rarity) : nullptr;
  const GearSlotTypeConfig* slot = item ? GetSlotConfig(item->slot) : nullptr;
  if (!rarity || !slot) return {};
  return rarity->rarityName.LocalizedText() + (gear.isRefined ? "+ / " : " / ") + slot->name.LocalizedText();
}

void GearMainConfig::Serialize(Archive& ar) {
  ar("refinementStatMultiplier", refinementStatMultiplier);
  ar("dismantleInvestedCurrencyRatio", dismantleInvestedCurrencyRatio);
  ar("gearItemConfig", gearItemConfig);
  ar("gearRarityConfig", gearRarityConfig);
  ar("gearSlotConfig", gearSlotConfig);
  ar("gearEnchantmentConfig", gearEnchantmentConfig);
  ar("gearWeightTypeConfig", gearWeightTypeConfig);
}
void GearMainConfig::Check(Problems& problems) const {
  for (const auto& item : gearItemConfig) {
    if (!GetRarityConfig(item->rarity)) {
      problems.Add("gearRarityConfig", "lacks " + std::string(NameOf(item->rarity)) + ", the rarity of " + item->id);
    }
    if (GetGearConfig(item->id) != item.Get()) problems.Add("gearItemConfig", "two items have the id " + item->id);
  }
  for (const GearRarityConfig& config : gearRarityConfig) {
    const bool hasItem = std::ranges::any_of(gearItemConfig, [&](const auto& i) { return i->rarity == config.rarity; });
    if (!hasItem) problems.Add("gearItemConfig", "no item is " + std::string(NameOf(config.rarity)));
  }
  if (gearEnchantmentConfig.empty()) problems.Add("gearEnchantmentConfig", "needs an entry");
  for (const GearEnchantmentConfig& enchantment : gearEnchantmentConfig) {
    if (enchantment.steps < 1) problems.Add("gearEnchantmentConfig", "steps must be above 0");
  }
}

}  // namespace morvane::gamestate
