#pragma once
// Which gear there is, and what its rarity and level make of it. What the player may do with it is said in
// `rules/heroes`.
#include <string>
#include <vector>

#include "foundation/base/random.h"
#include "foundation/content/curve.h"
#include "foundation/text/text.h"
#include "gamestate/records/gear_data.h"
#include "gamestate/rewards/costs.h"

namespace morvane::gamestate {

struct HeroTables;

// An attribute that an item raises, by its level.
struct GearItemBalancingEntry {
  HeroAttributeType attributeType = HeroAttributeType::Unknown;
  BalancingBaseFn balancing;
  void Serialize(Archive& ar);
};

// A kind of item.
struct GearItemConfig final : Asset {
  std::string id;
  LocalizableTextProperty gearName;
  PictureRef sprite;
  GearSlotType slot = GearSlotType::None;
  GearRarity rarity = GearRarity::None;
  std::vector<GearItemBalancingEntry> balancing;
  HeroClassType classRestriction = HeroClassType::Unknown;  // of weapons
  GearWeightType weightRestriction = GearWeightType::None;  // of armour and helmets

  const GearItemBalancingEntry* GetEntry(HeroAttributeType type) const;  // the first one, or null
  // A new item, which belongs to nobody yet.
  GearData GenerateGearData(Random& random, int32_t level = 1, bool refined = false) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct GearRarityConfig {
  GearRarity rarity = GearRarity::None;
  LocalizableTextProperty rarityName;
  Color color;
  int32_t maxLevel = 0;
  int32_t maxLevelRefined = 0;
  int32_t enchantmentUnlockCost = 0;  // in gems, like the next two
  int32_t enchantmentRerollCost = 0;
  int32_t refinementCost = 0;
  int32_t dismantleMaterialGain = 0;
  int32_t shopGoldCost = 0;
  int32_t shopGemCost = 0;
  BalancingBaseFn upgradeCostMaterial;
  BalancingBaseFn upgradeCostGold;

  int32_t GetMaxLevel(bool isRefined) const { return isRefined ? maxLevelRefined : maxLevel; }
  int32_t GetEnchantmentCost(bool enchanted) const { return enchanted ? enchantmentRerollCost : enchantmentUnlockCost; }
  CostsContainer GetShopCosts(bool withGems) const;

  // From this level to the next one.
  int32_t GetUpgradeCostGold(int32_t level) const;
  int32_t GetUpgradeCostMaterial(int32_t level) const;
  CostsContainer GetUpgradeCost(int32_t level) const;
  // From the first level to this one.
  int32_t GetAggregatedGoldCost(int32_t level) const;
  int32_t GetAggregatedUpgradeMaterialCost(int32_t level) const;
  void Serialize(Archive& ar);
};

struct GearSlotTypeConfig {
  GearSlotType slotType = GearSlotType::None;
  LocalizableTextProperty name;
  void Serialize(Archive& ar);
};

struct GearWeightTypeConfig {
  GearWeightType gearWeightType = GearWeightType::None;
  LocalizableTextProperty name;
  PictureRef icon;
  void Serialize(Archive& ar);
};

// An attribute that an enchantment can raise, in equal steps from `minValue` to `maxValue`.
struct GearEnchantmentConfig {
  HeroAttributeType heroAttributeType = HeroAttributeType::Unknown;
  double minValue = 0;
  double maxValue = 0;
  int32_t steps = 1;

  double StepSize() const { return steps > 0 ? (maxValue - minValue) / steps : 0; }
  double GetEffectValue(int32_t step) const { return minValue + StepSize() * step; }
  int32_t RollRandomStep(Random& random) const { return random.Below(steps + 1); }
  void Serialize(Archive& ar);
};

struct GearMainConfig final : Asset {
  double refinementStatMultiplier = 1.1;
  float dismantleInvestedCurrencyRatio = 0;  // of the upgrade material that was spent on an item
  std::vector<AssetRef<GearItemConfig>> gearItemConfig;
  std::vector<GearRarityConfig> gearRarityConfig;
  std::vector<GearSlotTypeConfig> gearSlotConfig;
  std::vector<GearEnchantmentConfig> gearEnchantmentConfig;
  std::vector<GearWeightTypeConfig> gearWeightTypeConfig;

  // The first entry that fits, or null.
  const GearItemConfig* GetGearConfig(std::string_view gearId) const;
  const GearRarityConfig* GetRarityConfig(GearRarity rarity) const;
  const GearSlotTypeConfig* GetSlotConfig(GearSlotType slot) const;
  const GearWeightTypeConfig* GetGearWeightTypeConfig(GearWeightType weight) const;
  const GearEnchantmentConfig* GetEnchantmentConfig(HeroAttributeType type) const;
  const GearEnchantmentConfig& GetRandomEnchantmentConfig(Random& random) const;

  // What an item of that level adds to the attribute.
  double GetValue(const GearItemBalancingEntry& entry, int32_t level, bool refined) const;
  double GetValue(const GearItemConfig& item, HeroAttributeType type, int32_t level, bool refined) const;
  // What the enchantment adds now, whatever it added when it was rolled.
  double GetEffectValue(const GearEnchantmentData& enchantment) const;
  double GetPowerLevel(const GearData& gear) const;

  // As the player reads them: "12%", "Epic+ / Weapon".
  std::string GetDisplayValue(const HeroTables& heroes, const GearItemBalancingEntry& entry, int32_t level,
                              bool refined) const;
  std::string GetItemTypeDescription(const GearData& gear) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::gamestate
