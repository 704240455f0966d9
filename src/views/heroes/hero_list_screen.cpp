#include "views/heroes/hero_list_screen.h"

#include "rules/heroes/gear/gear_equip.h"
#include "ui/localizable_text.h"
#include "ui/screen_controller.h"
#include "ui/tutorials.h"
#include "views/common/highlights.h"
#include "views/common/navigation.h"
#include "views/common/screen_links.h"
#include "views/heroes/screens.h"

namespace morvane::views {

static constexpr float kApart = 0.025f;  // seconds from one card to the next
static constexpr size_t kComingIn = 34;  // what fits on a screen; the others are there at once

void OpenHeroes(OnClosed closed) {
  ScreenController& menu = *ScreenController::MenuInstance();
  const IScreen* top = menu.GetCurrentScreen();
  if (top && top->Object().Get<ManageHeroesScreen>()) return;
  menu.PopAllScreens();
  menu.PushScreen(HeroScreens().heroesScreen, {}, std::move(closed));
}

void OpenVillageHeroes(OnClosed closed) {
  ScreenController::MenuInstance()->PushScreen(HeroScreens().villageScreen, {}, std::move(closed));
}

// ---- the list

void ManageHeroesScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Hero);
  HeroManager& heroes = *HeroManager::Instance();
  heroes.UpdateHeroCollection();
  if (firstTime) {
    Listen(heroManageBtn_->Clicked, [] {
      if (CanOpen(ScreenLink::Village)) {
        Open(ScreenLink::Village,
             {.closed = [] { Open(ScreenLink::Dungeon); }, .building = ScreenLink::HeroesVillageBuilding});
      }
      OpenVillageHeroes();
    });
  }
  const HeroList all = heroes.GetOrderedHeroList();
  heroCountText_->SetText(static_cast<int32_t>(all.size()));
  noHeroes_->SetActive(all.empty());
  fill_ = Run(Fill(all));
}

Routine ManageHeroesScreen::Fill(HeroList heroes) {
  FrameShare share;
  for (size_t i = 0; i < heroes.size(); ++i) {
    Add(heroes[i], i);
    if (!share.IsUsedUp()) continue;
    co_await NextFrame();
    share.Begin();
  }
}

// Who matters most should wear the best that there is.
static bool ShouldShowHeroBadge(const HeroData& hero) {
  return HeroManager::Instance()->IsMainHero(hero) && HasAvailableItemForAnySlot(*GearManager::Instance(), hero);
}

void ManageHeroesScreen::Add(const HeroRef& hero, size_t index) {
  const HeroManager& heroes = *HeroManager::Instance();
  HeroCard& card = heroSlots_.Add(heroCardPrefab_, *container_, [](HeroCard&, const HeroRef& tapped) {
    OpenHero(tapped, HeroManager::Instance()->GetOrderedHeroList(), HeroScreenMode::Upgrade);
  });
  card.OnShow(hero);
  card.SetFormationStar(heroes.IsInFormation(hero->id));
  card.SetBadge(ShouldShowHeroBadge(*hero));
  const bool marksNewOnes = !TutorialIsActive() && heroes.db.Live().statistics.meta.ABGroup() == "v2_highlights";
  if (marksNewOnes && heroes.IsNewHeroType(hero->heroId)) card.SetNewMark(true);
  if (index < shown_) return;
  shown_ = index + 1;
  if (index < kComingIn) card.DelayedShow(static_cast<float>(index) * kApart);
}

void ManageHeroesScreen::OnHide(bool lastTime) {
  if (lastTime) SelectInNavigation(NavState::Home);
  fill_.Stop();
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
