#include "views/common/money/counter.h"

#include "engine/scene/scene_object.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/active_delvehold.h"
#include "views/common/money/currencies.h"

namespace morvane::views {

void CurrencyDisplay::Awake() {
  if (!currency_) return SetEnabled(false);
  if (icon_) icon_->sprite = currency_->image;
}

void CurrencyDisplay::OnEnable() {
  easing_.reset();
  amount_ = AmountOf(*currency_);
  Show(amount_);
}

void CurrencyDisplay::Update() {
  const double amount = AmountOf(*currency_);
  if (amount != amount_) {
    amount_ = amount;
    if (glides_) easing_.emplace(shown_, amount, 0.25, SplineEasing::SineOut);
  }
  if (!easing_) return Show(amount);
  easing_->Increase(FrameTime());
  Show(easing_->Current());
  if (easing_->EndReached()) easing_.reset();
}

void CurrencyDisplay::Show(double amount) {
  if (amount == shown_) return;
  shown_ = amount;
  text_->SetText(AmountText(*currency_, amount));
}

void CurrencyDisplay::Serialize(Archive& ar) {
  ar.Optional("currency", currency_);  // the kit's own counter has none
  ar("glides", glides_);
  ar.Optional("icon", icon_);
  ar("value", text_);
}

void LocationIncomeDisplay::Update() {
  const Dungeon* dungeon = CurrentDungeon();
  const double income = dungeon ? dungeon->GetIdleRewardPerMinute() : 0;
  if (income == shown_) return;
  shown_ = income;
  Object().Get<LocalizableText>()->SetText(ToFormattedString(income));
}

}  // namespace morvane::views
