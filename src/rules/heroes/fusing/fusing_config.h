#pragma once
// Which heroes must be given away to make another one rarer.
#include <vector>

#include "rules/heroes/characters.h"

namespace morvane::rules {

// One hero that is given away.
struct FusingRequirement {
  enum class ConstrainType : int32_t { Any, SameHero, SameClass };
  ConstrainType constrainType = ConstrainType::Any;
  Rarity rarityType = Rarity::Common;  // at least; and at most that of the target

  bool CheckRequirement(const HeroData& target, const HeroData& candidate, const Characters& characters) const;
  void Serialize(Archive& ar);
};
EnumNames NamesOf(FusingRequirement::ConstrainType);

struct FusingRecipe {
  Rarity baseRarity = Rarity::Unknown;  // that the target has now
  std::vector<FusingRequirement> requirements;
  void Serialize(Archive& ar);
};

struct HeroFusingConfig {
  double xpAndValorCompensationMultiplier = 1;  // of what was spent on levelling those who are given away
  std::vector<FusingRecipe> fuseRecipes;

  const FusingRecipe* GetFuseRecipe(Rarity rarity) const;  // null when there is none
  void Serialize(Archive& ar);
};

}  // namespace morvane::rules
