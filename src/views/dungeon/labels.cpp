#include "views/dungeon/labels.h"

#include "foundation/number_format.h"

namespace morvane::views {

// ---- numbers

void ValueLabel::Show(double value) {
  if (value == shown_) return;
  value_->SetValue(value, shown_ >= 0);
  shown_ = value;
}

void ValueLabel::ShowShare(float share) {
  if (!progress_) return;
  progress_->Object().SetActive(share > 0);
  progress_->fillAmount = share;
}

void ValueLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("value", value_);
  ar.Optional("progress", progress_);
}

// ---- areas

void AreaLabel::Show(const std::string& text) { text_->SetText(text); }

void AreaLabel::ShowMarks(bool canUpgrade, bool hasFight) {
  canUpgrade_->SetActive(canUpgrade);
  hasFight_->SetActive(hasFight);
}

void AreaLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("text", text_);
  ar("canUpgrade", canUpgrade_);
  ar("hasFight", hasFight_);
}

// ---- cash

void CashNumber::Show(double cash) {
  cashText_->SetText(ToFormattedString(cash, false, true));
  left_ = timeToLive_;
}

void CashNumber::Update() {
  left_ -= FrameTime();
  if (left_ <= 0) Release();
}

void CashNumber::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("cashText", cashText_);
  ar("timeToLive", timeToLive_);
}

}  // namespace morvane::views
