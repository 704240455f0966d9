#pragma once
// The numbers of one fighter: what its type, level, rarity and gear give it, times the bonuses that lie on it.
#include <array>
#include <vector>

#include "rules/battle/config/battle_tables.h"

namespace morvane::gamestate {
struct HeroData;
}

namespace morvane::rules {

struct HeroConfig;

class AttributeManager {
 public:
  AttributeManager(const HeroConfig& type, const HeroData& hero, const BattleTables& tables, bool withGear = true);
  AttributeManager(double maxHealth, double defensePhysical, double defenseMagical, double strength,
                   const BattleTables& tables);

  double GetAttribute(HeroAttributeType type) const { return attributes_[IndexOf(type)].value; }
  const BattleTables& Tables() const { return *tables_; }
  bool IsModifiedByGear(HeroAttributeType type) const { return attributes_[IndexOf(type)].hasGear; }

  void AddAttribute(HeroAttributeType type, double value);
  // 1.2 is a fifth more. Bonuses multiply.
  void AddPercentageBonus(HeroAttributeType type, float factor);
  void RemovePercentageBonus(HeroAttributeType type, float factor);  // the first one that is equal

 private:
  struct Attribute {
    double base = 0;
    double value = 0;
    bool hasGear = false;
  };
  struct Bonus {
    HeroAttributeType type;
    float factor;
  };

  explicit AttributeManager(const BattleTables& tables);
  void Set(HeroAttributeType type, double base);
  void AddGear(const HeroData& hero);
  void Update(HeroAttributeType type);

  const BattleTables* tables_;
  std::array<Attribute, kAttributeCount> attributes_;
  std::vector<Bonus> bonuses_;
};

}  // namespace morvane::rules
