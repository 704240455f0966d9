#include "views/heroes/roster/hero_widgets.h"

#include "foundation/text/number_format.h"
#include "rules/battle/actions/attack_action.h"
#include "rules/battle/simulation/attributes.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/contrast.h"

namespace morvane::views {

static const HeroManager& Heroes() { return Rules().heroes; }

// ---- who he is

void HeroHeader::OnShow(const HeroData& hero) {
  const HeroTables& tables = Heroes().tables;
  const HeroConfig* type = Heroes().GetType(hero);
  if (!type) return;
  if (heroName_) {
    const FactionConfig* faction = tables.GetConfig(type->faction);
    heroName_->SetIcon(faction ? faction->icon : PictureRef());
    heroName_->SetText(type->displayName.LocalizedText());
  }
  if (const HeroRarityConfig* rarity = tables.GetConfig(hero.rarity)) {
    if (rarity_) {
      rarity_->SetText(rarity->name.LocalizedText());
      rarity_->color = TextTone(rarity->color);
    }
    if (headerImage_) headerImage_->sprite = rarity->headerSprite;
    if (rarityBg_) rarityBg_->color = rarity->color;
    if (rarityIcon_) rarityIcon_->sprite = rarity->icon;
  }
  if (const HeroClassTypeConfig* heroClass = tables.GetConfig(type->classType)) {
    if (classType_) classType_->SetText(heroClass->name.LocalizedText());
    if (classIcon_) classIcon_->sprite = heroClass->icon;
  }
}

void HeroHeader::Serialize(Archive& ar) {
  ar.Optional("heroName", heroName_);
  ar.Optional("rarity", rarity_);
  ar.Optional("classType", classType_);
  ar.Optional("classIcon", classIcon_);
  ar.Optional("headerImage", headerImage_);
  ar.Optional("rarityIcon", rarityIcon_);
  ar.Optional("rarityBg", rarityBg_);
}

// ---- what he can do

static void ShowAbility(const HeroConfig& type, const HeroData& hero, const LocalizableTextProperty& noAbility,
                        PictureRef noAbilitySprite, LocalizableText* description, Image* icon) {
  const AbstractAction* special = type.specialAttack.Get();
  const std::string& text = special ? special->desc.LocalizedText() : noAbility.LocalizedText();
  if (description) description->SetText(type.FillDescriptionPlaceholder(text, hero, Heroes().battleTables));
  if (icon) icon->sprite = special ? special->icon : noAbilitySprite;
}

static PictureRef AttackIcon(const HeroConfig& type) {
  const DamageTypeConfig* damage =
      type.defaultAttack ? Heroes().tables.GetConfig(type.defaultAttack->damageType) : nullptr;
  return damage ? damage->icon : PictureRef();
}

static int32_t MaxLevel(const HeroData& hero) {
  const HeroRarityConfig* rarity = Heroes().tables.GetConfig(hero.rarity);
  return rarity ? rarity->maxLevel : hero.level;
}

void HeroInfo::SetInfo(const HeroData& hero) {
  const HeroConfig* type = Heroes().GetType(hero);
  if (!type) return;
  const AttributeManager attributes(*type, hero, Heroes().battleTables);
  levelText_->SetText(hero.level, MaxLevel(hero));
  healthText_->SetText(ToFormattedString(attributes.GetAttribute(HeroAttributeType::MaxHealth)));
  strengthText_->SetText(ToFormattedString(attributes.GetAttribute(HeroAttributeType::Strength)));
  defensePhysical_->SetText(ToFormattedString(attributes.GetAttribute(HeroAttributeType::DefensePhysical)));
  defenseMagical_->SetText(ToFormattedString(attributes.GetAttribute(HeroAttributeType::DefenseMagical)));
  if (const HeroClassTypeConfig* heroClass = Heroes().tables.GetConfig(type->classType)) {
    power_->SetIcon(heroClass->powerIcon);
  }
  power_->SetText(ToFormattedString(type->GetPower(attributes)));
  ShowAbility(*type, hero, noAbilityText_, noAbilitySprite_, description_.Get(), abilityIcon_.Get());
  attackIcon_->sprite = AttackIcon(*type);

  const GearMainConfig& gear = Rules().gear.config;
  if (const GearWeightTypeConfig* weight = gear.GetGearWeightTypeConfig(GetGearWeightType(type->classType))) {
    gearTypeName_->SetText(weight->name.LocalizedText());
    gearTypeIcon_->sprite = weight->icon;
  }
}

void HeroInfo::Serialize(Archive& ar) {
  ar("noAbilitySprite", noAbilitySprite_);
  ar("noAbilityText", noAbilityText_);
  ar("levelText", levelText_);
  ar("power", power_);
  ar("attackIcon", attackIcon_);
  ar("healthText", healthText_);
  ar("strengthText", strengthText_);
  ar("defensePhysical", defensePhysical_);
  ar("defenseMagical", defenseMagical_);
  ar("description", description_);
  ar("abilityIcon", abilityIcon_);
  ar("gearTypeName", gearTypeName_);
  ar("gearTypeIcon", gearTypeIcon_);
}

// ---- one beside the other

// A gain that whole numbers would hide is shown with its decimals.
static std::string TextBeside(double value, double other) {
  const std::string whole = ToFormattedString(value);
  return value != other && whole == ToFormattedString(other) ? ToFormattedString(value, true, true) : whole;
}

void HeroDetailView::OnShow(const HeroRef& hero, const HeroData& other) {
  if (heroCard_) heroCard_->OnShow(hero);
  const HeroConfig* type = Heroes().GetType(*hero);
  if (!type) return;
  const AttributeManager attributes(*type, *hero, Heroes().battleTables);
  const AttributeManager others(*type, other, Heroes().battleTables);
  const auto show = [&](const Part<LocalizableText>& text, HeroAttributeType attribute) {
    text->SetText(TextBeside(attributes.GetAttribute(attribute), others.GetAttribute(attribute)));
  };
  powerValueText_->SetText(TextBeside(type->GetPower(attributes), type->GetPower(others)));
  maxLevelValueText_->SetText(MaxLevel(*hero));
  show(healthValueText_, HeroAttributeType::MaxHealth);
  show(attackValueText_, HeroAttributeType::Strength);
  show(defenseValueText_, HeroAttributeType::DefensePhysical);
  show(resilienceValueText_, HeroAttributeType::DefenseMagical);
  if (attackTypeIcon_) attackTypeIcon_->sprite = AttackIcon(*type);
  ShowAbility(*type, *hero, noAbilityText_, noAbilitySprite_, description_.Get(), abilityIcon_.Get());
}

void HeroDetailView::OnHide() {
  if (heroCard_) heroCard_->OnHide();
}

void HeroDetailView::Serialize(Archive& ar) {
  ar("noAbilitySprite", noAbilitySprite_);
  ar("noAbilityText", noAbilityText_);
  ar.Optional("heroCard", heroCard_);
  ar("powerValueText", powerValueText_);
  ar("maxLevelValueText", maxLevelValueText_);
  ar("healthValueText", healthValueText_);
  ar("attackValueText", attackValueText_);
  ar.Optional("attackTypeIcon", attackTypeIcon_);
  ar("defenseValueText", defenseValueText_);
  ar("resilienceValueText", resilienceValueText_);
  ar.Optional("description", description_);
  ar.Optional("abilityIcon", abilityIcon_);
}

void HeroCompareView::OnShow(const HeroRef& before, const HeroRef& after) {
  view1_->OnShow(before, *after);
  view2_->OnShow(after, *before);
}

void HeroCompareView::OnHide() {
  view1_->OnHide();
  view2_->OnHide();
}

void HeroCompareView::Serialize(Archive& ar) {
  ar("view1", view1_);
  ar("view2", view2_);
}

// ---- faces

void HeroPortrait::Show(const HeroConfig* type, Rarity rarity) {
  if (type) portrait_->sprite = type->portraitSprite;
  if (const HeroRarityConfig* config = Heroes().tables.GetConfig(rarity)) {
    frame_->sprite = config->battleFrame;
    frame_->color = config->color;
  }
}

void HeroPortrait::Serialize(Archive& ar) {
  ar("portrait", portrait_);
  ar("frame", frame_);
}

}  // namespace morvane::views
