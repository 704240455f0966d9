#pragma once
// What a battle brought when it is won, revealed one after the other.
#include <memory>
#include <vector>

#include "engine/animation/animator.h"
#include "engine/scene/group.h"
#include "engine/stage/burst.h"
#include "rules/dungeon/progress/battles.h"
#include "ui/screens/screen.h"
#include "ui/screens/tap_guard.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

class BattleRewardScreen final : public CloseableScreen<BattleRef> {
 public:
  void Serialize(Archive& ar) override;

 private:
  // What comes at once: one reward, or all gear.
  using Step = std::vector<std::function<void(RewardElement&)>>;
  struct Entry {
    Ref<RewardElement> element;
    Ref<Widget> place;  // where it will stand
    glm::vec2 at{0};
  };
  void OnShow(bool firstTime) override;
  void OnDefaultCloseAction() override;
  void Update() override;
  void NameTheFallen();
  std::vector<Step> MakeSteps() const;
  void MakePlaces();
  void NextReward();
  void AddEntries(const Step& step);
  void Finish();

  TemplateRef<RewardElement> rewardTemplate_;
  Part<Widget> rewardSpawnTransform_;
  Part<SceneObject> rewardContainer_, anchorContainer_;
  TemplateRef<Widget> rowTemplate_, placeTemplate_;
  LocalizableTextProperty keyName_, mapPieceName_;
  Part<LocalizableText> fallen_;
  Part<Animator> shakeAnimation_;
  Part<Burst> hitFx_;
  Part<SimpleButton> skipRewardButton_;
  Part<StatefulButton> doneButton_;
  Part<Group> doneRow_;
  TapGuard guard_;  // the last taps of the fight, and those that skip, are not meant for the button
  AudioClipWithVolumeConfig rewardFx_;
  std::vector<Step> steps_;
  size_t nextStep_ = 0;
  std::vector<Ref<Widget>> places_;
  std::vector<Entry> entries_;
  size_t currentEntries_ = 0;  // the newest, which wait at their start or fly
  float sinceStep_ = 0;
  bool isFlying_ = false;
  bool isDone_ = false;
};

}  // namespace morvane::views
