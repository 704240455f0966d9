#include "rules/heroes/classes.h"

#include "rules/heroes/characters.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/roster/hero_conditions.h"
#include "rules/heroes/roster/hero_management_config.h"
#include "rules/heroes/shop/gear_shop_config.h"
#include "rules/heroes/summon/summoning_config.h"

namespace morvane::rules {

AssetClasses HeroAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<Characters>("Characters"),
      AssetClassOf<HeroManagementConfig>("HeroManagementConfig"),
      AssetClassOf<SummoningConfig>("SummoningConfig"),
      AssetClassOf<SummoningPoolConfig>("SummoningPoolConfig"),
      AssetClassOf<SummonPoolHeroListAsset>("SummonPoolHeroListAsset"),
      AssetClassOf<GearDropConfig>("GearDropConfig"),
      AssetClassOf<GearShopConfig>("GearShopConfig"),
  };
  return classes;
}

Kinds HeroConditions() {
  static const Kind kinds[] = {
      KindOf<ICondition, CanFuseAnyRareHero>("CanFuseAnyRareHero", "ABA83FB4-2F67-4AE8-94D0-F2864917782F"),
      KindOf<ICondition, CanUpgradeEquippedHero>("CanUpgradeEquippedHero", "08fdcaac-3f18-4c97-a99e-93d3f23acc5f"),
      KindOf<ICondition, CommonHeroCounter>("CommonHeroCounter", "14C28DD1-89C6-4FF9-A94A-4C0834908570"),
      KindOf<ICondition, HeroCountCondition>("HeroCountCondition", "3330A485-5C6F-49F3-B37B-E1832832AFCF"),
      KindOf<ICondition, HasFuseHeroHighlight>("HasFuseHeroHighlight", "f9f59c54-95cf-4117-a951-036b11cf8aa1"),
      KindOf<ICondition, HasNewHeroTypeCondition>("HasNewHeroTypeCondition", "b6d675c0-2690-4b26-a22f-c4545cd6f86d"),
      KindOf<ICondition, SummonScrollsAvailable>("SummonScrollsAvailable", "55922f67-a65b-4589-9297-11a463e429be"),
  };
  return MakeKinds(kinds);
}

}  // namespace morvane::rules
