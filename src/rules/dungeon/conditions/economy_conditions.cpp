#include "rules/dungeon/conditions/economy_conditions.h"

#include <algorithm>

#include "rules/dungeon/active_delvehold.h"

namespace morvane::rules {

// Null also while its scene is loading.
static const LiveDungeon* Here() { return ActiveDelvehold::Instance() ? ActiveDelvehold::Instance()->Live() : nullptr; }

// ---- upgrades

static bool CanUpgradeAll(std::initializer_list<const Upgradable*> things, int32_t times) {
  double cost = 0;
  for (const Upgradable* thing : things) {
    for (int32_t i = 0; i < times; ++i) {
      if (!thing->CanUpgrade(thing->Level() + i)) return false;
      cost += thing->GetCost(thing->Level() + i);
    }
  }
  return cost <= Here()->dungeon.Cash();
}

bool CanUpgradeCrystal::Evaluate() { return Here() && CanUpgradeAll({&Here()->dungeon.fountain}, numberOfUpgrades); }
bool CanUpgradeWisps::Evaluate() { return Here() && CanUpgradeAll({&Here()->dungeon.wisps}, numberOfUpgrades); }
bool CanUpgradeCrystalAndWisps::Evaluate() {
  return Here() && CanUpgradeAll({&Here()->dungeon.fountain, &Here()->dungeon.wisps}, numberOfUpgrades);
}

void CanUpgradeCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("numberOfUpgrades", numberOfUpgrades);
}

// ---- piles

bool DungeonAreaCrystalPileSizeCondition::Evaluate() {
  if (!Here() || Here()->areas.empty()) return false;
  const Wisps& wisps = Here()->dungeon.wisps;
  const double largest = std::ranges::max_element(Here()->areas, {}, &LiveArea::crystals)->crystals;
  return Eval(comparator, largest, wisps.config.GetInventoryCapacity(wisps.Level()) * wispCarryMultiplier);
}

void DungeonAreaCrystalPileSizeCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("wispCarryMultiplier", wispCarryMultiplier);
  ar("comparator", comparator);
}

bool DungeonCrystalConverterPileSizeCondition::Evaluate() {
  return Here() && Eval(comparator, Here()->fountain.crystals,
                        Here()->dungeon.fountain.GetConversionAmount() * conversionAmountMultiplier);
}

void DungeonCrystalConverterPileSizeCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("conversionAmountMultiplier", conversionAmountMultiplier);
  ar("comparator", comparator);
}

// ---- rates

bool DungeonBottleneckCondition::Evaluate() {
  return Here() && Here()->dungeon.GetRates().GetBottleneckType() == bottleneckType;
}

void DungeonBottleneckCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("bottleneckType", bottleneckType);
}

bool DungeonEfficiencyCondition::Evaluate() {
  return CurrentDungeon() && Eval(comp, CurrentDungeon()->GetRates().GetEfficiency(bottleneckType), threshold);
}

void DungeonEfficiencyCondition::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) != 1) return;
  ar("bottleneckType", bottleneckType);
  ar("threshold", threshold);
  ar("comp", comp);
}

}  // namespace morvane::rules
