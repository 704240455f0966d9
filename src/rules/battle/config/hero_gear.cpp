#include "rules/battle/config/hero_gear.h"

#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

bool CanWear(const HeroConfig& type, const GearItemConfig& gear) {
  switch (GetRestrictionType(gear.slot)) {
    case GearRestrictionType::Class: return gear.classRestriction == type.classType;
    case GearRestrictionType::Weight: return gear.weightRestriction == GetGearWeightType(type.classType);
    default: return true;
  }
}

}  // namespace morvane::rules
