#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/classes.h"
#include "foundation/content/asset_store.h"
#include "gamestate/classes.h"
#include "rules/battle/classes.h"
#include "rules/battle/config/encounter.h"

namespace morvane::rules {

TEST(BattleContent, HasNoMistakes) {
  Random random;
  AssetStore store;
  store.AddClasses(FoundationAssets());
  store.AddClasses(GamestateAssets());
  store.AddClasses(BattleAssets());
  store.AddFolder("content");
  store.Read();
  store.Check();
  EXPECT_THAT(store.problems.Lines(), testing::IsEmpty());
}

// Each of these would leave a hero with a special that never comes, or one that never ends.
TEST(BattleContent, RefusesSpecialsThatNeverComeOrEnd) {
  Random random;
  AssetStore store;
  store.AddClasses(GamestateAssets());
  store.AddClasses(BattleAssets());
  store.AddFile("heroes.yaml", R"(
class: HeroConfig
filterOptions: {tagList: [PlayerHero]}
defaultAttack: {damageType: Physical, range: 2.2}
assets:
  short: {AttackAction specialAttack: {damageType: Physical, range: 1.5, actionPointCost: 10}}
  whirling: {WhirlWindAction specialAttack: {range: 2, backSwing: 1, attackActions: [{damageType: Physical}]}}
  far: {AttackAction specialAttack: {damageType: Physical, range: 2.2, actionPointCost: 10}}
  tired: {ShieldAction specialAttack: {targetType: Team, spFactorOnAttack: 2}}
  halved: {ShieldAction specialAttack: {spFactorOnDamaged: 0.5}}
  calm: {ShieldAction specialAttack: {spFactorOnDamaged: 0}}
  for_ever:
    AttackAction specialAttack:
      damageType: Physical
      range: 3
      statusEffects:
      - TimedStatusFx: {duration: 6, modifierList: [AttributeModifierConfig: {attributeType: Strength, triggers: [TimedAfterSecondsTrigger: 0]}]}
  for_himself:
    AttackAction specialAttack:
      damageType: Physical
      range: 3
      statusEffects:
      - TimedStatusFx: {duration: 6, modifierList: [AttributeModifierConfig: {attributeType: Strength, targetingCondition: [OwnerTargetingCondition]}]}
)");
  store.Read();
  store.Check();
  using testing::HasSubstr;
  EXPECT_THAT(store.problems.Lines(),
              testing::UnorderedElementsAre(HasSubstr("heroes.yaml:6: specialAttack: needs a nearer enemy"),
                                            HasSubstr("heroes.yaml:7: specialAttack: needs a nearer enemy"),
                                            HasSubstr("spFactorOnAttack: stays for the whole battle"),
                                            HasSubstr("spFactorOnDamaged: points are whole"),
                                            HasSubstr("needs a TimedFirstSecondsTrigger")));
}

}  // namespace morvane::rules
