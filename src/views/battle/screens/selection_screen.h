#pragma once
// Who fights: the player taps the cards of his heroes, and they take their places.
#include <vector>

#include "rules/battle/simulation/battle_entity.h"
#include "ui/controls/long_list.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

// It closes when the fight begins. Leaving it leaves the battle.
class BattleSelectionScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void OnDefaultCloseAction() override;
  void Update() override;
  void ShowCards();
  void ShowPlace(HeroCard& card, const HeroData& hero) const;
  void PlaceLastFormation();
  void Select(const HeroRef& hero);
  void ShowFormation();
  void ShowPower();
  void Fight();
  void ClearStage();
  EntityRef MakeFighter(const HeroRef& hero) const;

  TemplateRef<HeroCard> heroCardTemplate_, heroCardWithHealthTemplate_;
  Part<StatefulButton> fightBtn_;
  Part<SceneObject> container_;
  Part<SceneObject> nobodyHint_;
  Part<LocalizableText> yourStrength_, enemyStrength_, waveText_;
  HeroList heroes_;
  LongList<HeroCard> heroSlots_;
  std::vector<HeroStateData> states_;
  bool hasStarted_ = false;
};

}  // namespace morvane::views
