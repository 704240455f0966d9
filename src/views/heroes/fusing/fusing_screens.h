#pragma once
// Fusing makes a hero rarer and takes others away: whom to fuse with whom, the question whether to do it, and the one
// who steps out of it.
#include "rules/heroes/fusing/hero_fusing_maker.h"
#include "ui/controls/button.h"
#include "ui/controls/long_list.h"
#include "ui/controls/rows.h"
#include "ui/effects/effect.h"
#include "ui/screens/screen.h"
#include "ui/sound/sounds.h"
#include "views/heroes/roster/hero_widgets.h"
#include "views/heroes/roster/model_stand.h"

namespace morvane::views {

class HeroFusingScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void ShowList();
  void Tap(const HeroRef& hero);
  void UpdateLockStatus() const;
  void UpdateLockStatus(HeroCard& card) const;

  void ShowTarget(const HeroRef& hero, const std::vector<FusingRequirement>& requirements);
  void ShowEmptySlot(HeroCard& card, const HeroRef& hero, const FusingRequirement& requirement) const;
  void ClearTarget();
  void AskToFuse();
  void Fuse(HeroRef before, HeroRef after);

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<HeroHeader> heroHeader_;
  Part<SceneObject> heroCardContainer_, selectionContainer_, slotContainer_, helpInfo_, noHeroes_;
  Part<HeroCard> selectedHeroCard_;
  Part<StatefulButton> fusingBtn_;
  TemplateRef<MessageBoxScreenFx> notReadyNotice_;
  Part<ModelStand> modelStand_;

  std::optional<HeroFusingMaker> fusingMaker_;
  std::vector<Connection> makerEvents_;
  struct Listed {
    HeroRef hero;
    std::string interfaceId;
    bool canFuse;
  };
  std::vector<Listed> heroes_;
  LongList<HeroCard> heroSlots_;
  Rows<HeroCard> selectionSlots_;
};

// Answers whether the player wants to.
struct HeroFusingDetailConfig {
  HeroRef baseHero, baseHeroNext;
  HeroList sacrificeList;
  HeroFusingMaker::Compensation compensation;
};
class HeroFusingDetailScreen final : public CloseableScreen<HeroFusingDetailConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<StatefulButton> fuseButton_;
  Part<HeroCompareView> compareView_;
  Part<SceneObject> requirementContainer_;
  Part<LocalizableText> xpCompensationText_, valorCompensationText_;
};

struct HeroFusingResultConfig {
  HeroRef baseHero, baseHeroNext;
};
class HeroFusingResultScreen final : public CloseableScreen<HeroFusingResultConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;

  Part<HeroCompareView> compareView_;
  Part<HeroHeader> heroHeader_;
  Part<ModelStand> modelStand_;
  TemplateRef<WorldFxInstance> fusedFx_;
};

}  // namespace morvane::views
