#include "views/battle/screens/reward_screen.h"

#include <algorithm>

#include "engine/templates/templates.h"
#include "ui/controls/button.h"
#include "ui/guidance/ui_manager.h"
#include "views/battle/battle_context.h"

namespace morvane::views {

static constexpr float kWait = 0.6f, kFlight = 0.6f;  // before it flies, and until the next one comes
static constexpr size_t kMostColumns = 4;

void BattleRewardScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  guard_.Start(*this);
  Listen(skipRewardButton_->Clicked, [this] {
    if (!isDone_) guard_.Start(*this);
    if (isFlying_) NextReward();
  });
  Listen(doneButton_->Clicked, [this] { OnDefaultCloseAction(); });
  doneButton_->Object().SetActive(false);
  NameTheFallen();
  steps_ = MakeSteps();
  MakePlaces();
  NextReward();
}

// Where wounds stay, the fallen will be missing in the next battle.
void BattleRewardScreen::NameTheFallen() {
  std::string names;
  if (config->HeroStates()) {
    for (const EntityRef& hero : BattleContext::Instance()->Heroes().BattleEntities()) {
      if (!hero->IsAlive()) names += (names.empty() ? "" : ", ") + hero->config.displayName.LocalizedText();
    }
  }
  fallen_->Object().SetActive(!names.empty());
  fallen_->SetText(names);
}

std::vector<BattleRewardScreen::Step> BattleRewardScreen::MakeSteps() const {
  std::vector<Step> steps;
  const auto* table = Lifecycle::Instance()->Config().Find<CurrencyAndItemConfig>();
  const auto addPicture = [&](PictureRef picture, const LocalizableTextProperty& name) {
    steps.push_back({[picture, &name](RewardElement& element) { element.Show(picture, "1", name.LocalizedText()); }});
  };
  if (table && config->dungeonReward.hasMapPiece) addPicture(table->mapPieceImage, mapPieceName_);
  if (table && config->dungeonReward.hasKey) addPicture(table->keyImage, keyName_);
  const auto addAmounts = [&](const auto& rewards) {
    for (const auto& reward : rewards) {
      steps.push_back({[&reward](RewardElement& element) { element.Show(reward); }});
    }
  };
  addAmounts(config->rewards->itemRewards);
  std::vector<CurrencyBalance> sums;  // a chest and the battle may both bring experience
  for (const CurrencyBalance& reward : config->rewards->currencyRewards) {
    const auto same = std::ranges::find(sums, reward.type, &CurrencyBalance::type);
    if (same == sums.end()) {
      sums.push_back(reward);
    } else {
      same->amount += reward.amount;
    }
  }
  for (const CurrencyBalance& sum : sums) steps.push_back({[sum](RewardElement& element) { element.Show(sum); }});
  addAmounts(config->rewards->dungeonCurrencyRewards);
  Step gear;
  for (const GearData& item : config->rewards->gearRewards) {
    gear.push_back([&item](RewardElement& element) { element.Show(item); });
  }
  steps.push_back(std::move(gear));  // also without any: with this step it is done
  return steps;
}

// Each has its place from the beginning, in rows of about the same length.
void BattleRewardScreen::MakePlaces() {
  size_t count = 0;
  for (const Step& step : steps_) count += step.size();
  for (size_t rows = (count + kMostColumns - 1) / kMostColumns; rows > 0; --rows) {
    SceneObject& row = Templates::Instance()->Copy(rowTemplate_, *anchorContainer_).Object();
    for (const size_t end = places_.size() + (count - places_.size() + rows - 1) / rows; places_.size() < end;) {
      places_.push_back(&Templates::Instance()->Copy(placeTemplate_, row));
    }
  }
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
    entries_.push_back({&element, places_[entries_.size()]});
  }
  currentEntries_ = step.size();
  if (step.empty()) return;
  shakeAnimation_->Play("Shake");
  hitFx_->particles.Play();
}

// Earlier ones fly on, also when the player is in a hurry.
void BattleRewardScreen::Update() {
  const float seconds = FrameTime();
  sinceStep_ += seconds;
  doneRow_->blocksTaps = !guard_.Holds(*this);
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
  ar("rowTemplate", rowTemplate_);
  ar("placeTemplate", placeTemplate_);
  ar("fallen", fallen_);
  ar("keyName", keyName_);
  ar("mapPieceName", mapPieceName_);
  ar("shakeAnimation", shakeAnimation_);
  ar("hitFx", hitFx_);
  ar("skipRewardButton", skipRewardButton_);
  ar("doneButton", doneButton_);
  ar("doneRow", doneRow_);
  ar("rewardFx", rewardFx_);
}

}  // namespace morvane::views
