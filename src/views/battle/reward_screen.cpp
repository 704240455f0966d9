#include "views/battle/reward_screen.h"

#include "engine/templates/templates.h"
#include "ui/controls/button.h"
#include "ui/guidance/ui_manager.h"
#include "views/battle/battle_context.h"

namespace morvane::views {

static constexpr float kWait = 0.6f, kFlight = 0.6f;  // before it flies, and until the next one comes

void BattleRewardScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  Listen(skipRewardButton_->Clicked, [this] {
    if (isFlying_) NextReward();
  });
  Listen(doneButton_->Clicked, [this] { OnDefaultCloseAction(); });
  doneButton_->Object().SetActive(false);
  steps_ = MakeSteps();
  NextReward();
}

std::vector<BattleRewardScreen::Step> BattleRewardScreen::MakeSteps() const {
  std::vector<Step> steps;
  const auto* table = Lifecycle::Instance()->Config().Find<CurrencyAndItemConfig>();
  const auto addPicture = [&](PictureRef picture) {
    steps.push_back({[picture](RewardElement& element) { element.Show(picture, "1"); }});
  };
  if (table && config.dungeonReward.hasMapPiece) addPicture(table->mapPieceImage);
  if (table && config.dungeonReward.hasKey) addPicture(table->keyImage);
  if (!config.rewardContainer) {
    steps.emplace_back();
    return steps;
  }
  const auto addAmounts = [&](const auto& rewards) {
    for (const auto& reward : rewards) {
      steps.push_back({[&reward](RewardElement& element) { element.Show(reward); }});
    }
  };
  addAmounts(config.rewardContainer->itemRewards);
  addAmounts(config.rewardContainer->currencyRewards);
  addAmounts(config.rewardContainer->dungeonCurrencyRewards);
  Step gear;
  for (const GearData& item : config.rewardContainer->gearRewards) {
    gear.push_back([&item](RewardElement& element) { element.Show(item); });
  }
  steps.push_back(std::move(gear));  // also without any: with this step it is done
  return steps;
}

void BattleRewardScreen::NextReward() {
  sinceStep_ = 0;
  isFlying_ = false;
  currentEntries_ = 0;
  if (nextStep_ < steps_.size()) AddEntries(steps_[nextStep_++]);
  if (nextStep_ == steps_.size()) Finish();
}

void BattleRewardScreen::AddEntries(const Step& step) {
  for (const auto& show : step) {
    RewardElement& element = Templates::Instance()->Copy(rewardTemplate_, *rewardContainer_);
    show(element);
    SceneObject& place = anchorContainer_->AddChild("place");
    Widget& room = place.Add<Box>();
    room.layout.width = element.Object().Get<Widget>()->layout.width;
    room.layout.height = element.Object().Get<Widget>()->layout.height;
    entries_.push_back({&element, &room});
  }
  currentEntries_ = step.size();
  hitFx_->particles.Play();
}

// Earlier ones fly on, also when the player is in a hurry.
void BattleRewardScreen::Update() {
  const float seconds = FrameTime();
  sinceStep_ += seconds;
  if (currentEntries_ > 0 && !isFlying_ && sinceStep_ > kWait) {
    isFlying_ = true;
    PlayMenuSound(rewardFx_);
  }
  const size_t flying = entries_.size() - (isFlying_ ? 0 : currentEntries_);
  for (size_t i = 0; i < entries_.size(); ++i) {
    Entry& entry = entries_[i];
    if (i < flying) {
      entry.at += (entry.place->ScreenPosition() - entry.at) * std::min(1.f, seconds * 4);
    } else {
      entry.at = rewardSpawnTransform_->ScreenPosition();
    }
    entry.element->Object().Get<Widget>()->MoveTo(entry.at);
  }
  if (isFlying_ && !isDone_ && sinceStep_ > kWait + kFlight) NextReward();
}

// It stays until the curtain has fallen.
void BattleRewardScreen::OnDefaultCloseAction() { BattleContext::Instance()->SwitchBackToScene(); }

void BattleRewardScreen::Finish() {
  if (std::exchange(isDone_, true)) return;
  UIManager::Instance()->NotifyButtonClicked("BattleRewardAnimationFinished");
  doneButton_->Object().SetActive(true);
}

void BattleRewardScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("rewardTemplate", rewardTemplate_);
  ar("rewardSpawnTransform", rewardSpawnTransform_);
  ar("rewardContainer", rewardContainer_);
  ar("anchorContainer", anchorContainer_);
  ar("hitFx", hitFx_);
  ar("skipRewardButton", skipRewardButton_);
  ar("doneButton", doneButton_);
  ar("rewardFx", rewardFx_);
}

}  // namespace morvane::views
