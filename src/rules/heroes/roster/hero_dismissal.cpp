#include "rules/heroes/roster/hero_dismissal.h"

#include <algorithm>

#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/split.h"
#include "rules/heroes/still_stored.h"

namespace morvane::rules {

DismissCondition CanDismissHeroes(const HeroList& selected) {
  const bool allCommon =
      std::ranges::all_of(selected, [](const HeroRef& hero) { return hero->rarity <= Rarity::Common; });
  return allCommon ? DismissCondition::Good : DismissCondition::AllCommon;
}
bool AnyHeroRemains(const HeroManager& heroes, const HeroList& selected) {
  return std::ranges::any_of(heroes.GetAvailableHeroes(), [&](const HeroRef& hero) {
    return std::ranges::none_of(selected, [&](const HeroRef& other) { return other->id == hero->id; });
  });
}

bool IsDear(const HeroManager& heroes, const HeroData& hero) {
  return hero.level > 1 || hero.rarity > heroes.GetType(hero)->baseRarity || heroes.IsInFormation(hero.id);
}
HeroList SuggestHeroesToDismiss(const HeroManager& heroes) {
  HeroList suggested = heroes.GetWasteHeroes();
  std::erase_if(suggested,
                [&](const HeroRef& hero) { return hero->rarity > Rarity::Common || heroes.IsInFormation(hero->id); });
  std::ranges::stable_sort(suggested, {}, [](const HeroRef& hero) { return hero->level; });
  return suggested;
}
HeroRef FindUntrainedHeroToDismiss(const HeroManager& heroes) {
  const HeroList suggested = SuggestHeroesToDismiss(heroes);
  return suggested.empty() || suggested.front()->level > 1 ? nullptr : suggested.front();
}

RewardsContainer GetRewardForDismiss(const HeroManager& heroes, const HeroList& selected) {
  RewardsContainer rewards;
  if (selected.empty() || CanDismissHeroes(selected) != DismissCondition::Good) return rewards;
  const HeroDismissConfig& config = heroes.config.heroDismissConfig;
  const auto count = static_cast<int32_t>(selected.size());
  rewards.AddReward(ItemAmount{InventoryItemType::HeroDust, count * config.dustPerCommonHero});

  double xp = 0;
  double valor = 0;
  for (const HeroRef& hero : selected) {
    xp += heroes.config.GetAccumulatedXpCost(hero->level);
    valor += heroes.config.GetAccumulatedValorCost(hero->level);
  }
  const double share = double{config.xpAndValorCompensationMultiplier};
  if (xp * share > 0) rewards.AddCurrency(heroes.db.Live(), InventoryCurrencyType::XP, xp * share);
  if (valor * share > 0) rewards.AddCurrency(heroes.db.Live(), InventoryCurrencyType::Valor, valor * share);
  return rewards;
}

std::shared_ptr<const RewardsContainer> DismissHeroes(HeroManager& heroes, const HeroList& selected) {
  const HeroList owned = StillStored(heroes.db.Live().inventory.heroes.heroes, selected);
  if (CanDismissHeroes(owned) != DismissCondition::Good) return nullptr;
  const auto rewards = std::make_shared<RewardsContainer>(GetRewardForDismiss(heroes, owned));
  for (const std::span<const HeroRef> part : SplitToSend(owned, &HeroData::id)) {
    HeroDismissTransaction dismissal{{}, GetRewardForDismiss(heroes, {part.begin(), part.end()})};
    for (const HeroRef& hero : part) dismissal.dismissIds.push_back(hero->id);
    if (!heroes.db.ApplyTransaction(std::move(dismissal))) return nullptr;
  }
  return rewards;
}

}  // namespace morvane::rules
