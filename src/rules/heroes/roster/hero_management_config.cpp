#include "rules/heroes/roster/hero_management_config.h"

#include <algorithm>
#include <cmath>

#include "foundation/content/problems.h"

namespace morvane::rules {

bool HeroManagementConfig::IsMilestone(int32_t level) const { return std::ranges::count(heroMilestoneList, level) > 0; }
double HeroManagementConfig::GetUpgradeXpCost(int32_t level) const {
  return std::floor(heroUpgradeXpCostFn.GetValue(level));
}
double HeroManagementConfig::GetUpgradeValorCost(int32_t level) const {
  return std::floor(heroUpgradeValorCostFn.GetValue(level));
}
// A hero from the server may have a level of billions: the sum ends once it is infinite.
double HeroManagementConfig::GetAccumulatedXpCost(int32_t level) const {
  double sum = 0;
  for (int32_t from = 1; from < level && std::isfinite(sum); ++from) sum += GetUpgradeXpCost(from);
  return sum;
}
double HeroManagementConfig::GetAccumulatedValorCost(int32_t level) const {
  double sum = 0;
  for (const int32_t milestone : heroMilestoneList) {
    if (milestone > 1 && milestone <= level) sum += GetUpgradeValorCost(milestone - 1);
  }
  return sum;
}

void HeroDismissConfig::Serialize(Archive& ar) {
  ar("dustPerCommonHero", dustPerCommonHero);
  ar("xpAndValorCompensationMultiplier", xpAndValorCompensationMultiplier);
}
void HeroManagementConfig::Serialize(Archive& ar) {
  ar("heroUpgradeXpCostFn", heroUpgradeXpCostFn);
  ar("heroUpgradeValorCostFn", heroUpgradeValorCostFn);
  ar("heroMilestoneList", heroMilestoneList);
  ar("heroFusingConfig", heroFusingConfig);
  ar("heroDismissConfig", heroDismissConfig);
}
void HeroManagementConfig::Check(Problems& problems) const {
  if (GetUpgradeXpCost(1) <= 0) problems.Add("heroUpgradeXpCostFn", "a level must cost something");
  for (const FusingRecipe& recipe : heroFusingConfig.fuseRecipes) {
    if (heroFusingConfig.GetFuseRecipe(recipe.baseRarity) != &recipe) {
      problems.Add("heroFusingConfig", "two recipes for " + std::string(NameOf(recipe.baseRarity)));
    }
    for (const FusingRequirement& requirement : recipe.requirements) {
      if (requirement.rarityType > recipe.baseRarity) {
        problems.Add("heroFusingConfig", "nobody fits the recipe for " + std::string(NameOf(recipe.baseRarity)));
      }
    }
  }
}

}  // namespace morvane::rules
