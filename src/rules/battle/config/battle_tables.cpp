#include "rules/battle/config/battle_tables.h"

#include <algorithm>
#include <limits>
#include <stdexcept>

namespace morvane::rules {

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

BattleTables::BattleTables() {
  for (auto& bonuses : damageBonus_) bonuses.fill(1);
  limits_.fill({std::numeric_limits<double>::lowest(), std::numeric_limits<double>::max()});
}

double BattleTables::GetDamageBonus(Faction attacker, Faction target) const {
  return damageBonus_.at(static_cast<size_t>(attacker)).at(static_cast<size_t>(target));
}
double BattleTables::Clamp(HeroAttributeType type, double value) const {
  const Limits& limits = limits_[IndexOf(type)];
  return std::clamp(value, limits.minimum, limits.maximum);
}

void BattleTables::SetDamageBonus(Faction attacker, Faction target, double factor) {
  damageBonus_.at(static_cast<size_t>(attacker)).at(static_cast<size_t>(target)) = factor;
}
void BattleTables::SetLimits(HeroAttributeType type, double minimum, double maximum) {
  limits_[IndexOf(type)] = {minimum, maximum};
}

}  // namespace morvane::rules
