#include "rules/battle/config/hero_config.h"

#include <algorithm>
#include <cmath>

#include "foundation/content/problems.h"
#include "rules/battle/actions/movement.h"
#include "rules/battle/actions/support.h"
#include "rules/battle/config/description.h"
#include "rules/battle/simulation/attributes.h"

namespace morvane::rules {

// ---- numbers

// Rounded down after the rarity, and again after the level.
double HeroStat::GetValue(Rarity rarity, int32_t level) const {
  const double factor = GetFactor(rarity);
  if (const double* fixed = FindLevel(overrides, level)) return std::floor(*fixed * factor);
  const double base = std::floor(baseValue * factor);
  const double growth = std::floor(growthPercent * factor) / 100;
  const double multiplied = multiplier ? multiplier->multiplierFn.GetCumulativeMultiplier(level) : 1;
  return std::floor((growth * (level - 1.0) + base) * multiplied);
}
void HeroStat::Serialize(Archive& ar) {
  ar("overrides", overrides);
  ar("baseValue", baseValue);
  ar("growthPercent", growthPercent);
  ar.Optional("multiplier", multiplier);
}

static double ValueFor(const HeroStat& stat, const HeroData& hero) {
  return std::trunc(stat.GetValue(hero.rarity, hero.level));
}
double HeroBalancing::GetMaxHp(const HeroData& hero) const { return ValueFor(maxHp, hero); }
double HeroBalancing::GetStrength(const HeroData& hero) const { return ValueFor(strength, hero); }
double HeroBalancing::GetDefensePhysical(const HeroData& hero) const { return ValueFor(defense, hero); }
double HeroBalancing::GetDefenseMagical(const HeroData& hero) const { return ValueFor(resilience, hero); }
void HeroBalancing::Serialize(Archive& ar) {
  ar("criticalChance", criticalChance);
  ar("dodgePercentage", dodgePercentage);
  ar("maxHp", maxHp);
  ar("strength", strength);
  ar("defense", defense);
  ar("resilience", resilience);
}

// ---- where it appears

EnumNames NamesOf(FilterOptionTag) {
  static constexpr const char* kNames[] = {"Unknown",   "Forest",        "Beach",         "DarkForest",
                                           "Wasteland", "FreshWater",    "PlayerHero",    "PlayerHeroSubEntity",
                                           "IdleHero",  "TutorialEnemy", "LabyrinthBoss", "LabyrinthThief",
                                           "Dungeon1",  "Dungeon2",      "Dungeon3",      "Dungeon4",
                                           "Dungeon5",  "Dungeon6",      "Dungeon7",      "Dungeon8",
                                           "Dungeon9",  "Dungeon10",     "Dungeon11",     "Dungeon12"};
  static constexpr int32_t kValues[] = {0,   1,   2,   3,   4,   5,   100, 101, 102, 103, 200, 201,
                                        300, 301, 302, 303, 304, 305, 306, 307, 308, 309, 310, 311};
  return MakeNames(kNames, kValues);
}

void HeroFilterOptions::RarityAppearance::Serialize(Archive& ar) {
  ar("rarity", rarity);
  ar("startLevel", startLevel);
  ar("endLevel", endLevel);
}
void HeroFilterOptions::Serialize(Archive& ar) {
  ar("tagList", tagList);
  ar("rarityList", rarityList);
}
void HeroFilterOptions::Check(Problems& problems) const {
  if (std::ranges::count(tagList, FilterOptionTag::Unknown))
    problems.Add("filterOptions", "TagList contains a FilterOptionTag.Unknown!");
  if (tagList.empty()) problems.Add("filterOptions", "There should be at least one FilterOptionTag!");
  if (std::ranges::count(rarityList, Rarity::Unknown, &RarityAppearance::rarity))
    problems.Add("filterOptions", "RarityList contains a Rarity.Unknown!");
}
bool HeroFilterOptions::HasAnyTag(std::span<const FilterOptionTag> tags) const {
  return std::ranges::find_first_of(tagList, tags) != tagList.end();
}

// ---- the type

double HeroConfig::GetPower(const HeroData& hero, const BattleTables& tables) const {
  return GetPower(AttributeManager(*this, hero, tables));
}
double HeroConfig::GetPower(const AttributeManager& attributes) const {
  using enum HeroAttributeType;
  const auto get = [&](HeroAttributeType type) { return attributes.GetAttribute(type); };
  const double damage = defaultAttack ? get(Strength) / defaultAttack->TotalAttackSpeed(attributes) : 1;
  return get(MaxHealth) / 10 + damage + damage * get(CriticalDamageMultiplier) * get(CriticalChance) +
         get(DefensePhysical) * 4 / 5 + get(DefenseMagical) * 4 / 5;
}
int32_t HeroConfig::GetRequiredActionPoints() const {
  return specialAttack ? specialAttack->SpecialActionPointCost() : 0;
}

bool HeroConfig::CanWear(const GearItemConfig& gear) const {
  switch (GetRestrictionType(gear.slot)) {
    case GearRestrictionType::Class: return gear.classRestriction == classType;
    case GearRestrictionType::Weight: return gear.weightRestriction == GetGearWeightType(classType);
    default: return true;
  }
}

std::string HeroConfig::FillDescriptionPlaceholder(std::string text, const HeroData& hero,
                                                   const BattleTables& tables) const {
  Fill(text, "HeroName", displayName.LocalizedText());
  if (specialAttack) specialAttack->FillPlaceholders(text, AttributeManager(*this, hero, tables));
  return text;
}

const AbstractAction* HeroConfig::ChooseAction(const BattleSimulation& battle, const BattleEntity& entity,
                                               bool allowSpecial) const {
  if (allowSpecial && specialAttack && specialAttack->CanAct(battle, entity)) return specialAttack.Get();
  if (defaultAttack && defaultAttack->CanAct(battle, entity)) return defaultAttack.Get();
  if (moveAction && moveAction->CanAct(battle, entity)) return moveAction.Get();
  return nullptr;
}

void HeroConfig::Serialize(Archive& ar) {
  ar.Id("heroId", heroId);
  ar("name", displayName);
  ar("classType", classType);
  ar("baseRarity", baseRarity);
  ar("faction", faction);
  ar.Optional("defaultAttack", defaultAttack);
  ar.Optional("specialAttack", specialAttack);
  ar.Optional("moveAction", moveAction);
  ar("balancing", balancing);
  ar.Optional("modelReference", modelReference);
  ar.Optional("portraitSprite", portraitSprite);
  ar("filterOptions", filterOptions);
}

// ---- specials that would not come, or not end

static void CheckGains(const char* name, float factor, const ShieldAction& shield, Problems& problems) {
  if (factor != 1 && shield.targetType == ShieldAction::TargetType::Team)
    problems.Add(name, "stays for the whole battle when the caster has no shield of his own");
  if (factor > 0 && factor < 1) problems.Add(name, "points are whole: this leaves nothing of a single one");
}

template <class Kind>
static bool Has(const auto& list) {
  return std::any_of(list.begin(), list.end(), [](const auto& one) { return dynamic_cast<const Kind*>(one.Get()); });
}
// Nobody ends the effects of the dead. That does no harm as long as they work for their bearer.
static void CheckEffects(const AttackAction& attack, Problems& problems) {
  for (const auto& effect : attack.statusEffects) {
    for (const auto& modifier : effect->modifierList) {
      if (!Has<OwnerTargetingCondition>(modifier->targetingCondition) &&
          !Has<TimedFirstSecondsTrigger>(modifier->triggers))
        problems.Add("specialAttack",
                     "what helps others needs a TimedFirstSecondsTrigger, or stays when the enemy dies");
    }
  }
}

void HeroConfig::Check(Problems& problems) const {
  if (moveAction && !defaultAttack) problems.Add("defaultAttack", "who walks needs an attack to come into range for");
  if (specialAttack && defaultAttack && specialAttack->Reach() < defaultAttack->range)
    problems.Add("specialAttack", "needs a nearer enemy than the ordinary attack, for which he stops");
  if (const auto* shield = dynamic_cast<const ShieldAction*>(specialAttack.Get())) {
    CheckGains("spFactorOnDamaged", shield->spFactorOnDamaged, *shield, problems);
    CheckGains("spFactorOnAttack", shield->spFactorOnAttack, *shield, problems);
  }
  if (const auto* attack = dynamic_cast<const AttackAction*>(specialAttack.Get())) CheckEffects(*attack, problems);
  filterOptions.Check(problems);
}

}  // namespace morvane::rules
