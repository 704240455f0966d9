#include "views/heroes/roster/hero_list_screen.h"

#include "rules/dungeon/game_rules.h"
#include "rules/heroes/gear/gear_equip.h"
#include "ui/controls/localizable_text.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/screen_controller.h"
#include "views/common/hud/highlights.h"
#include "views/common/hud/navigation.h"
#include "views/common/screen_links.h"
#include "views/heroes/openers.h"

namespace morvane::views {

static constexpr float kApart = 0.025f;  // seconds from one card to the next

void OpenHeroes(OnClosed closed) {
  const IScreen* top = Menu().GetCurrentScreen();
  if (top && !top->IsClosing() && top->Object().Get<ManageHeroesScreen>()) return;
  Menu().PopAllScreens();
  Menu().PushScreen(HeroScreens().heroesScreen, {}, std::move(closed));
}

void OpenVillageHeroes(OnClosed closed) { Menu().PushScreen(HeroScreens().villageScreen, {}, std::move(closed)); }

// ---- the list

void ManageHeroesScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Hero);
  HeroManager& heroes = Rules().heroes;
  heroes.UpdateHeroCollection();
  if (firstTime) {
    Listen(heroManageBtn_->Clicked, [] {
      Open(ScreenLink::Village,
           {.closed = [] { Open(ScreenLink::Dungeon); }, .building = ScreenLink::HeroesVillageBuilding});
      OpenVillageHeroes();
    });
  }
  heroes_ = heroes.GetOrderedHeroList();
  heroCountText_->SetText(static_cast<int32_t>(heroes_.size()));
  noHeroes_->SetActive(heroes_.empty());
  heroSlots_.Show(heroCardPrefab_, *container_, heroes_.size(), [this](HeroCard& card, size_t index) {
    card.OnShow(heroes_[index]);
    ShowMarks(card, *heroes_[index]);
    return card.Clicked.Connect(
        [this](HeroCard&, const HeroRef& tapped) { OpenHero(tapped, heroes_, HeroScreenMode::Upgrade); });
  });
  heroSlots_.NameCards([this](size_t index) { return heroes_[index]->heroId; });
  if (!firstTime) return;
  heroSlots_.Each([](HeroCard& card, size_t index) { card.DelayedShow(static_cast<float>(index) * kApart); });
}

// Only for the player's main heroes, who should wear the best that there is.
static bool ShouldShowHeroBadge(const HeroData& hero) {
  return Rules().heroes.IsMainHero(hero) && HasAvailableItemForAnySlot(Rules().gear, hero);
}

void ManageHeroesScreen::ShowMarks(HeroCard& card, const HeroData& hero) const {
  const HeroManager& heroes = Rules().heroes;
  card.SetFormationStar(heroes.IsInFormation(hero.id));
  card.SetBadge(ShouldShowHeroBadge(hero));
  card.MarkIfNew();
}

void ManageHeroesScreen::OnHide(bool lastTime) {
  if (!lastTime) return;
  SelectInNavigation(NavState::Home);
  heroSlots_.Clear();
}

void ManageHeroesScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardPrefab", heroCardPrefab_);
  ar("container", container_);
  ar("heroManageBtn", heroManageBtn_);
  ar("heroCountText", heroCountText_);
  ar("noHeroes", noHeroes_);
}

// ---- the building

void VillageHeroManageScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(fusingBtn_->Clicked, [] { OpenFusing(); });
  Listen(heroLibraryBtn_->Clicked, [] { OpenHeroLibrary(); });
  Listen(heroDismissBtn_->Clicked, [] { OpenHeroDismiss(); });
  Listen(gearBtn_->Clicked, [] { OpenGearInventory(); });
}

void VillageHeroManageScreen::OnHide(bool lastTime) {
  if (lastTime && HighlightManager::Instance()) HighlightManager::Instance()->Acknowledge("heroDismissHighlight");
}

void VillageHeroManageScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("fusingBtn", fusingBtn_);
  ar("heroLibraryBtn", heroLibraryBtn_);
  ar("heroDismissBtn", heroDismissBtn_);
  ar("gearBtn", gearBtn_);
}

}  // namespace morvane::views
