#include "views/modes/labyrinth/screens/hero_screens.h"

#include <algorithm>

#include "ui/controls/localizable_text.h"
#include "ui/effects/effect_layer.h"
#include "views/common/hud/navigation.h"
#include "views/common/money/currencies.h"
#include "views/common/screen_links.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::views {

static const std::vector<HeroStateData>& States() { return TheRun().Stored().heroStateInfo; }

static void OpenHero(const HeroRef& hero) {
  Open(ScreenLink::Hero, {.hero = hero, .heroes = TheRun().heroes.GetOrderedHeroList()});
}

// ---- what they share

void LabyrinthHeroesScreen::OnShow(bool firstTime) {
  if (firstTime && confirmBtn_) {
    Listen(confirmBtn_->Clicked, [this] { Close({true, selectedHeroes_}); });
    Listen(confirmBtn_->DisabledClicked, [this] { ExplainRefusal(); });
    confirmBtn_->Object().SetActive(CanEnter(config.way));
  }
  if (wayHint_) wayHint_->Show(config.way);
  for (HeroRef& hero : config.heroes) {  // he may have been levelled on a screen above
    if (HeroRef own = TheRun().game.db.Live().inventory.heroes.heroes.Share(hero->id)) hero = std::move(own);
  }
  if (firstTime && list_) FitList();
  ShowTexts();
  nobody_->SetActive(config.heroes.empty());
  heroSlots_.Show(heroCardPrefab_, *container_, config.heroes.size(), [this](HeroCard& card, size_t index) {
    card.OnShow(config.heroes[index]);
    ShowCard(card);
    if (!HearsCards()) return Connection();
    return card.Clicked.Connect([this](HeroCard&, const HeroRef& tapped) { OnCardClicked(HeroRef(tapped)); });
  });
  ShowSelection();
}

void LabyrinthHeroesScreen::FitList() const {
  if (std::ssize(config.heroes) > container_->Get<Widget>()->layout.columns) list_->layout.height.points *= 2;
}

void LabyrinthHeroesScreen::OnHide(bool lastTime) {
  if (lastTime) heroSlots_.Clear();
}

void LabyrinthHeroesScreen::ShowCard(HeroCard& card) const {
  IsSelected(card.CharData()) ? card.SetDisplayModeSelected() : card.SetDisplayModeNormal();
  Dress(card);
}

void LabyrinthHeroesScreen::Dress(HeroCard& card) const { card.SetHealthState(States()); }

void LabyrinthHeroesScreen::ShowSelection() {
  heroSlots_.Each([this](HeroCard& card, size_t) { ShowCard(card); });
  if (confirmBtn_) confirmBtn_->SetState(MayConfirm());
}

// Where only one can be chosen, the next one takes his place.
void LabyrinthHeroesScreen::Select(const HeroRef& hero) {
  if (config.targetCount == 1) {
    selectedHeroes_ = {hero};
  } else if (IsSelected(hero)) {
    std::erase_if(selectedHeroes_, [&](const HeroRef& other) { return other->id == hero->id; });
  } else if (std::ssize(selectedHeroes_) < config.targetCount) {
    selectedHeroes_.push_back(hero);
  }
  ShowSelection();
}

bool LabyrinthHeroesScreen::IsSelected(const HeroRef& hero) const {
  return std::ranges::any_of(selectedHeroes_, [&](const HeroRef& other) { return other->id == hero->id; });
}

bool LabyrinthHeroesScreen::IsSelectionWhole() const {
  return std::ssize(selectedHeroes_) == config.targetCount || selectedHeroes_.size() == config.heroes.size();
}

void LabyrinthHeroesScreen::ExplainRefusal() const { FXLayerManager::Instance()->ShowPopup(refusedNotice_); }

void LabyrinthHeroesScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("heroCardPrefab", heroCardPrefab_);
  ar("container", container_);
  ar("nobody", nobody_);
  ar.Optional("list", list_);
  ar.Optional("wayHint", wayHint_);
  ar.Optional("confirmBtn", confirmBtn_);
  ar.Optional("refusedNotice", refusedNotice_);
}

// ---- all heroes of the run

void LabyrinthHeroesManageScreen::OnShow(bool firstTime) {
  SelectInNavigation(NavState::Hero);
  config.heroes = TheRun().heroes.GetOrderedHeroList(TheRun().Id());
  LabyrinthHeroesScreen::OnShow(firstTime);
}

void LabyrinthHeroesManageScreen::OnHide(bool lastTime) {
  LabyrinthHeroesScreen::OnHide(lastTime);
  if (lastTime) SelectInNavigation(NavState::Home);
}

void LabyrinthHeroesManageScreen::ShowTexts() { heroCountText_->SetText(static_cast<int32_t>(config.heroes.size())); }

void LabyrinthHeroesManageScreen::Dress(HeroCard& card) const {
  LabyrinthHeroesScreen::Dress(card);
  card.SetFormationStar(TheRun().heroes.IsInFormation(card.CharData()->id, TheRun().Id()));
  card.MarkIfNew();
}

void LabyrinthHeroesManageScreen::OnCardClicked(const HeroRef& hero) { OpenHero(hero); }

void LabyrinthHeroesManageScreen::Serialize(Archive& ar) {
  LabyrinthHeroesScreen::Serialize(ar);
  ar("heroCountText", heroCountText_);
}

// ---- healing

void LabyrinthHeroesHealScreen::ShowTexts() { healText_->SetText(PercentText(config.healPercentage)); }

void LabyrinthHeroesHealScreen::Dress(HeroCard& card) const {
  card.SetHealthStateWithHealPreview(States(), config.healPercentage);
}

void LabyrinthHeroesHealScreen::OnCardClicked(const HeroRef& hero) { OpenHero(hero); }

void LabyrinthHeroesHealScreen::Serialize(Archive& ar) {
  LabyrinthHeroesScreen::Serialize(ar);
  ar("healText", healText_);
}

// ---- resurrection

void LabyrinthHeroesResurrectScreen::ShowTexts() {
  textSingle_->Object().SetActive(config.targetCount == 1);
  textMulti_->Object().SetActive(config.targetCount > 1);
  textSingle_->SetText(PercentText(config.healPercentage));
  textMulti_->SetText(PercentText(config.healPercentage), std::to_string(config.targetCount));
}

void LabyrinthHeroesResurrectScreen::Dress(HeroCard& card) const {
  LabyrinthHeroesScreen::Dress(card);
  if (IsSelected(card.CharData())) card.SetHealthStateWithHealPreview(States(), config.healPercentage);
  card.MarkIfNew();
}

void LabyrinthHeroesResurrectScreen::Serialize(Archive& ar) {
  LabyrinthHeroesScreen::Serialize(ar);
  ar("textSingle", textSingle_);
  ar("textMulti", textMulti_);
}

// ---- phoenix ash

void LabyrinthPhoenixAshScreen::ShowTexts() {
  ashCountText_->SetText(config.phoenixAshCount);
  healText_->SetText(PercentText(config.healPercentage));
}

void LabyrinthPhoenixAshScreen::Dress(HeroCard& card) const {
  LabyrinthHeroesScreen::Dress(card);
  card.SetHealthStateWithHealPreview(States(), config.healPercentage);
}

void LabyrinthPhoenixAshScreen::ExplainRefusal() const {
  if (config.phoenixAshCount <= 0) return ShowNotEnough(LookOf(InventoryItemType::PhoenixAsh));
  LabyrinthHeroesScreen::ExplainRefusal();
}

void LabyrinthPhoenixAshScreen::Serialize(Archive& ar) {
  LabyrinthHeroesScreen::Serialize(ar);
  ar("ashCountText", ashCountText_);
  ar("healText", healText_);
}

}  // namespace morvane::views
