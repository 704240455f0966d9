/*
 * Draws a hero, or a kind of hero, on a pooled card. Both OnShow calls reset the overlays, connect
 * the button and fill in the picture, faction, class and rarity; the calls for overlays, marks and
 * health then add to that. heroConfig_ and charData_ are kept for the later calls: SetHealthState
 * and MarkIfNew need the id of a hero, and so come after the OnShow that takes one. Update lets
 * the button react while somebody listens to Clicked.
 */
#include "views/common/cards/hero_card.h"

#include "engine/animation/animator.h"
#include "foundation/base/log.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/localizable_text.h"
#include "ui/guidance/tutorials.h"

namespace morvane::views {

static const Logger kLog("HeroCard");
static constexpr Color kWhite{0xff, 0xff, 0xff}, kGrey{0x80, 0x80, 0x80};

// ---- bars

void HeroCardHealthBar::ShowHealth(float health, float withHealing) {
  healthFill_->filled = health;
  // The sum may pass the whole: 0.8 with 0.5 of healing gives 1.3, shown as 1.
  if (healthFillPreview_) healthFillPreview_->filled = std::min(1.f, withHealing);
}

void HeroCardHealthBar::ShowActionPoints(float points) {
  apContainer_->Object().SetActive(true);
  apFill_->filled = points;
}

void HeroCardHealthBar::HideActionPoints() { apContainer_->Object().SetActive(false); }

void HeroCardHealthBar::Serialize(Archive& ar) {
  ar("healthFill", healthFill_);
  ar.Optional("healthFillPreview", healthFillPreview_);
  ar("apContainer", apContainer_);
  ar("apFill", apFill_);
}

// ---- what is shown

// What a colour looks like in a black-and-white film, mixed into it.
static Color Greyed(Color color, float amount) {
  // The weights add up to 1, so a grey stays about as it is. Pure red has a light of 76.5; at an
  // amount of 0.75 its red falls from 255 to 121, while green and blue rise from 0 to 57.
  const float light = 0.3f * color.r + 0.6f * color.g + 0.1f * color.b;
  const auto mix = [&](uint8_t part) { return static_cast<uint8_t>(part + (light - part) * amount); };
  return {mix(color.r), mix(color.g), mix(color.b), color.a};
}

static void SetActive(const Part<SceneObject>& part, bool active) {
  // Parts that a template may lack are empty, and then there is nothing to switch.
  if (part) part->SetActive(active);
}

void HeroCard::OnShow(HeroRef hero, const std::string& interfaceSuffix) {
  interfaceIdSuffix_ = interfaceSuffix;
  DisableAllOverlays();
  ListenToButton();
  // Read before the move below, after which hero no longer holds the data.
  heroLevel_->SetText(hero->level);
  charData_ = std::move(hero);
  const HeroManager& heroes = Rules().heroes;
  heroConfig_ = heroes.characters.GetCharacterConfig(charData_->heroId);
  if (heroConfig_) {
    heroPower_->SetText(ToFormattedString(heroes.GetPower(*charData_)));
    ShowType(*heroConfig_);
    SetRarity(charData_->rarity);
  }
  SetSupportHero(charData_->isSupportHero);
  button_->element.OverrideInterfaceId(charData_->heroId + interfaceIdSuffix_);
}

void HeroCard::OnShow(const HeroConfig* type) {
  DisableAllOverlays();
  ListenToButton();
  SetDetailsActive(false);
  SetFormationStar(false);
  heroConfig_ = type;
  // By now the class has taken the place of the level and power; without a type the rest stays as
  // it was.
  if (!type) return;
  if (heroName_) heroName_->SetWords(type->displayName.LocalizedText());
  ShowType(*type);
  SetRarity(type->baseRarity);
  button_->element.OverrideInterfaceId(type->heroId + interfaceIdSuffix_);
}

void HeroCard::ShowType(const HeroConfig& type) {
  portraitImage_->sprite = type.portraitSprite;
  SetFaction(type.faction);
  SetClass(type.classType);
}

void HeroCard::ListenToButton() {
  button_->takesDoubleClicks = false;  // lists choose by one click, and take back by another
  click_ = button_->Clicked.Connect([this] { Clicked(*this, charData_); });
}

// A card that is only looked at must not sink, click or brighten.
void HeroCard::Update() {
  Poolable::Update();
  button_->interactable = !Clicked.Empty();
}

void HeroCard::SetDefaultPortrait() { portraitImage_->sprite = emptyPortrait_; }

void ShowPips(const std::vector<Part<SceneObject>>& pips, Rarity rarity) {
  const auto base = std::ranges::find(kBaseRarities, ToBaseRarity(rarity));
  // The first base rarity lights 2 pips, the second 3. Any other rarity counts as its base, and
  // plus_ tells the two apart.
  const size_t rank = 2 + static_cast<size_t>(base - kBaseRarities.begin());
  for (size_t i = 0; i < pips.size(); ++i) pips[i]->SetActive(i < rank);
}

void HeroCard::SetRarity(Rarity rarity) {
  if (const HeroRarityConfig* config = Rules().heroes.tables.GetConfig(rarity)) {
    frameImage_->sprite = config->cardFrame;
    // frameColor_ keeps the full colour, from which SetGreyscale mixes anew, so greying twice does
    // not add up. This line also undoes any grey of the frame, so SetGreyscale has to come after
    // SetRarity.
    frameImage_->color = frameColor_ = config->color;
  }
  ShowPips(pips_, rarity);
  SetActive(plus_, rarity != ToBaseRarity(rarity));
}

void HeroCard::SetFaction(Faction faction) {
  const FactionConfig* config = Rules().heroes.tables.GetConfig(faction);
  if (factionImage_) factionImage_->sprite = config ? config->icon : PictureRef();
}

void HeroCard::SetClass(HeroClassType heroClass) {
  if (heroClass == HeroClassType::Unknown) return kLog.Warn("No Class Type Defined!");
  const HeroClassTypeConfig* config = Rules().heroes.tables.GetConfig(heroClass);
  if (!config) return;
  heroPower_->SetIcon(config->powerIcon);
  if (classImage_) classImage_->sprite = config->icon;
}

void HeroCard::HideClass() {
  if (classImage_) classImage_->sprite = {};
}

// A card from the pool may have been dead, new or chosen before.
void HeroCard::OnPooledInit() {
  DisableAllOverlays();
  SetDetailsActive(true);
  SetGreyscale(0);
  // DisableAllOverlays leaves these marks alone, as they outlast a change of display mode; so they
  // are cleared here.
  for (const auto& mark : {exclamationMark_, newMark_, inFormationOverlay_, supportOverlay_, deadOverlay_}) {
    SetActive(mark, false);
  }
}

// ---- how it stands among others

void HeroCard::DisableAllOverlays() {
  Object().Get<Widget>()->layout.opacity = 1;
  // This resets the tint; the grey of a fallen hero lives in another field and stays.
  portraitImage_->color = kWhite;
  SetActive(selectedOverlay_, false);
  SetActive(lockedOverlay_, false);
  SetActive(assignedOverlay_, false);
}

void HeroCard::SetDisplayModeNotAvailable() {
  DisableAllOverlays();
  Object().Get<Widget>()->layout.opacity = 0.5f;
  portraitImage_->color = kGrey;
}

void HeroCard::SetDisplayModeSelected() {
  DisableAllOverlays();
  SetActive(selectedOverlay_, true);
  portraitImage_->color = kGrey;
}

void HeroCard::SetDisplayModeLocked() {
  DisableAllOverlays();
  SetActive(lockedOverlay_, true);
  portraitImage_->color = kGrey;
}

void HeroCard::SetDisplayModeAssigned(bool isAssigned, int32_t index) {
  DisableAllOverlays();
  SetActive(assignedOverlay_, isAssigned);
  // Slot 0 is shown as 1; the number is written even when isAssigned is false.
  if (heroIndex_) heroIndex_->SetText(index + 1);
}

// ---- marks

void HeroCard::SetBadge(bool active) {
  SetActive(exclamationMark_, active);
  // Switching one mark on puts the other out; switching it off leaves the other as it is.
  if (active) SetActive(newMark_, false);
}

void HeroCard::SetNewMark(bool active) {
  SetActive(newMark_, active);
  if (active) SetActive(exclamationMark_, false);
}

void HeroCard::MarkIfNew() {
  const HeroManager& heroes = Rules().heroes;
  const bool marksNewOnes = !TutorialIsActive() && heroes.db.Live().statistics.meta.ABGroup() == "v2_highlights";
  if (marksNewOnes && heroes.IsNewHeroType(charData_->heroId)) SetNewMark(true);
}

void HeroCard::SetFormationStar(bool enabled) { SetActive(inFormationOverlay_, enabled); }
void HeroCard::SetSupportHero(bool enabled) { SetActive(supportOverlay_, enabled); }

void HeroCard::SetDetailsActive(bool active) {
  SetActive(heroPowerContainer_, active && !healthBar_);  // they share one place
  heroLevel_->Object().SetActive(active);
  if (classImage_) classImage_->Object().SetActive(!active);
}

void HeroCard::SetGreyscale(float amount) {
  portraitImage_->grey = amount;
  frameImage_->color = Greyed(frameColor_, amount);
}

// ---- in a labyrinth

void HeroCard::SetHealthState(const std::vector<HeroStateData>& states) {
  const float health = GetHealth(states, charData_->id);
  // At 0 health the hero is dead and mostly grey; with any left, the colour comes back, so the
  // call works both ways on a card in use.
  SetGreyscale(health <= 0 ? 0.75f : 0);
  SetActive(deadOverlay_, health <= 0);
  ShowBars(states, health, 0);
}

// Changes the bars alone, not the grey or the overlay of the dead. Health 0.3 and healing 0.25 put
// the preview at 0.55.
void HeroCard::SetHealthStateWithHealPreview(const std::vector<HeroStateData>& states, float healPercentage) {
  const float health = GetHealth(states, charData_->id);
  ShowBars(states, health, health + healPercentage);
}

void HeroCard::ShowBars(const std::vector<HeroStateData>& states, float health, float withHealing) {
  if (!healthBar_) return;
  healthBar_->ShowHealth(health, withHealing);
  // Without a special attack there is nothing to save up for, so the bar is hidden, which also
  // keeps 0 out of the division. 3 points of 4 fill 0.75; in whole numbers that would be 0.
  const int32_t required = heroConfig_ && heroConfig_->specialAttack ? heroConfig_->GetRequiredActionPoints() : 0;
  if (required <= 0) return healthBar_->HideActionPoints();
  healthBar_->ShowActionPoints(static_cast<float>(GetActionPoints(states, charData_->id)) /
                               static_cast<float>(required));
}

// ---- coming in

void HeroCard::DelayedShow(float seconds) {
  // Starts this clip at once; the fade follows after the wait in a routine, so the caller goes on
  // without delay.
  Object().Get<Animator>()->Play("HeroCardInvisible");
  Run(FadeIn(seconds));
}

Routine HeroCard::FadeIn(float delay) {
  co_await Seconds(delay);
  Object().Get<Animator>()->Play("HeroCardFadeIn");
}

// Optional parts are those that the code above checks before use; making another one optional
// calls for such a check.
void HeroCard::Serialize(Archive& ar) {
  ar("button", button_);
  ar("frameImage", frameImage_);
  ar("portraitImage", portraitImage_);
  ar.Optional("factionImage", factionImage_);
  ar.Optional("classImage", classImage_);
  ar("heroPower", heroPower_);
  ar("heroLevel", heroLevel_);
  ar.Optional("heroName", heroName_);
  ar.Optional("heroIndex", heroIndex_);
  ar.Optional("heroPowerContainer", heroPowerContainer_);
  ar.Optional("selectedOverlay", selectedOverlay_);
  ar.Optional("lockedOverlay", lockedOverlay_);
  ar.Optional("assignedOverlay", assignedOverlay_);
  ar.Optional("inFormationOverlay", inFormationOverlay_);
  ar.Optional("exclamationMark", exclamationMark_);
  ar.Optional("newMark", newMark_);
  ar.Optional("deadOverlay", deadOverlay_);
  ar.Optional("supportOverlay", supportOverlay_);
  ar("pips", pips_);
  ar.Optional("plus", plus_);
  ar.Optional("healthBar", healthBar_);
  ar("emptyPortrait", emptyPortrait_);
}

}  // namespace morvane::views
