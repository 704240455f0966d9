#include "gamestate/tables/hero_tables.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/log.h"
#include "foundation/content/problems.h"
#include "foundation/text/number_format.h"
#include "gamestate/tables/find_first.h"

namespace morvane::gamestate {

void HeroRarityConfig::Serialize(Archive& ar) {
  ar.Id("baseRarity", baseRarity);
  ar("name", name);
  ar("maximumRarity", maximumRarity);
  ar("icon", icon);
  ar("headerSprite", headerSprite);
  ar("battleFrame", battleFrame);
  ar("cardFrame", cardFrame);
  ar("color", color);
  ar("maxLevel", maxLevel);
}

void HeroClassTypeConfig::Serialize(Archive& ar) {
  ar.Id("heroClassType", heroClassType);
  ar("name", name);
  ar("icon", icon);
  ar("powerIcon", powerIcon);
  ar("color", color);
  ar("infoScreen", infoScreen);
}

void FactionConfig::AdvantageInfo::Serialize(Archive& ar) {
  ar("faction", faction);
  ar("damageMultiplier", damageMultiplier);
}
double FactionConfig::GetDamageBonus(Faction target) const {
  const AdvantageInfo* advantage = FindFirst(advantageList, target, &AdvantageInfo::faction);
  return advantage ? advantage->damageMultiplier : 1;
}
void FactionConfig::Serialize(Archive& ar) {
  ar.Id("faction", faction);
  ar("name", name);
  ar("icon", icon);
  ar("advantageList", advantageList);
}

// ---- attributes

static std::string Percentage(double share, bool displaySuffix) {
  return Decimal(share * 100) + (displaySuffix ? "<size=-3>%</size>" : "");
}

double HeroAttributeConfig::Clamp(double value) const {
  return clampValue ? std::max(minValue, std::min(value, maxValue)) : value;
}
std::string HeroAttributeConfig::FormattedValueString(double value, bool displaySuffix) const {
  const double shown = (isInversedValue ? -value : value) + attributeDisplayOffset;
  return isPercentageValue ? Percentage(shown, displaySuffix) : Decimal(shown);
}
std::string HeroAttributeConfig::FormattedValueModificationString(double value, bool displayAsDelta, bool displaySign,
                                                                  bool displaySuffix, bool forcePercentage) const {
  const std::string sign = value > 0 && displaySign ? "+" : "";
  if (!isPercentageValue && !forcePercentage) return sign + Decimal(value);
  return sign + Percentage(std::abs(displayAsDelta ? value : 1 - value), displaySuffix);
}
void HeroAttributeConfig::Serialize(Archive& ar) {
  ar.Id("type", type);
  ar("name", name);
  ar("sprite", sprite);
  ar("isPercentageValue", isPercentageValue);
  ar("isInversedValue", isInversedValue);
  ar("attributeDisplayOffset", attributeDisplayOffset);
  ar("clampValue", clampValue);
  ar("minValue", minValue);
  ar("maxValue", maxValue);
}

void DamageTypeConfig::Serialize(Archive& ar) {
  ar("type", type);
  ar("icon", icon);
}

// ---- all of them

template <class Type>
static Type Next(Type type) {
  return static_cast<Type>(static_cast<int32_t>(type) + 1);
}

const HeroRarityConfig* HeroTables::GetConfig(Rarity rarity) const {
  const HeroRarityConfig* config = FindFirst(rarities, rarity, &HeroRarityConfig::baseRarity);
  if (!config) LogPlain(LogSeverity::Error, NameOf(rarity));
  return config;
}
const HeroClassTypeConfig* HeroTables::GetConfig(HeroClassType heroClass) const {
  return FindFirst(classes, heroClass, &HeroClassTypeConfig::heroClassType);
}
const FactionConfig* HeroTables::GetConfig(Faction faction) const {
  return FindFirst(factions, faction, &FactionConfig::faction);
}
const HeroAttributeConfig* HeroTables::GetConfig(HeroAttributeType type) const {
  return FindFirst(attributes, type, &HeroAttributeConfig::type);
}
const DamageTypeConfig* HeroTables::GetConfig(DamageType type) const {
  const DamageTypeConfig* config = FindFirst(damageTypes, type, &DamageTypeConfig::type);
  if (!config) LogPlain(LogSeverity::Error, NameOf(type));
  return config;
}

void HeroTables::Serialize(Archive& ar) {
  ar("rarities", rarities);
  ar("classes", classes);
  ar("factions", factions);
  ar("attributes", attributes);
  ar("damageTypes", damageTypes);
}

void HeroTables::Check(Problems& problems) const {
  const auto lacks = [&](const char* table, const auto& entries, auto key, auto field) {
    if (!FindFirst(entries, key, field)) problems.Add(table, "lacks " + std::string(NameOf(key)));
  };
  for (auto rarity = Rarity::Common; rarity <= kCurrentMaxRarity; rarity = Next(rarity)) {
    lacks("rarities", rarities, rarity, &HeroRarityConfig::baseRarity);
  }
  for (auto type = HeroClassType::Warrior; type <= HeroClassType::Support; type = Next(type)) {
    lacks("classes", classes, type, &HeroClassTypeConfig::heroClassType);
  }
  for (const DamageType type : {DamageType::Physical, DamageType::Magical}) {
    lacks("damageTypes", damageTypes, type, &DamageTypeConfig::type);
  }
}

}  // namespace morvane::gamestate
