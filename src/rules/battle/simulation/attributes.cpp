#include "rules/battle/simulation/attributes.h"

#include <algorithm>

#include "foundation/base/log.h"
#include "gamestate/records/hero_data.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::rules {

using enum HeroAttributeType;

AttributeManager::AttributeManager(const BattleTables& tables) : tables_(&tables) {
  for (const HeroAttributeType factor :
       {AttackSpeedDivisor, ResPhysDmgMultiplier, ResMagicDmgMultiplier, MovementSpeedMultiplier,
        AttackDamageMultiplier, SP_Factor_OnDamaged, SP_Factor_OnAttack, SP_Factor_OnLasthit, Heal_Factor}) {
    Set(factor, 1);
  }
  Set(CriticalDamageMultiplier, 3);
  for (const HeroAttributeType chance : {Dodge, CriticalChance, LifeSteal}) Set(chance, 0);
}

AttributeManager::AttributeManager(double maxHealth, double defensePhysical, double defenseMagical, double strength,
                                   const BattleTables& tables)
    : AttributeManager(tables) {
  Set(MaxHealth, maxHealth);
  Set(DefensePhysical, defensePhysical);
  Set(DefenseMagical, defenseMagical);
  Set(Strength, strength);
}

AttributeManager::AttributeManager(const HeroConfig& type, const HeroData& hero, const BattleTables& tables,
                                   bool withGear)
    : AttributeManager(tables) {
  const HeroBalancing& balancing = type.balancing;
  Set(MaxHealth, balancing.GetMaxHp(hero));
  Set(DefensePhysical, balancing.GetDefensePhysical(hero));
  Set(DefenseMagical, balancing.GetDefenseMagical(hero));
  Set(Strength, balancing.GetStrength(hero));
  Set(Dodge, balancing.dodgePercentage);
  Set(CriticalChance, balancing.criticalChance);
  if (withGear && tables.gearConfig && tables.inventory) AddGear(hero);
}

// First what every item adds, then every enchantment.
void AttributeManager::AddGear(const HeroData& hero) {
  const GearMainConfig& config = *tables_->gearConfig;
  const auto add = [this](HeroAttributeType type, double value) {
    AddAttribute(type, value);
    attributes_[IndexOf(type)].hasGear = true;
  };
  const auto forEachItem = [&](auto take) {
    for (const GearIdentifierData& worn : hero.gear) {
      if (const GearData* item = tables_->inventory->GetGear(worn.gearId)) {
        take(*item);
      } else {
        LogPlain(LogSeverity::Error, "Missing GearData on hero: " + hero.heroId + " Id: " + hero.id + "!");
      }
    }
  };
  forEachItem([&](const GearData& item) {
    const GearItemConfig* type = config.GetGearConfig(item.gearId);
    if (!type) return;
    for (const GearItemBalancingEntry& entry : type->balancing)
      add(entry.attributeType, config.GetValue(entry, item.level, item.isRefined));
  });
  forEachItem([&](const GearData& item) {
    for (const GearEnchantmentData& enchantment : item.enchantments) {
      if (config.GetEnchantmentConfig(enchantment.type)) add(enchantment.type, config.GetEffectValue(enchantment));
    }
  });
}

void AttributeManager::Set(HeroAttributeType type, double base) {
  attributes_[IndexOf(type)].base = base;
  Update(type);
}
void AttributeManager::AddAttribute(HeroAttributeType type, double value) {
  Set(type, attributes_[IndexOf(type)].base + value);
}
void AttributeManager::AddPercentageBonus(HeroAttributeType type, float factor) {
  bonuses_.push_back({type, factor});
  Update(type);
}
void AttributeManager::RemovePercentageBonus(HeroAttributeType type, float factor) {
  const auto bonus = std::find_if(bonuses_.begin(), bonuses_.end(),
                                  [&](const Bonus& b) { return b.type == type && b.factor == factor; });
  if (bonus == bonuses_.end()) return;
  bonuses_.erase(bonus);
  Update(type);
}

void AttributeManager::Update(HeroAttributeType type) {
  float factor = 1;
  for (const Bonus& bonus : bonuses_) {
    if (bonus.type == type) factor *= bonus.factor;
  }
  Attribute& attribute = attributes_[IndexOf(type)];
  attribute.value = tables_->Clamp(type, attribute.base * static_cast<double>(factor));
}

}  // namespace morvane::rules
