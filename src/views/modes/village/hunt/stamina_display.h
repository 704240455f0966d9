#pragma once
// How much stamina the player has, when the next point comes, and the way to more for gems.
#include "ui/controls/button.h"
#include "views/common/countdown.h"
#include "views/common/money/rewards.h"

namespace morvane::views {

class VillageSiegeHuntStaminaDisplay final : public Component {
 public:
  void OfferRefill();
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void FlyStamina() const;

  Part<LocalizableText> energyValueText_;
  Part<Countdown> energyResetText_;
  Part<SceneObject> energyFullText_;
  Part<StatefulButton> energyRefillBtn_;
  TemplateRef<PayGemForRewardConfirmScreen> payRefillScreen_;
};

}  // namespace morvane::views
