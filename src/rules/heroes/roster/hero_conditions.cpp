#include "rules/heroes/roster/hero_conditions.h"

#include <algorithm>

#include "rules/heroes/roster/hero_leveling.h"

namespace morvane::rules {

static const Inventory& Owned() { return TransactionDBManager::Instance()->Live().inventory; }

bool CanFuseAnyRareHero::Evaluate() {
  const HeroManager* heroes = HeroManager::Instance();
  return heroes && can_.Get(heroes->db, [heroes] {
    return std::ranges::count(heroes->GetFusingOrderHeroList().first, Rarity::Rare, &HeroData::rarity) > 0;
  });
}

bool CanUpgradeEquippedHero::Evaluate() {
  const HeroManager* heroes = HeroManager::Instance();
  return heroes && std::ranges::any_of(heroes->GetLastFormation(), [heroes](const std::string& id) {
           const auto hero = Owned().heroes.GetHero(id);
           return hero && CanUpgradeHero(*heroes, *hero);
         });
}

bool CommonHeroCounter::Evaluate() {
  const HeroManager* heroes = HeroManager::Instance();
  return heroes &&
         owned_.Get(heroes->db, [heroes] { return std::ssize(heroes->GetWasteHeroes()); }) >= commonHeroesCount;
}

void CommonHeroCounter::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("commonHeroesCount", commonHeroesCount);
}

bool HeroCountCondition::Evaluate() {
  int32_t owned = 0;
  for (const HeroData& hero : Owned().heroes.heroes) owned += hero.rarity == rarity && hero.heroId == heroId;
  return Eval(comparator, owned, count);
}

void HeroCountCondition::Serialize(Archive& ar) {
  const int32_t version = StoredVersion(ar, 2);
  if (version != 1 && version != 2) return;
  ar("heroId", heroId);
  ar("comparator", comparator);
  ar("count", count);
  if (version == 2) ar("rarity", rarity);
}

bool HasFuseHeroHighlight::Evaluate() {
  return HeroManager::Instance() && HeroManager::Instance()->HasFusingHighlight();
}
bool HasNewHeroTypeCondition::Evaluate() {
  return HeroManager::Instance() && HeroManager::Instance()->AnyNewHeroType();
}
bool SummonScrollsAvailable::Evaluate() { return Owned().currencies.GetItem(InventoryItemType::SummoningScroll) > 0; }

}  // namespace morvane::rules
