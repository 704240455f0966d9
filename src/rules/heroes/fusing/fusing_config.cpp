#include "rules/heroes/fusing/fusing_config.h"

#include "gamestate/tables/find_first.h"

namespace morvane::rules {

EnumNames NamesOf(FusingRequirement::ConstrainType) {
  static constexpr const char* kNames[] = {"Any", "SameHero", "SameClass"};
  return MakeNames(kNames);
}

bool FusingRequirement::CheckRequirement(const HeroData& target, const HeroData& candidate,
                                         const Characters& characters) const {
  if (candidate.rarity < rarityType || candidate.rarity > target.rarity) return false;
  switch (constrainType) {
    case ConstrainType::Any: return true;
    case ConstrainType::SameHero: return candidate.heroId == target.heroId;
    case ConstrainType::SameClass: break;
  }
  const HeroConfig* targetType = characters.Find(target.heroId);
  const HeroConfig* candidateType = characters.Find(candidate.heroId);
  return targetType && candidateType && targetType->classType == candidateType->classType;
}
void FusingRequirement::Serialize(Archive& ar) {
  ar.Main("constrainType", constrainType);
  ar("rarityType", rarityType);
}

void FusingRecipe::Serialize(Archive& ar) {
  ar("baseRarity", baseRarity);
  ar("requirements", requirements);
}

const FusingRecipe* HeroFusingConfig::GetFuseRecipe(Rarity rarity) const {
  return FindFirst(fuseRecipes, rarity, &FusingRecipe::baseRarity);
}
void HeroFusingConfig::Serialize(Archive& ar) {
  ar("xpAndValorCompensationMultiplier", xpAndValorCompensationMultiplier);
  ar("fuseRecipes", fuseRecipes);
}

}  // namespace morvane::rules
