#pragma once
// Commands that find their heroes when they run, and lead the player from card to card.
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "tutorial/commands/command.h"

namespace morvane::tutorial {

// Points at one card after the other. Any click counts as the tap on it: nothing else can be pressed.
class CardWalk : public ICommand {
 public:
  void OnEnter(StateMachineContext&) override;
  void OnExit(StateMachineContext&) override;
  bool IsFinished() const override { return index_ >= heroes_.size(); }

 protected:
  virtual HeroList ChooseHeroes() const = 0;

 private:
  void PointAtNext() const;
  void GoOn();

  HeroList heroes_;
  size_t index_ = 0;
  Connection clicked_;
};

// On the fusing screen: to the first rare hero who can be fused, or to those who are given away for him.
class DynamicFusingTutorial final : public CardWalk {
 public:
  enum class Phase : int32_t { SelectHero, SelectSacrifice };
  Phase phase = Phase::SelectHero;
  void Serialize(Archive& ar) override;

 private:
  HeroList ChooseHeroes() const override;
};
EnumNames NamesOf(DynamicFusingTutorial::Phase);

// On the dismiss screen: to a common hero of the first level who can go, and is not in the team.
class DynamicDismissTutorial final : public CardWalk {
 public:
  void Serialize(Archive& ar) override { StoredVersion(ar, 1); }

 private:
  HeroList ChooseHeroes() const override;
};

}  // namespace morvane::tutorial
