#include "views/heroes/roster/pick_screen.h"

#include <tuple>

#include "foundation/ports.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_filter.h"
#include "rules/heroes/gear/gear_upgrades.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/highlights.h"
#include "views/heroes/openers.h"

namespace morvane::views {

void OpenHeroDismiss(OnClosed closed) { Menu().PushScreen(HeroScreens().dismissScreen, {}, std::move(closed)); }
void OpenGearDismantle() { Menu().PushScreen(HeroScreens().gearDismantleScreen); }
void OpenGearDismantle(GearRef item, std::function<void(bool)> closed) {
  Menu().PushScreen(HeroScreens().gearDismantleSingleScreen, {std::move(item)}, std::move(closed));
}

// ---- heroes

void HeroDismissScreen::OnShow(bool firstTime) {
  PickScreen::OnShow(firstTime);
  if (auto* highlights = HighlightManager::Instance()) highlights->Acknowledge("heroDismissHighlight");
}

HeroList HeroDismissScreen::Candidates() const { return Rules().heroes.GetWasteHeroes(); }

RewardsContainer HeroDismissScreen::RewardOf(const HeroList& selected) const {
  return GetRewardForDismiss(Rules().heroes, selected);
}

bool HeroDismissScreen::MayGive(const HeroList& selected) const {
  return CanDismissHeroes(selected) == DismissCondition::Good && AnyHeroRemains(Rules().heroes, selected);
}

std::shared_ptr<const RewardsContainer> HeroDismissScreen::Give(const HeroList& selected) {
  HeroManager& heroes = Rules().heroes;
  auto rewards = DismissHeroes(heroes, selected);
  const bool isFirstTime = !heroes.db.Live().statistics.tutorial.ContainsId(dismissTutorial_);
  // If this is refused, the next time is the first one.
  if (rewards && isFirstTime) std::ignore = heroes.db.ApplyTransaction(TutorialSetIdTransaction{dismissTutorial_});
  return rewards;
}

void HeroDismissScreen::Serialize(Archive& ar) {
  PickScreen::Serialize(ar);
  ar("dismissTutorial", dismissTutorial_);
}

// ---- gear

// What is worth least comes first.
GearDismantleScreen::Items GearDismantleScreen::Candidates() const {
  Items items = GearFilter(Rules().gear).FilterByNoOwner().OrderByDefault().Get();
  std::ranges::reverse(items);
  return items;
}

RewardsContainer GearDismantleScreen::RewardOf(const Items& selected) const {
  return GetRewardForDismiss(Rules().gear, selected);
}

std::shared_ptr<const RewardsContainer> GearDismantleScreen::Give(const Items& selected) {
  auto rewards = DismantleGear(Rules().gear, selected);
  if (rewards) TrackEvent("gearDismiss/multi", static_cast<float>(selected.size()));
  return rewards;
}

// ---- one item

void GearDismantleSingleScreen::OnShow(bool firstTime) {
  if (firstTime) Listen(dismantleButton_->Clicked, [this] { Dismantle(); });
  gearCard_->OnShow(config.gearData);
  rewards_.Show(rewardPrefab_, *rewardContainer_, GetRewardForDismiss(Rules().gear, {config.gearData}));
}

void GearDismantleSingleScreen::Dismantle() {
  if (!DismantleGear(Rules().gear, {config.gearData})) return;
  TrackEvent("gearDismiss/single");
  rewards_.PlayFx();
  Close(true);
}

void GearDismantleSingleScreen::OnHide(bool) {
  gearCard_->OnHide();
  rewards_.Clear();
}

void GearDismantleSingleScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("gearCard", gearCard_);
  ar("dismantleButton", dismantleButton_);
  ar("rewardPrefab", rewardPrefab_);
  ar("rewardContainer", rewardContainer_);
}

}  // namespace morvane::views
