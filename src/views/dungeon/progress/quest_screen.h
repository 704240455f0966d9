#pragma once
// The quests of the dungeon: small cards beside it, and a screen with all about one of them.
#include <string>

#include "engine/stage/burst.h"
#include "engine/widgets/image.h"
#include "foundation/base/event_bus.h"
#include "rules/dungeon/progress/quests.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/progress_bar.h"
#include "ui/screens/screen.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

// Shows how far a quest is. A new one says in words what it asks for, and then makes room for the dungeon. The others
// say it while the mouse points at them.
class QuestCard final : public Component {
 public:
  void Show(Quest& quest, bool isNew);
  const Quest* Shown() const { return quest_; }
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDisable() override { wordsLeft_ = 0; }
  void ShowWords();

  Part<StatefulButton> button_;
  Part<LocalizableText> desc_, questSliderText_;
  Part<Image> questImage_;
  Part<ResponsiveProgressBar> questSlider_;
  Part<SceneObject> claimable_;
  Part<Animator> words_;
  Quest* quest_ = nullptr;
  double shownProgress_ = -1;
  float wordsLeft_ = 0;  // seconds
};

// There is nothing left to do. A tap celebrates it once more.
class QuestCompletedBanner final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  Part<StatefulButton> button_;
  Part<Burst> confetti_;
};

class QuestHud final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void OnEnable() override { Refresh(); }
  void Refresh();

  static constexpr size_t kMaxQuestCount = 3;
  TemplateRef<QuestCard> questCard_;
  Part<SceneObject> questCardContainer_, allQuestsDoneCard_;
  Part<LocalizableText> questSliderText_;  // how many are claimed
  Part<ResponsiveProgressBar> questSlider_;
  Rows<QuestCard> questCards_;
};

struct QuestScreenConfig {
  Quest* quest = nullptr;
};

class QuestScreen final : public CloseableScreen<QuestScreenConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  void Claim();
  void ShowMe();

  Part<LocalizableText> questText_, questSliderText_;
  Part<Image> questImage_;
  Part<ResponsiveProgressBar> questSlider_;
  Part<StatefulButton> showMeButton_, claimButton_;
  Part<SceneObject> rewardTransform_;
  TemplateRef<RewardElement> rewardObject_;
  RewardRows rewards_;
  Quest* quest_ = nullptr;
};

}  // namespace morvane::views
