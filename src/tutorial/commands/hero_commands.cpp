#include "tutorial/commands/hero_commands.h"

#include <algorithm>

#include "rules/dungeon/game_rules.h"
#include "rules/heroes/roster/hero_dismissal.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/screens/back_button.h"

namespace morvane::tutorial {

// ---- the walk

void CardWalk::OnEnter(StateMachineContext&) {
  clicked_ = UIManager::Instance()->ButtonClicked.Connect([this](const std::string&) { GoOn(); });
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = true;
  heroes_ = ChooseHeroes();
  index_ = 0;
  PointAtNext();
}

void CardWalk::PointAtNext() const {
  if (!IsFinished()) PointAt({heroes_[index_]->id});
}

void CardWalk::GoOn() {
  if (IsFinished()) return;
  TutorialUIManager::Instance()->UnhighlightUI(heroes_[index_++]->id);
  TutorialUIManager::Instance()->UnblockButtons();
  PointAtNext();
}

void CardWalk::OnExit(StateMachineContext&) {
  clicked_.End();
  BackButtonStack::Instance()->ignoreBackButtonOnScreen = false;
}

// ---- whom it visits

HeroList DynamicFusingTutorial::ChooseHeroes() const {
  HeroList rare = Rules().heroes.GetFusingOrderHeroList().first;
  std::erase_if(rare, [](const HeroRef& hero) { return hero->rarity != Rarity::Rare; });
  if (rare.empty()) return {};
  if (phase == Phase::SelectHero) return {rare.front()};

  HeroFusingMaker maker(Rules().heroes);
  maker.SelectHeroToUpgrade(rare.front());
  rare.erase(rare.begin());
  std::erase_if(rare, [&maker](const HeroRef& hero) { return !maker.MatchesAnyRequirement(*hero); });
  std::ranges::stable_sort(rare, {}, &HeroData::level);
  size_t needed = 0;
  while (needed < rare.size() && !maker.IsReadyToFuse()) maker.SelectHeroToSacrifice(rare[needed++]);
  rare.resize(needed);
  return rare;
}

HeroList DynamicDismissTutorial::ChooseHeroes() const {
  const HeroRef hero = FindUntrainedHeroToDismiss(Rules().heroes);
  return hero ? HeroList{hero} : HeroList();
}

// ---- records

void DynamicFusingTutorial::Serialize(Archive& ar) {
  if (StoredVersion(ar, 2) == 2) ar.Main("phase", phase);
}

EnumNames NamesOf(DynamicFusingTutorial::Phase) {
  static constexpr const char* names[] = {"SelectHero", "SelectSacrifice"};
  return MakeNames(names);
}

}  // namespace morvane::tutorial
