#include "views/dungeon/quest_screen.h"

#include <algorithm>

#include "engine/templates.h"
#include "foundation/number_format.h"
#include "foundation/ports.h"
#include "rules/dungeon/dungeons.h"
#include "ui/button.h"
#include "views/common/screen_links.h"
#include "views/dungeon/dungeon_context.h"

namespace morvane::views {

static std::string Whole(double value) { return ToFormattedString(value, false, false); }

// ---- a card

void QuestCard::Awake() {
  clicked_ = button_->Clicked.Connect([this] {
    if (!quest_->CanClaim()) TrackEvent("questCard");
    DungeonContext::Instance()->OpenQuest(*quest_);
  });
  if (auto* languages = LanguageManager::Instance()) {
    languageChanged_ = languages->LanguageChanged.Connect([this] { ShowWords(); });
  }
}

static std::string ProgressOf(const Quest& quest) {
  if (quest.IsPercentage()) return Whole(quest.GetProgress()) + "%";
  return Whole(std::min(quest.GetProgress(), quest.GetGoal())) + " / " + Whole(quest.GetGoal());
}

void QuestCard::ShowWords() {
  if (!quest_) return;
  desc_->SetText(quest_->GetQuestText());
  questSliderText_->SetText(ProgressOf(*quest_));
}

void QuestCard::Show(Quest& quest) {
  quest_ = &quest;
  questImage_->sprite = quest.kind.sprite;
  questSlider_->SetValue(quest.GetFraction());
  ShowWords();
}

void QuestCard::Update() {
  if (!quest_) return;
  questSlider_->SetTargetValue(quest_->GetFraction());
  claimable_->SetActive(quest_->CanClaim());
}

void QuestCard::Serialize(Archive& ar) {
  ar("button", button_);
  ar("desc", desc_);
  ar("questImage", questImage_);
  ar("questSlider", questSlider_);
  ar("questSliderText", questSliderText_);
  ar("claimable", claimable_);
}

void QuestCompletedBanner::Awake() {
  constexpr int kConfetti = 15;
  clicked_ = button_->Clicked.Connect([this] { confetti_->particles.Emit(kConfetti); });
}

void QuestCompletedBanner::Serialize(Archive& ar) {
  ar("button", button_);
  ar("confetti", confetti_);
}

// ---- all that are shown

void QuestHud::Awake() {
  claimed_ = GlobalEventBus::Instance()->Listen<QuestClaimedEvent>([this](const auto&) { Refresh(); });
}

void QuestHud::Refresh() {
  const ActiveDelvehold* delvehold = ActiveDelvehold::Instance();
  if (!delvehold || !delvehold->Current()) return;
  Quests& quests = delvehold->Current()->quests;
  for (const Ref<QuestCard>& card : questCards_) {
    if (card) card->Object().Destroy();
  }
  questCards_.clear();
  for (Quest* quest : quests.GetActiveQuests(kMaxQuestCount)) {
    questCards_.emplace_back(&Templates::Instance()->Copy(questCard_, *questCardContainer_));
    questCards_.back()->Show(*quest);
  }
  allQuestsDoneCard_->SetActive(questCards_.empty());
  questSliderText_->SetText(quests.ClaimedCount(), static_cast<int32_t>(quests.all.size()));
}

void QuestHud::Serialize(Archive& ar) {
  ar("questCard", questCard_);
  ar("questCardContainer", questCardContainer_);
  ar("allQuestsDoneCard", allQuestsDoneCard_);
  ar("questSliderText", questSliderText_);
}

// ---- all about one

void QuestScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  std::deque<Quest>& quests = DungeonContext::Instance()->CurrentDungeon().quests.all;
  quest_ = &*std::ranges::find(quests, config.questId, &Quest::id);
  questText_->SetText(quest_->GetLongQuestText());
  questImage_->sprite = quest_->kind.sprite;
  questSlider_->SetValue(quest_->GetFraction());
  Listen(showMeButton_->Clicked, [this] { ShowMe(); });
  Listen(claimButton_->Clicked, [this] { Claim(); });
  claimButton_->Object().SetActive(quest_->CanClaim());
  showMeButton_->Object().SetActive(!quest_->CanClaim());
  ShowRewards();
}

void QuestScreen::ShowRewards() {
  const Dungeons& game = quest_->dungeon.game;
  if (!quest_->kind.rewardConfig) return;
  const RewardsContainer rewards = game.CreateRewards(*quest_->kind.rewardConfig);
  const auto show = [this](const auto& amounts) {
    for (const auto& amount : amounts) {
      rewards_.emplace_back(&Templates::Instance()->Copy(rewardObject_, *rewardTransform_));
      rewards_.back()->Show(amount);
    }
  };
  show(rewards.currencyRewards);
  show(rewards.itemRewards);
  show(rewards.hardCurrencyRewards);
}

void QuestScreen::Update() {
  questSlider_->SetTargetValue(quest_->GetFraction());
  questSliderText_->SetText(Whole(std::min(quest_->GetProgress(), quest_->GetGoal())), Whole(quest_->GetGoal()));
}

void QuestScreen::Claim() {
  if (!quest_->ClaimQuest()) return;
  for (const Ref<RewardElement>& reward : rewards_) {
    if (reward) reward->PlayFx();
  }
  Close();
}

void QuestScreen::ShowMe() {
  TrackEvent("questScreenTakeMeThere");
  const QuestLink link = quest_->GetLink();
  Close();
  switch (link.screen) {
    case QuestLink::Screen::None: return;
    case QuestLink::Screen::Area: return Open(ScreenLink::UpgradeArea, {.id = link.areaId});
    case QuestLink::Screen::Adventure: return Open(ScreenLink::Adventure);
    case QuestLink::Screen::Wisps: return Open(ScreenLink::UpgradeWisp);
    case QuestLink::Screen::Fountain: return Open(ScreenLink::UpgradeCrystal);
  }
}

void QuestScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("questText", questText_);
  ar("questSliderText", questSliderText_);
  ar("questImage", questImage_);
  ar("questSlider", questSlider_);
  ar("showMeButton", showMeButton_);
  ar("claimButton", claimButton_);
  ar("rewardTransform", rewardTransform_);
  ar("rewardObject", rewardObject_);
}

}  // namespace morvane::views
