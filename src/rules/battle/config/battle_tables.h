#pragma once
// The numbers for fights and for the strength of heroes, besides the hero types. Made once from the authored tables
// and handed to whoever needs it. A default one has no advantages, no limits and no gear.
#include <array>

#include "gamestate/records/inventory.h"
#include "gamestate/tables/gear_config.h"
#include "gamestate/tables/hero_tables.h"

namespace morvane::rules {

// The attributes have gaps in their numbers; places in an array have none.
inline constexpr size_t kAttributeCount = 18;
size_t IndexOf(HeroAttributeType type);

class BattleTables {
 public:
  BattleTables();
  // Heroes fight with the gear that they wear if there is an inventory to find it in.
  explicit BattleTables(const HeroTables& heroes, const GearMainConfig* gear = nullptr,
                        const InventoryGear* inventory = nullptr);

  double GetDamageBonus(Faction attacker, Faction target) const;
  double Clamp(HeroAttributeType type, double value) const;

  const HeroTables* const heroTables = nullptr;
  const GearMainConfig* const gearConfig = nullptr;
  const InventoryGear* const inventory = nullptr;

 private:
  void SetNothing();

  struct Limits {
    double minimum;
    double maximum;
  };
  static constexpr size_t kFactionCount = 7;
  std::array<std::array<double, kFactionCount>, kFactionCount> damageBonus_;
  std::array<Limits, kAttributeCount> limits_;
};

}  // namespace morvane::rules
