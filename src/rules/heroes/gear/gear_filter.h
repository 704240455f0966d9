#pragma once
// Narrows and orders the player's gear for lists. It holds until the game changes: make a new one each time.
//
//   GearFilter(gear).FilterByGearRestrictions(slot, heroType).FilterByNoOwner().OrderByDefault().Get()
#include <string_view>
#include <vector>

#include "rules/heroes/gear/gear_manager.h"

namespace morvane::rules {

class GearFilter {
 public:
  explicit GearFilter(const GearManager& gear);

  GearFilter& FilterBySlotType(GearSlotType slot);
  GearFilter& FilterByGearRestrictions(GearSlotType slot, const HeroConfig& hero);  // what the hero can wear there
  GearFilter& Exclude(std::string_view instanceId);
  GearFilter& FilterByNoOwner();
  GearFilter& FilterByEquipped();

  GearFilter& OrderByDefault();  // the rarest first, then by level, power and kind
  GearFilter& OrderByPower();    // the strongest first

  std::vector<GearRef> Get() const;

 private:
  template <class Test>
  GearFilter& Keep(Test test);
  std::vector<const OwnedGear*> items_;
};

}  // namespace morvane::rules
