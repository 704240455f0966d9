#include "views/heroes/roster/pick_screen.h"

#include <tuple>

#include "foundation/ports.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "views/common/hud/highlights.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenHeroDismiss(OnClosed closed) { Menu().PushScreen(HeroScreens().dismissScreen, {}, std::move(closed)); }
void OpenGearDismantle() { Menu().PushScreen(HeroScreens().gearDismantleScreen); }

// ---- heroes

void HeroDismissScreen::OnShow(bool firstTime) {
  PickScreen::OnShow(firstTime);
  if (auto* highlights = HighlightManager::Instance()) highlights->Acknowledge("heroDismissHighlight");
}

HeroList HeroDismissScreen::Candidates() const { return Rules().heroes.GetWasteHeroes(); }

HeroList HeroDismissScreen::Suggestions() const { return SuggestHeroesToDismiss(Rules().heroes); }

RewardsContainer HeroDismissScreen::RewardOf(const HeroList& selected) const {
  return GetRewardForDismiss(Rules().heroes, selected);
}

bool HeroDismissScreen::MayGive(const HeroList& selected) const {
  return CanDismissHeroes(selected) == DismissCondition::Good && AnyHeroRemains(Rules().heroes, selected);
}

void HeroDismissScreen::Mark(HeroCard& card, const HeroRef& hero, bool isSelected) const {
  PickScreen::Mark(card, hero, isSelected);
  if (!isSelected && CanDismissHeroes({hero}) != DismissCondition::Good) card.SetDisplayModeNotAvailable();
}

bool HeroDismissScreen::IsDear(const HeroRef& hero) const { return rules::IsDear(Rules().heroes, *hero); }

std::shared_ptr<const RewardsContainer> HeroDismissScreen::Give(const HeroList& selected) {
  HeroManager& heroes = Rules().heroes;
  auto rewards = DismissHeroes(heroes, selected);
  const bool isFirstTime = !heroes.db.Live().statistics.tutorial.ContainsId(dismissTutorial_);
  // If this cannot be stored, the next time counts as the first one.
  if (rewards && isFirstTime) std::ignore = heroes.db.ApplyTransaction(TutorialSetIdTransaction{dismissTutorial_});
  return rewards;
}

void HeroDismissScreen::Serialize(Archive& ar) {
  PickScreen::Serialize(ar);
  ar("dismissTutorial", dismissTutorial_);
}

// ---- gear

GearDismantleScreen::Items GearDismantleScreen::Candidates() const { return GetSpareGear(Rules().gear); }

GearDismantleScreen::Items GearDismantleScreen::Suggestions() const { return SuggestGearToDismantle(Rules().gear); }

RewardsContainer GearDismantleScreen::RewardOf(const Items& selected) const {
  return GetRewardForDismiss(Rules().gear, selected);
}

bool GearDismantleScreen::IsDear(const GearRef& item) const { return rules::IsDear(Rules().gear, *item); }

std::shared_ptr<const RewardsContainer> GearDismantleScreen::Give(const Items& selected) {
  auto rewards = DismantleGear(Rules().gear, selected);
  if (rewards) TrackEvent("gearDismiss/multi", static_cast<float>(selected.size()));
  return rewards;
}

}  // namespace morvane::views
