#include "views/heroes/gear/gear_widgets.h"

#include <algorithm>
#include <cmath>

#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/contrast.h"

namespace morvane::views {

static const Logger kLog("Gear");

static const GearMainConfig& Gear() { return Rules().gear.config; }
static const HeroTables& Tables() { return Rules().heroes.tables; }

// What an attribute looks like. One that is not described is left out.
static const HeroAttributeConfig* LookOf(HeroAttributeType attribute) {
  const HeroAttributeConfig* look = Tables().GetConfig(attribute);
  if (!look) kLog.Error("Gear has attribute without matching config!");
  return look;
}

static const GearItemConfig* TypeOf(const GearData& item) {
  const GearItemConfig* type = Gear().GetGearConfig(item.gearId);
  if (!type) kLog.Error("Gear has missing Config!");
  return type;
}

// ---- name

void GearHeader::OnShow(const GearRef& item) {
  const GearItemConfig* type = item ? TypeOf(*item) : nullptr;
  if (!type) return;
  if (gearName_) gearName_->SetText(type->gearName.LocalizedText());
  if (!gearType_) return;
  gearType_->SetText(Gear().GetItemTypeDescription(*item));
  if (const GearRarityConfig* rarity = Gear().GetRarityConfig(type->rarity)) gearType_->color = TextTone(rarity->color);
}

void GearHeader::Serialize(Archive& ar) {
  ar.Optional("gearName", gearName_);
  ar.Optional("gearType", gearType_);
}

// ---- enchantment

void GearEnchantmentView::OnShow(const GearData& item, bool showNames) {
  OnHide();
  if (enchantedOverlay_) enchantedOverlay_->SetActive(item.IsEnchanted());
  if (notEnchantedOverlay_) notEnchantedOverlay_->SetActive(!item.IsEnchanted());
  for (const GearEnchantmentData& enchantment : item.enchantments) {
    const HeroAttributeConfig* look = LookOf(enchantment.type);
    if (!look) continue;
    const double effect = Gear().GetEffectValue(enchantment);
    rows_.Add(enchantmentViewPrefab_, *container_)
        .Show(look->sprite, showNames ? look->name.LocalizedText() : "",
              look->FormattedValueModificationString(effect, true, false, true, false));
  }
}

void GearEnchantmentView::Serialize(Archive& ar) {
  ar.Optional("notEnchantedOverlay", notEnchantedOverlay_);
  ar.Optional("enchantedOverlay", enchantedOverlay_);
  ar("container", container_);
  ar("enchantmentViewPrefab", enchantmentViewPrefab_);
}

// ---- attributes

void GearStatsUi::OnShow(const GearRef& item) {
  OnHide();
  gearData_ = item;
  const GearItemConfig* type = TypeOf(*item);
  if (!type) return;
  for (const GearItemBalancingEntry& entry : type->balancing) {
    AddRow(entry.attributeType, Gear().GetDisplayValue(Tables(), entry, item->level, item->isRefined), true);
  }
  if (enchantmentView_) enchantmentView_->OnShow(*item, false);
}

StatRow* GearStatsUi::AddRow(HeroAttributeType attribute, const std::string& value, bool isOwn) {
  const HeroAttributeConfig* look = LookOf(attribute);
  if (!look) return nullptr;
  StatRow& row = Templates::Instance()->Copy(statEntryPrefab_, *container_);
  row.Show(look->sprite, look->name.LocalizedText(), value);
  entries_.push_back({attribute, &row, isOwn});
  return &row;
}

void GearStatsUi::OnHide() {
  for (const Entry& entry : entries_) {
    if (entry.row) entry.row->Object().Destroy();
  }
  entries_.clear();
  if (enchantmentView_) enchantmentView_->OnHide();
}

// Attributes that only the other item has stand below, and count as lost.
void GearStatsUi::ShowCompare(const GearData& other) {
  std::erase_if(entries_, [](const Entry& entry) {
    if (!entry.isOwn) entry.row->Object().Destroy();
    return !entry.isOwn;
  });
  const GearItemConfig* type = TypeOf(*gearData_);
  const GearItemConfig* otherType = TypeOf(other);
  if (!type || !otherType) return;
  const auto valueOf = [](const GearItemConfig& itsType, const GearData& item, HeroAttributeType attribute) {
    return itsType.GetEntry(attribute) ? Gear().GetValue(itsType, attribute, item.level, item.isRefined) : 0;
  };
  const auto compare = [&](const Entry& entry) {
    const bool isOwn = type->GetEntry(entry.attribute), isIts = otherType->GetEntry(entry.attribute);
    const double difference = valueOf(*type, *gearData_, entry.attribute) - valueOf(*otherType, other, entry.attribute);
    const StatRow::State state = !isIts || (isOwn && difference > 0) ? StatRow::State::Good
                                 : isOwn && difference == 0          ? StatRow::State::Even
                                                                     : StatRow::State::Bad;
    entry.row->SetState(
        state,
        LookOf(entry.attribute)->FormattedValueModificationString(std::abs(difference), true, false, true, false));
  };
  for (const GearItemBalancingEntry& theirs : otherType->balancing) {
    if (!type->GetEntry(theirs.attributeType)) AddRow(theirs.attributeType, "---", false);
  }
  for (const Entry& entry : entries_) compare(entry);
}

void GearStatsUi::Serialize(Archive& ar) {
  ar.Optional("enchantmentView", enchantmentView_);
  ar("statEntryPrefab", statEntryPrefab_);
  ar("container", container_);
}

// ---- heroes

void GearOwnerView::OnShow(const GearData& item) {
  const OwnedGear* owned = Rules().gear.Find(item.instanceId);
  const HeroRef owner = owned ? owned->owner : nullptr;
  Object().SetActive(owner != nullptr);
  if (owner) portrait_->Show(Rules().heroes.GetType(*owner), owner->rarity);
}

void GearWearer::Show(const HeroData& hero, double difference) {
  portrait_->Show(Rules().heroes.GetType(hero), hero.rarity);
  const std::string amount = ToFormattedString(std::abs(difference));
  const bool isEven = amount == "0";
  stronger_->SetText(amount);
  weaker_->SetText(amount);
  stronger_->Object().SetActive(!isEven && difference > 0);
  weaker_->Object().SetActive(!isEven && difference < 0);
  even_->Object().SetActive(isEven);
}

void GearWearer::Serialize(Archive& ar) {
  ar("portrait", portrait_);
  ar("stronger", stronger_);
  ar("weaker", weaker_);
  ar("even", even_);
}

// Of each kind the one with the highest level.
static HeroList FindWearers(const GearItemConfig& type) {
  const HeroManager& heroes = Rules().heroes;
  HeroList wearers;
  for (const HeroRef& hero : heroes.GetOrderedHeroList()) {
    const HeroConfig* kind = heroes.GetType(*hero);
    if (!kind || !kind->CanWear(type)) continue;
    const auto alike =
        std::ranges::find_if(wearers, [&](const HeroRef& other) { return other->heroId == hero->heroId; });
    if (alike == wearers.end()) {
      wearers.push_back(hero);
    } else if (hero->level > (*alike)->level) {
      *alike = hero;
    }
  }
  return wearers;
}

void GearCanBeEquippedView::OnShow(const GearData& item) {
  constexpr size_t kPortraits = 6;
  OnHide();
  const GearItemConfig* type = TypeOf(item);
  if (!type) return;
  const double power = Gear().GetPowerLevel(item);
  const HeroList wearers = FindWearers(*type);
  for (size_t i = 0; i < std::min(wearers.size(), kPortraits); ++i) {
    const OwnedGear* worn = Rules().gear.GetGear(*wearers[i], type->slot);
    views_.Add(portraitPrefab_, *container_).Show(*wearers[i], power - (worn ? worn->power : 0));
  }
  const bool fitsAll = type->slot == GearSlotType::Rings;
  allAvailable_->SetActive(fitsAll);
  noneAvailable_->SetActive(!fitsAll && wearers.empty());
}

void GearCanBeEquippedView::Serialize(Archive& ar) {
  ar("portraitPrefab", portraitPrefab_);
  ar("container", container_);
  ar("noneAvailable", noneAvailable_);
  ar("allAvailable", allAvailable_);
}

// ---- before and after

void GearUpgradeStatsUi::ShowChange(const GearData& item, Version before, Version after) {
  OnHide();
  const GearItemConfig* type = TypeOf(item);
  if (!type) return;
  for (const GearItemBalancingEntry& entry : type->balancing) {
    const HeroAttributeConfig* look = LookOf(entry.attributeType);
    if (!look) continue;
    const auto textOf = [&](Version version) {
      return Gear().GetDisplayValue(Tables(), entry, version.level, version.isRefined);
    };
    StatRow& row = entries_.Add(statUpgradeEntryPrefab_, *container_);
    row.Show(look->sprite, look->name.LocalizedText(), textOf(before));
    row.ShowNext(textOf(after));
  }
}

void GearUpgradeStatsUi::OnShow_LevelUp(const GearData& item) {
  ShowChange(item, {item.level, item.isRefined}, {item.level + 1, item.isRefined});
}

void GearUpgradeStatsUi::OnShow_Refine(const GearData& item) {
  ShowChange(item, {item.level, false}, {item.level, true});
  const GearItemConfig* type = Gear().GetGearConfig(item.gearId);
  const GearRarityConfig* rarity = type ? Gear().GetRarityConfig(type->rarity) : nullptr;
  if (!rarity) return;
  const std::string& name = rarity->rarityName.LocalizedText();
  if (rarity_) rarity_->ShowChange(name, name + "+");
  if (maxLevel_) maxLevel_->ShowChange(std::to_string(rarity->maxLevel), std::to_string(rarity->maxLevelRefined));
  if (refineStatIncrease_) {
    refineStatIncrease_->SetText(ToFormattedString((Gear().refinementStatMultiplier - 1) * 100));
  }
}

void GearUpgradeStatsUi::Serialize(Archive& ar) {
  ar("statUpgradeEntryPrefab", statUpgradeEntryPrefab_);
  ar("container", container_);
  ar.Optional("rarity", rarity_);
  ar.Optional("maxLevel", maxLevel_);
  ar.Optional("refineStatIncrease", refineStatIncrease_);
}

}  // namespace morvane::views
