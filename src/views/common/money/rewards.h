#pragma once
// Rewards as the player sees them: a picture, an amount and a name, or the card of an item. What was granted is always
// shown on the same screen:
//
//   if (const auto rewards = DismissHeroes(heroes, selected)) ShowRewardScreen(*rewards);
#include <functional>
#include <string>
#include <vector>

#include "engine/widgets/image.h"
#include "foundation/content/part.h"
#include "gamestate/rewards/rewards.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/gear_card.h"
#include "views/common/money/currencies.h"

namespace morvane::views {

// One reward.
class RewardElement final : public Component {
 public:
  template <class Amount>
  void Show(const Amount& reward) {
    currency_ = &LookOf(reward.type);
    Show(currency_->image, TextOf(reward.amount), currency_->loca.LocalizedText());
  }
  // Also a key, or a piece of the map.
  void Show(PictureRef picture, const std::string& text, const std::string& name = {});
  void Show(const GearData& item);

  // With a sound and a movement, if the designer gave it any.
  void Appear() const;
  // A currency flies to where the player finds it. Everything else stays.
  void PlayFx() const;

  void Serialize(Archive& ar) override;

 private:
  static std::string TextOf(int32_t amount) { return std::to_string(amount); }
  static std::string TextOf(double amount);

  Part<Image> image_;
  Part<LocalizableText> text_, nameText_;
  Part<GearCard> gearCard_;
  AudioClipWithVolumeConfig appearSfx_;
  const CurrencyConfig* currency_ = nullptr;
};

// A preview of amounts, before they are granted.
class RewardRows {
 public:
  void Show(TemplateRef<RewardElement> prefab, SceneObject& container, const RewardsContainer& rewards);
  void PlayFx() const;  // all of it flies to its place
  void Clear() { rows_.Clear(); }

 private:
  Rows<RewardElement> rows_;
};

// What the player has just got, one after the other. When he closes it, all of it flies to its place.
struct SimpleRewardConfig {
  RewardsContainer rewards;
};
class SimpleRewardScreen : public CloseableScreen<SimpleRewardConfig> {
 public:
  void Serialize(Archive& ar) override;

 protected:
  void OnShow(bool firstTime) override;
  int showings_ = 0;

 private:
  void OnHide(bool lastTime) override;
  void Update() override;
  RewardElement& Add();
  Routine Reveal();

  AudioClipWithVolumeConfig tune_;
  Part<Widget> rewardTm_;
  TemplateRef<RewardElement> rewardPrefab_;
  Rows<RewardElement> rewards_;
  RoutineId reveal_;
};

void ShowRewardScreen(RewardsContainer rewards, std::function<void()> closed = nullptr);

// Asks whether to pay gems: for what a span of time would bring, for stamina, for a new stock. Answers true when the
// player wants to, and can; else it leads him to where gems are sold. Duration and amount are shown where it has a text
// for them.
struct PayGemForRewardConfig {
  TimeSpan duration;
  double rewardAmount = 0;
  int32_t gemCost = 0;
};
class PayGemForRewardConfirmScreen final : public CloseableScreen<PayGemForRewardConfig, bool> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  bool CanPay() const;
  void Pay();
  Part<LocalizableText> rewardDurationText_, rewardAmountText_;
  Part<StatefulButton> purchaseButton_;
};

// `pay` runs when the player has said yes and has the gems. It has to take them itself.
void AskForGems(TemplateRef<PayGemForRewardConfirmScreen> box, PayGemForRewardConfig offer, std::function<void()> pay);

}  // namespace morvane::views
