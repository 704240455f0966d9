#pragma once
// The siege: the experience that has piled up, and the next battle of the ladder.
#include "rules/modes/village/siege/siege.h"
#include "ui/controls/button.h"
#include "ui/controls/progress_bar.h"
#include "views/common/cards/encounter_preview.h"
#include "views/common/money/rewards.h"
#include "views/modes/village/lineup.h"

namespace morvane::views {

class VillageSiegeScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void Update() override;
  void ShowLadder();
  void ShowNextBattle(SiegeRung rung);
  void Collect();
  void OfferMoreXp();
  void PreviewBattle();

  // the ladder
  Part<Lineup> besiegers_;
  Part<LocalizableText> progressText_, battleNextText_;
  Part<SceneObject> comingSoon_, nextBattle_, rewardContainer_;
  Part<StatefulButton> battleBtn_;
  TemplateRef<RewardElement> rewardTemplate_;
  LocalizableTextProperty battleInfoHeader_;
  TemplateRef<BattleInfoScreen> battleInfoScreen_;
  RewardRows rewards_;
  bool isBoosted_ = false;
  // experience
  Part<LocalizableText> idleXp_, maximumXpDurationText_;
  Part<ResponsiveProgressBar> xpProgressBar_;
  Part<StatefulButton> collectBtn_, premiumCollectBtn_;
  TemplateRef<PayGemForRewardConfirmScreen> premiumCollectScreen_;
};

}  // namespace morvane::views
