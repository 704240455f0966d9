#include "views/modes/village/hunt/stamina_display.h"

#include "rules/modes/village/hunt/hunt.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/reward_flight.h"
#include "views/common/hud/places.h"

namespace morvane::views {

static Stamina PlayersStamina() { return VillageHunt(Rules()).stamina; }

void VillageSiegeHuntStaminaDisplay::Awake() {
  Listen(energyRefillBtn_->Clicked, [this] { OfferRefill(); });
  Update();
}

void VillageSiegeHuntStaminaDisplay::Update() {
  if (!GameRules::Instance()) return;
  const Stamina stamina = PlayersStamina();
  const std::optional<TimeSpan> next = stamina.IsFull() ? std::nullopt : stamina.NextStaminaIn();
  energyValueText_->SetText(stamina.Whole(), stamina.Max());
  energyFullText_->SetActive(stamina.IsFull());
  energyResetText_->Object().SetActive(next.has_value());
  if (next) energyResetText_->Show(*next);
}

void VillageSiegeHuntStaminaDisplay::OfferRefill() {
  const Stamina stamina = PlayersStamina();
  const PayGemForRewardConfig offer{.rewardAmount = static_cast<double>(stamina.RefillAmount()),
                                    .gemCost = stamina.RefillGemCost()};
  AskForGems(payRefillScreen_, offer, [display = Ref(this)] {
    if (PlayersStamina().TriggerRefill() && display) display->FlyStamina();
  });
}

void VillageSiegeHuntStaminaDisplay::FlyStamina() const {
  const CurrencyConfig& look = LookOf(EnergyCurrencyType::VillageSiegeStamina);
  const SceneObject* bar = FindPlace(kNavigationBar);
  if (!bar || !look.bezierRewardFx) return;
  FXLayerManager::Instance()->PlayBezierFx(look.bezierRewardFx, ScreenPositionOf(*bar),
                                           energyValueText_->ScreenPosition(), nullptr, look.image);
}

void VillageSiegeHuntStaminaDisplay::Serialize(Archive& ar) {
  ar("energyValueText", energyValueText_);
  ar("energyResetText", energyResetText_);
  ar("energyFullText", energyFullText_);
  ar("energyRefillBtn", energyRefillBtn_);
  ar("payRefillScreen", payRefillScreen_);
}

}  // namespace morvane::views
