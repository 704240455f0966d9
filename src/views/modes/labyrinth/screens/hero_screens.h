#pragma once
// The five screens that list the heroes of a run: all of them, and those who would be healed, resurrected or recruited.
// They only show and ask; whoever opens them acts on the answer.
#include "rules/heroes/roster/hero_manager.h"
#include "ui/controls/long_list.h"
#include "ui/effects/effect.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"
#include "views/modes/labyrinth/screens/way_hint.h"

namespace morvane::views {

struct LabyrinthHeroesConfig {
  HeroList heroes = {};
  NodeWay way = NodeWay::Here;
  float healPercentage = 0;
  int32_t targetCount = 0;  // how many the player chooses
  int32_t phoenixAshCount = 0;
};

struct HeroChoice {
  bool confirmed = false;
  HeroList selectedHeroes;  // in the order in which they were picked
};

// What they share: a card for each hero, a selection, and a button that says yes.
class LabyrinthHeroesScreen : public CloseableScreen<LabyrinthHeroesConfig, HeroChoice> {
 public:
  void Serialize(Archive& ar) override;

 protected:
  virtual void ShowTexts() {}
  virtual void Dress(HeroCard& card) const;         // with its health
  virtual bool HearsCards() const { return true; }  // else they are only looked at
  virtual void OnCardClicked(const HeroRef&) {}
  virtual bool MayConfirm() const { return true; }
  virtual void ExplainRefusal() const;

  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void Select(const HeroRef& hero);
  bool IsSelected(const HeroRef& hero) const;
  bool IsSelectionWhole() const;

 private:
  void FitList() const;
  void ShowCard(HeroCard& card) const;
  void ShowSelection();

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<SceneObject> container_, nobody_;
  Part<LabyrinthWayHint> wayHint_;
  Part<Widget> list_;  // in a box: one row high, and two when there are more cards
  Part<StatefulButton> confirmBtn_;
  TemplateRef<MessageBoxScreenFx> refusedNotice_;
  LongList<HeroCard> heroSlots_;
  HeroList selectedHeroes_;
};

class LabyrinthHeroesManageScreen final : public LabyrinthHeroesScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void ShowTexts() override;
  void Dress(HeroCard& card) const override;
  void OnCardClicked(const HeroRef& hero) override;
  Part<LocalizableText> heroCountText_;
};

class LabyrinthHeroesHealScreen final : public LabyrinthHeroesScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void ShowTexts() override;
  void Dress(HeroCard& card) const override;
  void OnCardClicked(const HeroRef& hero) override;
  Part<LocalizableText> healText_;
};

class LabyrinthHeroesResurrectScreen final : public LabyrinthHeroesScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void ShowTexts() override;
  void Dress(HeroCard& card) const override;
  void OnCardClicked(const HeroRef& hero) override { Select(hero); }
  bool MayConfirm() const override { return IsSelectionWhole(); }
  Part<LocalizableText> textSingle_, textMulti_;
};

class LabyrinthPhoenixAshScreen final : public LabyrinthHeroesScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void ShowTexts() override;
  void Dress(HeroCard& card) const override;
  bool HearsCards() const override { return false; }
  bool MayConfirm() const override { return config.phoenixAshCount > 0 && !config.heroes.empty(); }
  void ExplainRefusal() const override;
  Part<LocalizableText> ashCountText_, healText_;
};

class LabyrinthSupportHeroScreen final : public LabyrinthHeroesScreen {
 private:
  void Dress(HeroCard& card) const override { card.SetSupportHero(true); }
  bool HearsCards() const override { return CanEnter(config.way); }
  void OnCardClicked(const HeroRef& hero) override { Select(hero); }
  bool MayConfirm() const override { return IsSelectionWhole(); }
};

}  // namespace morvane::views
