#include "gamestate/records/gear_data.h"

namespace morvane::gamestate {

void GearEnchantmentData::Serialize(Archive& ar) {
  const int32_t version = ar.Version(2, "GearEnchantmentData");
  ar("type", type);
  ar("effect", effect);
  if (version >= 2) ar("step", step);
}

void GearData::Serialize(Archive& ar) {
  ar.Version(1, "GearData");
  ar("instanceId", instanceId);
  ar("gearId", gearId);
  ar("level", level);
  ar("isRefined", isRefined);
  ar("enchantments", enchantments);
  ar("creationRarity", creationRarity);
}

void GearIdentifierData::Serialize(Archive& ar) {
  ar.Version(1, "GearIdentifierData");
  ar("slotType", slotType);
  ar("gearId", gearId);
}

}  // namespace morvane::gamestate
