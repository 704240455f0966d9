#pragma once
// What fights and the strength of heroes are computed with, besides the hero types. Made once from the authored tables
// and handed to whoever needs it. A default one has no advantages, no limits and no gear.
#include <array>
#include <string>
#include <vector>

#include "gamestate/gear_data.h"
#include "gamestate/hero_tables.h"

namespace morvane::rules {

struct HeroConfig;

// What heroes wear. The rules of heroes know it; without them nobody wears anything.
class GearLookup {
 public:
  struct Bonus {
    HeroAttributeType type;
    double value;
  };
  struct Stats {
    std::vector<Bonus> item;
    std::vector<Bonus> enchantments;
  };

  virtual ~GearLookup() = default;
  virtual const Stats* GetStats(const std::string& instanceId) const = 0;  // null when there is no such item
  virtual bool CanWear(const HeroConfig& type, const GearData& gear) const = 0;
};

// The attributes have gaps in their numbers; places in an array have none.
inline constexpr size_t kAttributeCount = 18;
size_t IndexOf(HeroAttributeType type);

class BattleTables {
 public:
  BattleTables();
  explicit BattleTables(const HeroTables& tables, const GearLookup* gear = nullptr);

  double GetDamageBonus(Faction attacker, Faction target) const;
  double Clamp(HeroAttributeType type, double value) const;

  const HeroTables* heroTables = nullptr;  // for descriptions
  const GearLookup* gear = nullptr;

 private:
  struct Limits {
    double minimum;
    double maximum;
  };
  static constexpr size_t kFactionCount = 7;
  std::array<std::array<double, kFactionCount>, kFactionCount> damageBonus_;
  std::array<Limits, kAttributeCount> limits_;
};

}  // namespace morvane::rules
