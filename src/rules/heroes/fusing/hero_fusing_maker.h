#pragma once
// Fusing makes a hero one step rarer and takes others away. The maker is what the player has chosen so far: a target,
// and a hero for each slot of its recipe.
#include <optional>

#include "foundation/base/signal.h"
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::rules {

// Whether the hero can never be fused as he is: there is no recipe, or he is as rare as his kind can be.
bool IsFuseLocked(const HeroManager& heroes, const HeroData& hero);
// As rare as heroes of this kind can become.
Rarity HighestRarity(const HeroManager& heroes, const HeroConfig& type);
// Whether he could be fused now with heroes from the list, taken one after the other.
bool FuseRequirementsAreMet(const HeroManager& heroes, const HeroData& hero, const HeroList& available);

class HeroFusingMaker {
 public:
  explicit HeroFusingMaker(HeroManager& heroes) : heroes_(heroes) {}

  enum class ErrorType { None, HeroToSacrificeFailingRequirement, FusingNotReadyYet };
  Signal<ErrorType> Error;
  Signal<const HeroRef&, const std::vector<FusingRequirement>&> RequirementChanged;  // a target was chosen
  Signal<> DeselectedHeroToUpgrade;                                                  // and every slot with it
  Signal<size_t, const HeroRef&> AddedHeroToSacrifice;                               // to this slot
  Signal<size_t, const FusingRequirement&, const HeroRef&> DeselectedHeroToSacrifice;

  void SelectHeroToUpgrade(const HeroRef& hero);
  void DeselectHeroToUpgrade();
  // Takes the first empty slot that the hero fits.
  void SelectHeroToSacrifice(const HeroRef& hero);
  void DeselectHeroToSacrifice(const HeroData& hero);

  bool IsHeroToUpgradeSelected() const { return target_ != nullptr; }
  bool IsHeroToUpgrade(const HeroData& hero) const { return target_ && target_->id == hero.id; }
  bool IsHeroToSacrifice(const HeroData& hero) const;
  bool MatchesAnyRequirement(const HeroData& hero) const { return FindSlot(hero).has_value(); }  // an empty slot's
  bool IsReadyToFuse() const;
  const HeroRef& HeroToUpgrade() const { return target_; }
  const HeroList& HeroesToSacrifice() const { return slots_; }  // null where a slot is empty

  // What comes back of the XP and valor that were spent on those in the slots.
  struct Compensation {
    double xp = 0;
    double valor = 0;
  };
  Compensation GetCompensation() const;
  // False when nothing changed. The choice stays as it is: clear it afterwards.
  bool ApplyFuse();

 private:
  std::optional<size_t> FindSlot(const HeroData& hero) const;
  bool IsStillPossible() const;

  HeroManager& heroes_;
  const FusingRecipe* recipe_ = nullptr;
  HeroRef target_;
  HeroList slots_;
};

}  // namespace morvane::rules
