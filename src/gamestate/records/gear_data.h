#pragma once
// One owned piece of gear as it is stored. Heroes and items know each other only by the item's instance id.
#include <string>
#include <vector>

#include "gamestate/tables/gear_types.h"

namespace morvane::gamestate {

struct GearEnchantmentData {
  HeroAttributeType type = HeroAttributeType::Unknown;
  double effect = 0;  // as it was rolled; what counts is computed from the step
  int32_t step = 0;
  void Serialize(Archive& ar);
};

struct GearData {
  std::string instanceId;
  std::string gearId;  // the kind of item
  int32_t level = 0;
  bool isRefined = false;
  std::vector<GearEnchantmentData> enchantments;  // none or one
  GearRarity creationRarity = GearRarity::None;

  bool IsEnchanted() const { return !enchantments.empty(); }
  void Serialize(Archive& ar);
};

// What a hero wears in a slot.
struct GearIdentifierData {
  GearSlotType slotType = GearSlotType::None;
  std::string gearId;  // the item's instance id
  void Serialize(Archive& ar);
};

}  // namespace morvane::gamestate
