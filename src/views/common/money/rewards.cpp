#include "views/common/money/rewards.h"

#include "engine/animation/animator.h"
#include "foundation/text/number_format.h"
#include "foundation/text/time_format.h"
#include "gamestate/database/transaction_db_manager.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"
#include "ui/sound/audio_manager.h"
#include "views/common/classes.h"

namespace morvane::views {

// ---- one reward

std::string RewardElement::TextOf(double amount) { return ToFormattedString(amount); }

void RewardElement::Show(PictureRef picture, const std::string& text, const std::string& name) {
  gearCard_->Object().SetActive(false);
  image_->sprite = picture;
  text_->SetText(text);
  if (nameText_) nameText_->SetText(name);
}

void RewardElement::Show(const GearData& item) {
  image_->Object().SetActive(false);
  text_->Object().SetActive(false);
  gearCard_->Object().SetActive(true);
  gearCard_->OnShow(std::make_shared<GearData>(item));
  const GearItemConfig* type = Rules().gear.config.GetGearConfig(item.gearId);
  if (nameText_ && type) nameText_->SetText(type->gearName.LocalizedText());
}

void RewardElement::Appear() const {
  PlayMenuSound(appearSfx_);
  if (Animator* animator = Object().Get<Animator>()) animator->Play("Appear");
}

void RewardElement::PlayFx() const {
  if (currency_) views::PlayFx(*currency_, image_->ScreenPosition());
}

void RewardElement::Serialize(Archive& ar) {
  ar("image", image_);
  ar("text", text_);
  ar.Optional("nameText", nameText_);
  ar("gearCard", gearCard_);
  ar("appearSfx", appearSfx_);
}

void RewardRows::Show(TemplateRef<RewardElement> prefab, SceneObject& container, const RewardsContainer& rewards) {
  Clear();
  const auto add = [&](const auto& amounts) {
    for (const auto& amount : amounts) rows_.Add(prefab, container).Show(amount);
  };
  add(rewards.currencyRewards);
  add(rewards.itemRewards);
  add(rewards.hardCurrencyRewards);
}

void RewardRows::PlayFx() const {
  for (const Ref<RewardElement>& row : rows_.All()) row->PlayFx();
}

// ---- what was granted

static constexpr size_t kMostColumns = 4;
static constexpr float kApart = 0.35f;  // seconds from one to the next
static constexpr float kGlide = 4;

void SimpleRewardScreen::OnShow(bool) {
  AudioManager::Instance()->PlayMusicOneShot(tune_);
  ++showings_;
  for (const HardCurrencyAmount& gems : config.rewards.hardCurrencyRewards) Add().Show(gems);
  for (const CurrencyBalance& currency : config.rewards.currencyRewards) Add().Show(currency);
  for (const ItemAmount& items : config.rewards.itemRewards) Add().Show(items);
  for (const GearData& gear : config.rewards.gearRewards) Add().Show(gear);
  const size_t count = std::max(rewards_.All().size(), size_t{1});
  const size_t rows = (count + kMostColumns - 1) / kMostColumns;
  rewardTm_->layout.columns = static_cast<int>((count + rows - 1) / rows);
  reveal_ = Run(Reveal());
}

// Each has its place from the beginning, so that none moves when the next one appears.
RewardElement& SimpleRewardScreen::Add() {
  RewardElement& element = rewards_.Add(rewardPrefab_, rewardTm_->Object());
  element.Object().motion.opacity = 0;
  return element;
}

Routine SimpleRewardScreen::Reveal() {
  co_await NextFrame();  // the places are known by then
  for (const Ref<RewardElement>& element : rewards_.All()) {
    Motion& motion = element->Object().motion;
    motion.opacity = 1;
    motion.offset = rewardTm_->Area().Center() - element->Object().Get<Widget>()->Area().Center();
    element->Appear();
    co_await Seconds(kApart);
  }
}

void SimpleRewardScreen::Update() {
  for (const Ref<RewardElement>& element : rewards_.All()) {
    element->Object().motion.offset *= 1 - std::min(1.f, FrameTime() * kGlide);
  }
}

void SimpleRewardScreen::OnHide(bool lastTime) {
  reveal_.Stop();
  for (int i = 0; lastTime && i < showings_; ++i) {
    for (const Ref<RewardElement>& element : rewards_.All()) element->PlayFx();
  }
  rewards_.Clear();
}

void SimpleRewardScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("tune", tune_);
  ar("rewardTm", rewardTm_);
  ar("rewardPrefab", rewardPrefab_);
}

void ShowRewardScreen(RewardsContainer rewards, std::function<void()> closed) {
  const auto& config = Lifecycle::Instance()->Config().Get<CommonViewsConfig>();
  Menu().PushScreen(config.simpleRewardScreen, {std::move(rewards)}, std::move(closed));
}

// ---- gems for time

void PayGemForRewardConfirmScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  purchaseButton_->mustBeRead = true;
  Listen(purchaseButton_->Clicked, [this] { Pay(); });
  Listen(purchaseButton_->DisabledClicked, [this] { Pay(); });
  if (rewardDurationText_) rewardDurationText_->SetText(TimespanToShortFormattedString(config.duration, 1));
  if (rewardAmountText_) rewardAmountText_->SetText(ToFormattedString(config.rewardAmount));
  if (LocalizableText* cost = purchaseButton_->Text()) cost->SetText(config.gemCost);
}

bool PayGemForRewardConfirmScreen::CanPay() const {
  const InventoryCurrencies& wallet = TransactionDBManager::Instance()->Live().inventory.currencies;
  return wallet.GetHardCurrency(HardCurrencyType::Gems) >= config.gemCost;
}

void PayGemForRewardConfirmScreen::Update() { purchaseButton_->SetState(CanPay()); }
void PayGemForRewardConfirmScreen::Pay() { CanPay() ? Close(true) : OfferGems(); }

void PayGemForRewardConfirmScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar.Optional("rewardDurationText", rewardDurationText_);
  ar.Optional("rewardAmountText", rewardAmountText_);
  ar("purchaseButton", purchaseButton_);
}

void AskForGems(TemplateRef<PayGemForRewardConfirmScreen> box, PayGemForRewardConfig offer, std::function<void()> pay) {
  Menu().PushScreen(box, offer, [pay = std::move(pay)](bool pays) {
    if (pays) pay();
  });
}

}  // namespace morvane::views
