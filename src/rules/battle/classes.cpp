#include "rules/battle/classes.h"

#include "rules/battle/actions/movement.h"
#include "rules/battle/actions/strikes.h"
#include "rules/battle/actions/support.h"
#include "rules/battle/check/battle_test_config.h"
#include "rules/battle/config/encounter.h"
#include "rules/battle/config/hero_filter.h"

namespace morvane::rules {

AssetClasses BattleAssets() {
  static const AssetClass classes[] = {
      AssetClassOf<HeroConfig>("HeroConfig"),
      AssetClassOf<HeroFilterAsset>("HeroFilterAsset"),
      AssetClassOf<SequentialEncounterConfig>("SequentialEncounterConfig"),
      AssetClassOf<EncounterFormationConfigV2>("EncounterFormationConfigV2"),
      AssetClassOf<BattleTestConfig>("BattleTestConfig"),

      AssetClassOf<MoveAction, AbstractAction>("MoveAction"),
      AssetClassOf<AttackAction, AbstractAction>("AttackAction"),
      AssetClassOf<ChargeAction, AbstractAction>("ChargeAction"),
      AssetClassOf<WhirlWindAction, AbstractAction>("WhirlWindAction"),
      AssetClassOf<HealAction, AbstractAction>("HealAction"),
      AssetClassOf<HealTotemAction, AbstractAction>("HealTotemAction"),
      AssetClassOf<ShieldAction, AbstractAction>("ShieldAction"),
      AssetClassOf<WaterShieldAction, AbstractAction>("WaterShieldAction"),
      AssetClassOf<TauntAndShieldAction, AbstractAction>("TauntAndShieldAction"),
      AssetClassOf<SpawnAction, AbstractAction>("SpawnAction"),
      AssetClassOf<FlurryAction, AbstractAction>("FlurryAction"),
      AssetClassOf<AmberAction, AbstractAction>("AmberAction"),

      AssetClassOf<BleedingStatusEffectConfig, AbstractStatusEffectConfig>("BleedingStatusEffectConfig"),
      AssetClassOf<TimedStatusFx, AbstractStatusEffectConfig>("TimedStatusFx"),

      AssetClassOf<AdShieldModifierConfig, AbstractBattleModifierConfig>("AdShieldModifierConfig"),
      AssetClassOf<AttributeModifierConfig, AbstractBattleModifierConfig>("AttributeModifierConfig"),
      AssetClassOf<DealDamageModifier, AbstractBattleModifierConfig>("DealDamageModifier"),
      AssetClassOf<DealStunModifier, AbstractBattleModifierConfig>("DealStunModifier"),
      AssetClassOf<LifestealModifier, AbstractBattleModifierConfig>("LifestealModifier"),
      AssetClassOf<RegenerateActionPointsModifier, AbstractBattleModifierConfig>("RegenerateActionPointsModifier"),
      AssetClassOf<RegenerateHealthModifier, AbstractBattleModifierConfig>("RegenerateHealthModifier"),
      AssetClassOf<SurvivalModifier, AbstractBattleModifierConfig>("SurvivalModifier"),

      AssetClassOf<BattleStartedTrigger, AbstractTrigger>("BattleStartedTrigger"),
      AssetClassOf<BattleFinishedTrigger, AbstractTrigger>("BattleFinishedTrigger"),
      AssetClassOf<HeroDiedTrigger, AbstractTrigger>("HeroDiedTrigger"),
      AssetClassOf<MaxCountTrigger, AbstractTrigger>("MaxCountTrigger"),
      AssetClassOf<RepeatTrigger, AbstractTrigger>("RepeatTrigger"),
      AssetClassOf<TimedAfterSecondsTrigger, AbstractTrigger>("TimedAfterSecondsTrigger"),
      AssetClassOf<TimedFirstSecondsTrigger, AbstractTrigger>("TimedFirstSecondsTrigger"),

      AssetClassOf<FormationTargetingCondition, AbstractTargetingCondition>("FormationTargetingCondition"),
      AssetClassOf<HealthCondition, AbstractTargetingCondition>("HealthCondition"),
      AssetClassOf<LowestHealthCondition, AbstractTargetingCondition>("LowestHealthCondition"),
      AssetClassOf<OwnerTargetingCondition, AbstractTargetingCondition>("OwnerTargetingCondition"),
      AssetClassOf<SelectRandomCondition, AbstractTargetingCondition>("SelectRandomCondition"),
      AssetClassOf<TeamTargetingCondition, AbstractTargetingCondition>("TeamTargetingCondition"),
  };
  return classes;
}

}  // namespace morvane::rules
