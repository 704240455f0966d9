#pragma once
// The card of a hero: one that the player owns, an enemy, or a kind of hero. What it shows is the sum of the calls
// since its last reset, so screens set all marks that they use.
//
//   HeroCard& card = PooledObjectManager::Instance()->GetTypedObject(heroCardPrefab_, *container_);
//   card.OnShow(hero);
//   clicks_.push_back(card.Clicked.Connect([this](HeroCard& c, const HeroRef& hero) { Select(c, hero); }));
//   ...
//   card.OnHide();
//   card.Release();
#include <string>
#include <vector>

#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/controls/button.h"
#include "ui/effects/object_pool.h"

namespace morvane::views {

// Health and action points as they are carried from battle to battle.
class HeroCardHealthBar final : public Component {
 public:
  // Shares of the whole. What a healing would add is shown behind the health.
  void ShowHealth(float health, float withHealing = 0);
  void ShowActionPoints(float points);
  void HideActionPoints();

  void Serialize(Archive& ar) override;

 private:
  Part<Widget> healthFill_, healthFillPreview_, apContainer_, apFill_;
};

// Shows one pip more for each rarity.
void ShowPips(const std::vector<Part<SceneObject>>& pips, Rarity rarity);

class HeroCard final : public Poolable {
 public:
  Signal<HeroCard&, const HeroRef&> Clicked;

  // Tutorials know the card by the kind of hero, followed by the suffix.
  void OnShow(HeroRef hero, const std::string& interfaceSuffix = "");
  // A kind of hero, without level and power. Clicks still name the hero that was shown before.
  void OnShow(const HeroConfig* type);
  void OnHide() { click_.End(); }

  // ---- how it stands among others: one at a time, each begins with a reset
  void SetDisplayModeNormal() { DisableAllOverlays(); }
  void SetDisplayModeNotAvailable();
  void SetDisplayModeSelected();
  void SetDisplayModeLocked();
  void SetDisplayModeAssigned(bool isAssigned, int32_t index);  // to a slot, counted from 0
  void SetSelected(bool selected) { selected ? SetDisplayModeSelected() : SetDisplayModeNormal(); }
  void DisableAllOverlays();

  // ---- marks, which stay
  void SetBadge(bool active);  // of these two one at a time
  void SetNewMark(bool active);
  void MarkIfNew();  // the kind of hero, for players who get such marks
  void SetFormationStar(bool enabled);
  void SetSupportHero(bool enabled);
  void SetDetailsActive(bool active);  // level and power, or only the class
  void SetGreyscale(float amount);     // 0 to 1

  // ---- single parts, for places that wait for a hero
  void SetDefaultPortrait();
  void SetRarity(Rarity rarity);
  void SetFaction(Faction faction);
  void SetClass(HeroClassType heroClass);
  void HideClass();

  // ---- in a labyrinth
  void SetHealthState(const std::vector<HeroStateData>& states);
  void SetHealthStateWithHealPreview(const std::vector<HeroStateData>& states, float healPercentage);

  // One after the other in a long list.
  void DelayedShow(float seconds);

  const HeroRef& CharData() const { return charData_; }
  const HeroConfig* Type() const { return heroConfig_; }
  StatefulButton& Button() const { return *button_; }
  void OverrideInterfaceId(const std::string& id) { button_->element.OverrideInterfaceId(id); }

  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  void Update() override;
  void ListenToButton();
  void ShowType(const HeroConfig& type);
  void ShowBars(const std::vector<HeroStateData>& states, float health, float withHealing);
  Routine FadeIn(float delay);

  Part<StatefulButton> button_;
  Part<Image> frameImage_, portraitImage_, factionImage_, classImage_;
  Part<LocalizableText> heroPower_, heroLevel_, heroName_, heroIndex_;
  Part<SceneObject> heroPowerContainer_;
  Part<SceneObject> selectedOverlay_, lockedOverlay_, assignedOverlay_;
  Part<SceneObject> inFormationOverlay_, exclamationMark_, newMark_, deadOverlay_, supportOverlay_;
  std::vector<Part<SceneObject>> pips_;  // one more for each rarity
  Part<SceneObject> plus_;
  Part<HeroCardHealthBar> healthBar_;
  PictureRef emptyPortrait_;

  HeroRef charData_;
  const HeroConfig* heroConfig_ = nullptr;
  std::string interfaceIdSuffix_;
  Color frameColor_;
  Connection click_;
};

}  // namespace morvane::views
