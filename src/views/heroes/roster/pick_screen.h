#pragma once
// "Choose up to ten, see what they bring, give them away": heroes who are dismissed, and gear that is dismantled.
#include <algorithm>

#include "rules/heroes/gear/gear_manager.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/long_list.h"
#include "ui/controls/rows.h"
#include "ui/effects/effect.h"
#include "ui/effects/effect_layer.h"
#include "ui/screens/screen_controller.h"
#include "ui/screens/yes_no_message_box.h"
#include "views/common/cards/gear_card.h"
#include "views/common/cards/hero_card.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

template <class Card, class Item>
class PickScreen : public IScreen {
 public:
  void Serialize(Archive& ar) override {
    IScreen::Serialize(ar);
    ar("listContainer", listContainer_);
    ar("selectedContainer", selectedContainer_);
    ar("rewardContainer", rewardContainer_);
    ar("helpInfo", helpInfo_);
    ar("nothingThere", nothingThere_);
    ar("selectedHeader", selectedHeader_);
    ar("autoAssignBtn", autoAssignBtn_);
    ar("dismissBtn", dismissBtn_);
    ar("cardPrefab", cardPrefab_);
    ar("rewardPrefab", rewardPrefab_);
    ar.Optional("refusedNotice", refusedNotice_);
    ar("question", question_);
  }

 protected:
  using Items = std::vector<Item>;
  virtual Items Candidates() const = 0;
  virtual Items Suggestions() const = 0;  // what "Choose for me" takes, from the first on
  virtual RewardsContainer RewardOf(const Items& selected) const = 0;
  virtual bool MayGive(const Items& selected) const = 0;
  virtual void Mark(Card& card, const Item&, bool isSelected) const { card.SetSelected(isSelected); }
  virtual bool IsDear(const Item& item) const = 0;  // the player is asked before it goes
  virtual std::shared_ptr<const RewardsContainer> Give(const Items& selected) = 0;

  void OnShow(bool firstTime) override {
    if (!firstTime) return;
    Listen(autoAssignBtn_->Clicked, [this] { SelectSuggested(); });
    Listen(dismissBtn_->Clicked, [this] { Ask(); });
    Listen(dismissBtn_->DisabledClicked, [this] {
      if (!selected_.empty()) FXLayerManager::Instance()->ShowPopup(refusedNotice_);
    });
    Refill();
  }
  void OnHide(bool lastTime) override {
    if (!lastTime) return;
    list_.Clear();
    selectedCards_.Clear();
    rewards_.Clear();
  }

 private:
  static constexpr size_t kMost = 10;

  static const std::string& IdOf(const HeroRef& hero) { return hero->id; }
  static const std::string& IdOf(const GearRef& item) { return item->instanceId; }
  Connection OnTap(Card& card, const Item& item) {
    return card.Clicked.Connect([this, item](const auto&...) { Toggle(Item(item)); });
  }

  void Refill() {
    candidates_ = Candidates();
    isAnyFree_ = std::ranges::any_of(candidates_, [this](const Item& item) { return MayGive(Items(1, item)); });
    nothingThere_->SetActive(!isAnyFree_);
    autoAssignBtn_->SetState(!Suggestions().empty());
    list_.Show(cardPrefab_, *listContainer_, candidates_.size(), [this](Card& card, size_t index) {
      const Item& item = candidates_[index];
      card.OnShow(item);
      Mark(card, item, IsSelected(item));
      card.OverrideInterfaceId(IdOf(item));
      return OnTap(card, item);
    });
    list_.NameCards([this](size_t index) { return IdOf(candidates_[index]); });
    ShowSelection();
  }

  bool IsSelected(const Item& item) const {
    return std::ranges::any_of(selected_, [&](const Item& other) { return IdOf(other) == IdOf(item); });
  }
  void Toggle(const Item& item) {
    if (IsSelected(item)) {
      const std::string id = IdOf(item);
      std::erase_if(selected_, [&id](const Item& other) { return IdOf(other) == id; });
    } else if (selected_.size() < kMost) {
      selected_.push_back(item);
    }
    ShowSelection();
  }
  void SelectSuggested() {
    for (const Item& item : Suggestions()) {
      if (selected_.size() == kMost) break;
      if (!IsSelected(item)) selected_.push_back(item);
    }
    ShowSelection();
  }

  void ShowSelection() {
    selectedClicks_.clear();
    selectedCards_.Clear();
    for (const Item& item : selected_) {
      Card& card = selectedCards_.Add(cardPrefab_, *selectedContainer_);
      card.OnShow(item);
      selectedClicks_.push_back(OnTap(card, item));
    }
    list_.Each([this](Card& card, size_t index) { Mark(card, candidates_[index], IsSelected(candidates_[index])); });
    helpInfo_->SetActive(selected_.empty() && isAnyFree_);
    selectedHeader_->SetText(static_cast<int32_t>(selected_.size()), static_cast<int32_t>(kMost));
    rewards_.Show(rewardPrefab_, *rewardContainer_, RewardOf(selected_));
    dismissBtn_->SetState(!selected_.empty() && MayGive(selected_));
  }

  void Ask() {
    if (std::ranges::none_of(selected_, [this](const Item& item) { return IsDear(item); })) return GiveSelected();
    Menu().PushScreen(question_, {}, [this](ScreenResult answer) {
      if (answer == ScreenResult::Yes) GiveSelected();
    });
  }
  void GiveSelected() {
    if (selected_.empty() || !MayGive(selected_)) return;
    const std::shared_ptr<const RewardsContainer> rewards = Give(selected_);
    if (!rewards) return;
    selected_.clear();
    Refill();
    ShowRewardScreen(*rewards);
  }

  Part<SceneObject> listContainer_, selectedContainer_, rewardContainer_, helpInfo_, nothingThere_;
  Part<LocalizableText> selectedHeader_;
  Part<StatefulButton> autoAssignBtn_, dismissBtn_;
  TemplateRef<Card> cardPrefab_;
  TemplateRef<RewardElement> rewardPrefab_;
  TemplateRef<MessageBoxScreenFx> refusedNotice_;  // why those who are chosen may not go
  TemplateRef<YesNoMessageBox> question_;

  Items candidates_, selected_;
  bool isAnyFree_ = false;  // whether any candidate may go
  LongList<Card> list_;
  Rows<Card> selectedCards_;
  std::vector<Connection> selectedClicks_;
  RewardRows rewards_;
};

class HeroDismissScreen final : public PickScreen<HeroCard, HeroRef> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  HeroList Candidates() const override;
  RewardsContainer RewardOf(const HeroList& selected) const override;
  HeroList Suggestions() const override;
  bool MayGive(const HeroList& selected) const override;
  void Mark(HeroCard& card, const HeroRef& hero, bool isSelected) const override;  // grey when he cannot go
  bool IsDear(const HeroRef& hero) const override;
  std::shared_ptr<const RewardsContainer> Give(const HeroList& selected) override;
  std::string dismissTutorial_;  // noted at the first time
};

class GearDismantleScreen final : public PickScreen<GearCard, GearRef> {
 private:
  Items Candidates() const override;
  Items Suggestions() const override;
  RewardsContainer RewardOf(const Items& selected) const override;
  bool MayGive(const Items&) const override { return true; }
  bool IsDear(const GearRef& item) const override;
  std::shared_ptr<const RewardsContainer> Give(const Items& selected) override;
};

}  // namespace morvane::views
