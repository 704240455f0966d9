#pragma once
// What is known about a hero, in the blocks that several screens put together.
#include "engine/widgets/image.h"
#include "rules/heroes/roster/hero_manager.h"
#include "ui/controls/localizable_text.h"
#include "views/common/cards/hero_card.h"

namespace morvane::views {

// Who he is: name, rarity and class. A template may leave out any of it.
class HeroHeader final : public Component {
 public:
  void OnShow(const HeroData& hero);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> heroName_, rarity_, classType_;
  Part<Image> classIcon_, headerImage_, rarityIcon_, rarityBg_;
};

// What he can do: level, power, attributes and his special.
class HeroInfo final : public Component {
 public:
  void SetInfo(const HeroData& hero);
  void Serialize(Archive& ar) override;

 private:
  PictureRef noAbilitySprite_;
  LocalizableTextProperty noAbilityText_;
  Part<LocalizableText> levelText_, power_, healthText_, strengthText_, defensePhysical_, defenseMagical_;
  Part<LocalizableText> description_;
  Part<Image> attackIcon_, abilityIcon_;
  Part<LocalizableText> gearTypeName_;
  Part<Image> gearTypeIcon_;
};

// The same in a narrow column, to stand beside another one.
class HeroDetailView final : public Component {
 public:
  void OnShow(const HeroRef& hero, const HeroData& other);  // `other`: the same hero before or afterwards
  void OnHide();
  void Serialize(Archive& ar) override;

 private:
  PictureRef noAbilitySprite_;
  LocalizableTextProperty noAbilityText_;
  Part<HeroCard> heroCard_;
  Part<LocalizableText> powerValueText_, maxLevelValueText_, healthValueText_, attackValueText_;
  Part<LocalizableText> defenseValueText_, resilienceValueText_;
  Part<LocalizableText> description_;
  Part<Image> attackTypeIcon_, abilityIcon_;
};

class HeroCompareView final : public Component {
 public:
  void OnShow(const HeroRef& before, const HeroRef& after);
  void OnHide();
  void Serialize(Archive& ar) override;

 private:
  Part<HeroDetailView> view1_, view2_;
};

// A small face in the colour of its rarity.
class HeroPortrait final : public Component {
 public:
  void Show(const HeroConfig* type, Rarity rarity);
  void Serialize(Archive& ar) override;

 private:
  Part<Image> portrait_, frame_;
};

}  // namespace morvane::views
