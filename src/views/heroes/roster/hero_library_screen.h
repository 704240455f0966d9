#pragma once
// Every kind of hero that there is, by class. Those that the player never had are grey.
#include "ui/controls/button.h"
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

// A kind of hero. Its card stands on the same object.
class LibraryCard final : public Component {
 public:
  HeroCard& Show(const HeroConfig& type);
  void Serialize(Archive& ar) override { ar("highestRarity", highestRarity_); }

 private:
  Part<LocalizableText> highestRarity_;
};

// All of one class.
class HeroClassSection final : public Component {
 public:
  void Show(const HeroClassTypeConfig& heroClass, TemplateRef<LibraryCard> heroCardPrefab);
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

  TemplateRef<LibraryCard> heroCardPrefab_;
  Part<SceneObject> container_;
  TemplateRef<HeroClassSection> classTypePrefab_;
  Part<LocalizableText> header_;
};

}  // namespace morvane::views
