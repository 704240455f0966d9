#include "views/heroes/roster/hero_stats_screen.h"

#include <fmt/format.h>

#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/battle/actions/movement.h"
#include "rules/battle/simulation/attributes.h"
#include "rules/dungeon/game_rules.h"
#include "ui/screens/screen_controller.h"
#include "views/heroes/openers.h"

namespace morvane::views {

static const Logger kLog("HeroStatsScreen");

void OpenHeroStats(HeroRef hero) { Menu().PushScreen(HeroScreens().statsScreen, {std::move(hero)}); }

void HeroStatsScreen::OnShow(bool) {
  const HeroManager& heroes = Rules().heroes;
  const HeroConfig* type = heroes.GetType(*config.heroData);
  if (!type) return kLog.Error("Hero has missing Config!");
  nameInfo_->Show(type->portraitSprite, "", type->displayName.LocalizedText());
  if (const FactionConfig* faction = heroes.tables.GetConfig(type->faction)) {
    factionInfo_->Show(faction->icon, "", faction->name.LocalizedText());
  }
  if (const HeroClassTypeConfig* heroClass = heroes.tables.GetConfig(type->classType)) {
    classTypeInfo_->Show(heroClass->icon, "", heroClass->name.LocalizedText());
  }
  const GearMainConfig& gear = Rules().gear.config;
  if (const GearWeightTypeConfig* weight = gear.GetGearWeightTypeConfig(GetGearWeightType(type->classType))) {
    armorTypeInfo_->Show(weight->icon, "", weight->name.LocalizedText());
  }
  container_->Show(*config.heroData);
  heroCard_->OnShow(config.heroData);
}

static constexpr HeroAttributeType kShown[] = {
    HeroAttributeType::MaxHealth,
    HeroAttributeType::Strength,
    HeroAttributeType::DefensePhysical,
    HeroAttributeType::DefenseMagical,
    HeroAttributeType::Dodge,
    HeroAttributeType::AttackSpeedDivisor,
    HeroAttributeType::AttackDamageMultiplier,
    HeroAttributeType::CriticalChance,
    HeroAttributeType::CriticalDamageMultiplier,
    HeroAttributeType::ResPhysDmgMultiplier,
    HeroAttributeType::ResMagicDmgMultiplier,
    HeroAttributeType::LifeSteal,
    HeroAttributeType::MovementSpeedMultiplier,
};

namespace {
struct ValueAndGain {
  std::string value, gain;
};
}  // namespace

static ValueAndGain Describe(const HeroConfig& type, const HeroAttributeConfig& look, const AttributeManager& with,
                             const AttributeManager& without) {
  const double value = with.GetAttribute(look.type), gain = value - without.GetAttribute(look.type);
  switch (look.type) {
    case HeroAttributeType::AttackSpeedDivisor: {
      if (!type.defaultAttack) return {};
      const float seconds = type.defaultAttack->TotalAttackSpeed(with);
      return {SecondsToFormattedString(seconds, true, true),
              SecondsToFormattedString(seconds - type.defaultAttack->TotalAttackSpeed(without), true, true)};
    }
    case HeroAttributeType::CriticalDamageMultiplier:
      return {ToFormattedPercentageString(value, true, false), "+" + ToFormattedPercentageString(gain, true, false)};
    case HeroAttributeType::MovementSpeedMultiplier: {
      const double speed = type.moveAction ? type.moveAction->movementSpeed * 10 : 0;
      return {Decimal(value * speed), "+" + Decimal(gain * speed)};
    }
    default:
      return {look.FormattedValueString(value, true),
              look.FormattedValueModificationString(gain, true, true, true, false)};
  }
}

void HeroStatList::Show(const HeroData& hero) {
  entries_.Clear();
  const HeroManager& heroes = Rules().heroes;
  const HeroConfig* type = heroes.GetType(hero);
  if (!type) return;
  const AttributeManager with(*type, hero, heroes.battleTables);
  const AttributeManager without(*type, hero, heroes.battleTables, false);
  for (const HeroAttributeType attribute : kShown) {
    const HeroAttributeConfig* look = heroes.tables.GetConfig(attribute);
    if (!look) continue;
    auto [text, gain] = Describe(*type, *look, with, without);
    const bool isImproved = with.IsModifiedByGear(attribute);
    if (isImproved) {
      const Color c = improvementValueColor_;
      text += fmt::format(" <size=-6><color=#{:02X}{:02X}{:02X}{:02X}>({})</color></size>", c.r, c.g, c.b, c.a, gain);
    }
    StatRow& row = entries_.Add(statEntryPrefab_, Object());
    row.Show(look->sprite, look->name.LocalizedText(), text);
    row.SetColor(isImproved ? improvedValueColor_ : defaultValueColor_);
  }
}

void HeroStatsScreen::OnHide(bool) { heroCard_->OnHide(); }

void HeroStatsScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("nameInfo", nameInfo_);
  ar("factionInfo", factionInfo_);
  ar("classTypeInfo", classTypeInfo_);
  ar("armorTypeInfo", armorTypeInfo_);
  ar("heroCard", heroCard_);
  ar("container", container_);
}

void HeroStatList::Serialize(Archive& ar) {
  ar("statEntryPrefab", statEntryPrefab_);
  ar("defaultValueColor", defaultValueColor_);
  ar("improvedValueColor", improvedValueColor_);
  ar("improvementValueColor", improvementValueColor_);
}

}  // namespace morvane::views
