#pragma once
// All heroes of the player, and the building in the village where they are looked after.
#include "ui/controls/button.h"
#include "ui/controls/long_list.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

class ManageHeroesScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void ShowMarks(HeroCard& card, const HeroData& hero) const;

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<SceneObject> container_;
  Part<StatefulButton> heroManageBtn_;
  Part<LocalizableText> heroCountText_;
  Part<SceneObject> noHeroes_;
  HeroList heroes_;
  LongList<HeroCard> heroSlots_;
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
