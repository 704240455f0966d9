#pragma once
// Crystals pass three stages: battles, wisps, fountain. This says whether one of them holds up the others, and offers a
// boost that helps.
#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "rules/dungeon/economy/income.h"
#include "rules/shop/videos/ad_config.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "views/common/countdown.h"

namespace morvane::views {

class EfficiencyCard final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override { shownFast_ = -1; }
  void Update() override;
  const AdBubbleConfig* Bubble() const;
  void OfferBoost();
  std::string GetHint(bool isEfficient, const bool (&isFast)[3]) const;

  BottleneckType type_ = BottleneckType::Battles;      // the stage that it is about
  AdBubbleType adBubbleType_ = AdBubbleType::Unknown;  // whose boost it offers
  float threshold_ = 0.7f;                             // of the fastest stage; up to here it is slow
  Part<StatefulButton> adButton_;
  Part<SceneObject> adsIcon_, noAdsIcon_;
  Part<SceneObject> goodEfficiencyContainer_, badEfficiencyContainer_, boostActiveContainer_;
  Part<LocalizableText> hint_;
  Part<Countdown> boostTiming_;
  // "##1##" and "##2##" are stages, "##link1##" and "##link2##" lead to them, "##0##" is the card's own.
  LocalizableTextProperty hintEfficient0_, hintEfficient1_, hintEfficient2_, hintInEfficient1_, hintInEfficient2_;
  LocalizableTextProperty areaLoca_, wispLoca_, crystalLoca_;

  int shownFast_ = -1;  // the stages that the hint was made for
};

// How one stage keeps up, as a bar.
class EfficiencyDisplay final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Update() override;
  BottleneckType bottleneckType_ = BottleneckType::Battles;
  Part<Widget> bar_;
  Part<Image> fill_;
  Part<LocalizableText> efficiencyText_;
  Color low_, medium_, high_;
};

}  // namespace morvane::views
