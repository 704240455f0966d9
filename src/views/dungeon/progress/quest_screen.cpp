#include "views/dungeon/progress/quest_screen.h"

#include <algorithm>
#include <set>

#include "foundation/base/context_store.h"
#include "foundation/ports.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/controls/button.h"
#include "ui/screens/screen_controller.h"
#include "views/common/screen_links.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"

namespace morvane::views {

// ---- a card

void QuestCard::Awake() {
  Listen(button_->Clicked, [this] {
    if (!quest_->CanClaim()) TrackEvent("questCard");
    OpenQuest(quest_->id);
  });
  if (auto* languages = LanguageManager::Instance()) Listen(languages->LanguageChanged, [this] { ShowWords(); });
}

static std::string ProgressOf(const Quest& quest) {
  if (quest.IsPercentage()) return ToFormattedString(quest.GetProgress()) + "%";
  constexpr const char* kOf = "\u00a0/\u00a0";  // on one line, however small the card is
  return ToFormattedString(std::min(quest.GetProgress(), quest.GetGoal())) + kOf + ToFormattedString(quest.GetGoal());
}

void QuestCard::ShowWords() {
  if (quest_) desc_->SetText(quest_->GetQuestText());
}

void QuestCard::Show(Quest& quest, bool isNew) {
  wordsLeft_ = isNew ? 6 : 0;
  quest_ = &quest;
  questImage_->sprite = quest.kind.sprite;
  questSlider_->SetValue(quest.GetFraction());
  ShowWords();
}

void QuestCard::Update() {
  if (!quest_) return;
  questSlider_->SetTargetValue(quest_->GetFraction());
  claimable_->SetActive(quest_->CanClaim());
  const double progress = quest_->GetProgress();
  if (progress != std::exchange(shownProgress_, progress)) questSliderText_->SetText(ProgressOf(*quest_));
  wordsLeft_ -= FrameTime();
  words_->SetBool("isTold", wordsLeft_ > 0 || button_->IsPointedAt());
}

void QuestCard::Serialize(Archive& ar) {
  ar("button", button_);
  ar("desc", desc_);
  ar("questImage", questImage_);
  ar("questSlider", questSlider_);
  ar("questSliderText", questSliderText_);
  ar("claimable", claimable_);
  ar("words", words_);
}

void QuestCompletedBanner::Awake() {
  constexpr int kConfetti = 15;
  Listen(button_->Clicked, [this] { confetti_->particles.Emit(kConfetti); });
}

void QuestCompletedBanner::Serialize(Archive& ar) {
  ar("button", button_);
  ar("confetti", confetti_);
}

// ---- all that are shown

void QuestHud::Awake() {
  Keep(GlobalEventBus::Instance()->Listen<QuestClaimedEvent>([this](const auto&) { Refresh(); }));
  Keep(GlobalEventBus::Instance()->Listen<ArrivedInDungeon>([this](const auto&) { Refresh(); }));
}

namespace {
// The quests that the player has seen. It outlasts the scene, in the `ContextConfigStore`.
struct SeenQuests {
  std::set<std::string> ids;
};
}  // namespace

// When the game starts, its quests count as seen, unless the player is new and has claimed none.
static SeenQuests& Seen(const Quests& quests, const std::vector<Quest*>& active) {
  ContextConfigStore& store = *ContextConfigStore::Instance();
  if (!store.GetConfig<SeenQuests>()) {
    SeenQuests seen;
    for (const Quest* quest : active) {
      if (quests.ClaimedCount() > 0) seen.ids.insert(quest->id);
    }
    store.StoreConfig(std::move(seen));
  }
  return *store.GetConfig<SeenQuests>();
}

void QuestHud::Refresh() {
  Dungeon* dungeon = CurrentDungeon();
  if (!dungeon) return;
  Quests& quests = dungeon->quests;
  const std::vector<Quest*> active = quests.GetActiveQuests(kMaxQuestCount);
  const auto total = static_cast<int32_t>(quests.all.size());
  allQuestsDoneCard_->SetActive(active.empty());
  questSliderText_->SetText(quests.ClaimedCount(), total);
  questSlider_->Object().SetActive(!active.empty());
  if (total > 0) questSlider_->SetTargetValue(static_cast<float>(quests.ClaimedCount()) / static_cast<float>(total));

  const auto shows = [](const Ref<QuestCard>& card, const Quest* quest) { return card->Shown() == quest; };
  if (std::ranges::equal(questCards_.All(), active, shows)) return;
  questCards_.Clear();
  SeenQuests& seen = Seen(quests, active);
  for (Quest* quest : active) {
    questCards_.Add(questCard_, *questCardContainer_).Show(*quest, seen.ids.insert(quest->id).second);
  }
}

void QuestHud::Serialize(Archive& ar) {
  ar("questCard", questCard_);
  ar("questCardContainer", questCardContainer_);
  ar("allQuestsDoneCard", allQuestsDoneCard_);
  ar("questSlider", questSlider_);
  ar("questSliderText", questSliderText_);
}

// ---- all about one

void OpenQuest(const std::string& questId) {
  std::deque<Quest>& quests = DungeonContext::Instance()->ShownDungeon().quests.all;
  const auto quest = std::ranges::find(quests, questId, &Quest::id);
  if (quest != quests.end()) Menu().PushScreen(DungeonScreens().questScreen, {.quest = &*quest});
}

void QuestScreen::OnShow(bool firstTime) {
  if (!firstTime) return;
  quest_ = config.quest;
  questText_->SetText(quest_->GetLongQuestText());
  questImage_->sprite = quest_->kind.sprite;
  questSlider_->SetValue(quest_->GetFraction());
  Listen(showMeButton_->Clicked, [this] { ShowMe(); });
  Listen(claimButton_->Clicked, [this] { Claim(); });
  claimButton_->Object().SetActive(quest_->CanClaim());
  showMeButton_->Object().SetActive(!quest_->CanClaim());
  if (!quest_->kind.rewardConfig) return;
  rewards_.Show(rewardObject_, *rewardTransform_, quest_->dungeon.game.CreateRewards(*quest_->kind.rewardConfig));
}

void QuestScreen::Update() {
  questSlider_->SetTargetValue(quest_->GetFraction());
  questSliderText_->SetText(ToFormattedString(std::min(quest_->GetProgress(), quest_->GetGoal())),
                            ToFormattedString(quest_->GetGoal()));
}

void QuestScreen::Claim() {
  if (!quest_->ClaimQuest()) return;
  rewards_.PlayFx();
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
