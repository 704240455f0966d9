#include "rules/battle/config/battle_tables.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

#include "foundation/base/log.h"

namespace morvane::rules {

static const Logger kLog("BattleTables");

size_t IndexOf(HeroAttributeType type) {
  switch (type) {
    case HeroAttributeType::SP_Factor_OnDamaged: return 14;
    case HeroAttributeType::SP_Factor_OnAttack: return 15;
    case HeroAttributeType::SP_Factor_OnLasthit: return 16;
    case HeroAttributeType::Heal_Factor: return 17;
    default: break;
  }
  const auto i = static_cast<size_t>(type);
  if (i == 0 || i > 13) throw std::out_of_range("there is no such attribute");
  return i;
}

BattleTables::BattleTables() { SetNothing(); }
void BattleTables::SetNothing() {
  for (auto& bonuses : damageBonus_) bonuses.fill(1);
  limits_.fill({std::numeric_limits<double>::lowest(), std::numeric_limits<double>::max()});
}

BattleTables::BattleTables(const HeroTables& heroes, const GearMainConfig* gear, const InventoryGear* owned)
    : heroTables(&heroes), gearConfig(gear), inventory(owned) {
  SetNothing();
  for (size_t attacker = 0; attacker < kFactionCount; ++attacker) {
    const FactionConfig* faction = heroes.GetConfig(static_cast<Faction>(attacker));
    for (size_t target = 0; faction && target < kFactionCount; ++target)
      damageBonus_[attacker][target] = faction->GetDamageBonus(static_cast<Faction>(target));
  }
  std::string unknown;
  const EnumNames names = NamesOf(HeroAttributeType::Unknown);
  for (int i = 1; i < names.count; ++i) {
    const auto type = static_cast<HeroAttributeType>(names.ValueAt(i));
    const HeroAttributeConfig* attribute = heroes.GetConfig(type);
    if (!attribute) unknown.append(" ").append(NameOf(type));
    if (attribute && attribute->clampValue) limits_[IndexOf(type)] = {attribute->minValue, attribute->maxValue};
  }
  if (!unknown.empty()) kLog.Error("Nothing is said about these attributes:" + unknown);
}

double BattleTables::GetDamageBonus(Faction attacker, Faction target) const {
  return damageBonus_.at(static_cast<size_t>(attacker)).at(static_cast<size_t>(target));
}
double BattleTables::Clamp(HeroAttributeType type, double value) const {
  const Limits& limits = limits_[IndexOf(type)];
  return std::max(limits.minimum, std::min(value, limits.maximum));
}

}  // namespace morvane::rules
