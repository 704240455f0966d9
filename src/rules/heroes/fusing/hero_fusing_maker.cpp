#include "rules/heroes/fusing/hero_fusing_maker.h"

#include <algorithm>

#include "gamestate/transactions/heroes.h"
#include "rules/heroes/still_stored.h"

namespace morvane::rules {

// The first empty slot that the candidate fits.
static std::optional<size_t> FindSlot(const FusingRecipe& recipe, const HeroList& slots, const HeroData& target,
                                      const HeroData& candidate, const Characters& characters) {
  for (size_t i = 0; i < slots.size(); ++i) {
    if (!slots[i] && recipe.requirements[i].CheckRequirement(target, candidate, characters)) return i;
  }
  return {};
}

// ---- whether it can be done at all

static bool CanBecomeRarer(const HeroManager& heroes, const HeroConfig& type, Rarity rarity) {
  const HeroRarityConfig* base = heroes.tables.GetConfig(type.baseRarity);
  return base && rarity < base->maximumRarity && heroes.config.heroFusingConfig.GetFuseRecipe(rarity);
}
bool IsFuseLocked(const HeroManager& heroes, const HeroData& hero) {
  const HeroConfig* type = heroes.GetType(hero);
  return !type || !CanBecomeRarer(heroes, *type, hero.rarity);
}
Rarity HighestRarity(const HeroManager& heroes, const HeroConfig& type) {
  Rarity rarity = type.baseRarity;
  while (CanBecomeRarer(heroes, type, rarity)) rarity = static_cast<Rarity>(static_cast<int32_t>(rarity) + 1);
  return rarity;
}

bool FuseRequirementsAreMet(const HeroManager& heroes, const HeroData& hero, const HeroList& available) {
  if (IsFuseLocked(heroes, hero)) return false;
  const FusingRecipe& recipe = *heroes.config.heroFusingConfig.GetFuseRecipe(hero.rarity);
  HeroList slots(recipe.requirements.size());
  size_t empty = slots.size();
  for (const HeroRef& other : available) {
    if (other->id == hero.id) continue;
    if (const auto slot = FindSlot(recipe, slots, hero, *other, heroes.characters)) {
      slots[*slot] = other;
      --empty;
    }
    if (empty == 0) return true;
  }
  return false;
}

// ---- the choice

void HeroFusingMaker::SelectHeroToUpgrade(const HeroRef& hero) {
  DeselectHeroToUpgrade();
  recipe_ = heroes_.config.heroFusingConfig.GetFuseRecipe(hero->rarity);
  if (!recipe_) return;
  target_ = hero;
  slots_.resize(recipe_->requirements.size());
  RequirementChanged(target_, recipe_->requirements);
}
void HeroFusingMaker::DeselectHeroToUpgrade() {
  target_ = nullptr;
  slots_.clear();
  DeselectedHeroToUpgrade();
}

std::optional<size_t> HeroFusingMaker::FindSlot(const HeroData& hero) const {
  if (!target_) return {};
  return rules::FindSlot(*recipe_, slots_, *target_, hero, heroes_.characters);
}
void HeroFusingMaker::SelectHeroToSacrifice(const HeroRef& hero) {
  const auto slot = FindSlot(*hero);
  if (!slot) return Error(ErrorType::HeroToSacrificeFailingRequirement);
  slots_[*slot] = hero;
  AddedHeroToSacrifice(*slot, hero);
}
void HeroFusingMaker::DeselectHeroToSacrifice(const HeroData& hero) {
  for (size_t i = 0; i < slots_.size(); ++i) {
    if (!slots_[i] || slots_[i]->id != hero.id) continue;
    const HeroRef removed = std::move(slots_[i]);
    DeselectedHeroToSacrifice(i, recipe_->requirements[i], removed);
  }
}
bool HeroFusingMaker::IsHeroToSacrifice(const HeroData& hero) const {
  return std::ranges::any_of(slots_, [&](const HeroRef& other) { return other && other->id == hero.id; });
}
bool HeroFusingMaker::IsReadyToFuse() const { return target_ && std::ranges::count(slots_, nullptr) == 0; }

// ---- the fuse

HeroFusingMaker::Compensation HeroFusingMaker::GetCompensation() const {
  Compensation sum;
  for (const HeroRef& hero : slots_) {
    if (!hero) continue;
    sum.xp += heroes_.config.GetAccumulatedXpCost(hero->level);
    sum.valor += heroes_.config.GetAccumulatedValorCost(hero->level);
  }
  const double share = heroes_.config.heroFusingConfig.xpAndValorCompensationMultiplier;
  return {share * sum.xp, share * sum.valor};
}

// The player still has all of them, nobody twice, and the target was not fused meanwhile.
bool HeroFusingMaker::IsStillPossible() const {
  HeroList all = slots_;
  all.push_back(target_);
  const HeroList owned = StillStored(heroes_.db.Live().inventory.heroes.heroes, all);
  return owned.size() == all.size() && owned.back()->rarity == recipe_->baseRarity;
}

bool HeroFusingMaker::ApplyFuse() {
  if (!IsReadyToFuse() || !IsStillPossible()) {
    Error(ErrorType::FusingNotReadyYet);
    return false;
  }
  const InventoryCurrencies& wallet = heroes_.db.Live().inventory.currencies;
  const double xp = wallet.GetCurrency(InventoryCurrencyType::XP);
  const double valor = wallet.GetCurrency(InventoryCurrencyType::Valor);
  const Compensation back = GetCompensation();
  HeroFusingTransaction fusing;
  fusing.targetId = target_->id;
  for (const HeroRef& hero : slots_) fusing.sacrificeIds.push_back(hero->id);
  fusing.SetCompensation(back.xp, xp + back.xp, back.valor, valor + back.valor);
  return heroes_.db.ApplyTransaction(std::move(fusing));
}

}  // namespace morvane::rules
