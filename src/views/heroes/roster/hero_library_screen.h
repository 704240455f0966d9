#pragma once
// Every kind of hero that there is, by class. Those that the player never had are grey.
#include "ui/controls/button.h"
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

// All of one class.
class HeroClassSection final : public Component {
 public:
  void Show(const HeroClassTypeConfig& heroClass, TemplateRef<HeroCard> heroCardPrefab);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> classText_;
  Part<Image> classIcon_;
  Part<StatefulButton> heroCardInfoButton_;
  Part<SceneObject> heroCardContainer_;
};

class HeroLibraryScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;

  TemplateRef<HeroCard> heroCardPrefab_;
  Part<SceneObject> container_;
  TemplateRef<HeroClassSection> classTypePrefab_;
  Part<LocalizableText> header_;
};

}  // namespace morvane::views
