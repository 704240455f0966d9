#pragma once
// All heroes of the player, and the building in the village where they are looked after.
#include "ui/button.h"
#include "ui/screen.h"
#include "views/common/hero_card.h"
#include "views/heroes/lists.h"

namespace morvane::views {

class ManageHeroesScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Routine Fill(HeroList heroes);
  void Add(const HeroRef& hero, size_t index);

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<SceneObject> container_;
  Part<StatefulButton> heroManageBtn_;
  Part<LocalizableText> heroCountText_;
  Part<SceneObject> noHeroes_;
  CardList<HeroCard> heroSlots_;
  RoutineId fill_;
  size_t shown_ = 0;  // cards that have come in: they do so once
};

class VillageHeroManageScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  Part<StatefulButton> fusingBtn_, heroLibraryBtn_, heroDismissBtn_, gearBtn_;
};

}  // namespace morvane::views
