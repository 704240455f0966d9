#include "rules/dungeon/conditions/hero_conditions.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "rules/heroes/roster/hero_leveling.h"

namespace morvane::rules {

static const Inventory& Owned() { return TransactionDBManager::Instance()->Live().inventory; }

bool CanFuseAnyRareHero::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game && can_.Get(game->db, [game] {
    return std::ranges::count(game->heroes.GetFusingOrderHeroList().first, Rarity::Rare, &HeroData::rarity) > 0;
  });
}

bool CanUpgradeEquippedHero::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game && std::ranges::any_of(game->heroes.GetLastFormation(), [game](const std::string& id) {
           const auto hero = Owned().heroes.GetHero(id);
           return hero && CanUpgradeHero(game->heroes, *hero);
         });
}

bool CommonHeroCounter::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game &&
         owned_.Get(game->db, [game] { return std::ssize(game->heroes.GetWasteHeroes()); }) >= commonHeroesCount;
}

void CommonHeroCounter::Serialize(Archive& ar) {
  if (StoredVersion(ar, 1) == 1) ar.Main("commonHeroesCount", commonHeroesCount);
}

bool CanDismissUntrainedHero::Evaluate() {
  const GameRules* game = GameRules::Instance();
  return game && can_.Get(game->db, [game] { return FindUntrainedHeroToDismiss(game->heroes) != nullptr; });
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

bool HasFuseHeroHighlight::Evaluate() { return GameRules::Instance() && Rules().heroes.HasFusingHighlight(); }
bool HasNewHeroTypeCondition::Evaluate() { return GameRules::Instance() && Rules().heroes.AnyNewHeroType(); }
bool SummonScrollsAvailable::Evaluate() { return Owned().currencies.GetItem(InventoryItemType::SummoningScroll) > 0; }

}  // namespace morvane::rules
