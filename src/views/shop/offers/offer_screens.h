#pragma once
// An offer before it is bought, and afterwards.
#include "rules/shop/offers/special_offer.h"
#include "views/common/countdown.h"
#include "views/common/money/rewards.h"
#include "views/shop/purchases/purchase_entry.h"

namespace morvane::views {

RewardsContainer RewardsOf(const SpecialOfferConfig& offer);  // to look at

// The best of a bundle: its first item, or else its one hero. A screen has the parts that fit its offer.
class MainReward final : public Component {
 public:
  void Show(const RewardsContainer& bundle);
  void Serialize(Archive& ar) override;

 private:
  void ShowHero(const HeroData& hero);

  Part<LocalizableText> header_, sideIconText_;  // the amount, or his name
  Part<LocalizableText> subHeader_;              // the amount, or his rarity
  Part<LocalizableText> descText_;               // the amount, or what he can do
  Part<Image> picture_, descIcon_;
};

struct SpecialOfferScreenConfig {
  const SpecialOfferConfig* offerConfig = nullptr;
};
// Answers whether it was bought.
class SpecialOfferPurchaseScreen final : public CloseableScreen<SpecialOfferScreenConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  void ShowAmounts();
  void OpenHero() const;

  Part<LocalizableText> headerText_, valueText_;
  Part<Countdown> timerText_;
  Part<MainReward> mainReward_;
  Part<StatefulButton> heroButton_;
  Part<SceneObject> rewardContainer_, rewardXpAndValorWorthContainer_;
  TemplateRef<RewardElement> rewardPrefab_;
  Part<LocalizableText> rewardXpAndValorWorthText_;
  Part<PurchaseEntry> entry_;
  RewardsContainer bundle_;
};

class SpecialOfferRewardScreen final : public SimpleRewardScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  Part<MainReward> mainReward_;
};

}  // namespace morvane::views
