#include "views/dungeon/world/labels.h"

#include "foundation/text/number_format.h"
#include "ui/camera/simple_camera.h"

namespace morvane::views {

// ---- numbers

void ValueLabel::Show(double value) {
  if (value == shown_) return;
  value_->Object().SetActive(value > 0);
  value_->SetValue(value, shown_ >= 0);
  shown_ = value;
}

void ValueLabel::ShowShare(float share) {
  if (!progress_) return;
  progress_->Object().SetActive(share > 0);
  progress_->fillAmount = share;
}

void ValueLabel::ShowMark(bool canUpgrade) {
  if (canUpgrade_) canUpgrade_->SetActive(canUpgrade);
}

void ValueLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("value", value_);
  ar.Optional("progress", progress_);
  ar.Optional("canUpgrade", canUpgrade_);
}

// ---- areas

void AreaLabel::Show(const std::string& name, const SceneObject& fightAnchor) {
  name_->SetText(name);
  fightAnchor_ = &fightAnchor;
}

void AreaLabel::LateUpdate() {
  FloatingUI::LateUpdate();
  const SimpleCamera* camera = SimpleCamera::Instance();
  if (!camera || !fightAnchor_) return;
  fightButton_->MoveTo(camera->GetCamera().GetView().See(fightAnchor_->WorldPlace().position).at);
}

void AreaLabel::ShowMarks(bool canUpgrade, bool hasFight) {
  canUpgrade_->SetActive(canUpgrade);
  fightButton_->Object().SetActive(hasFight);
}

void AreaLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("name", name_);
  ar("canUpgrade", canUpgrade_);
  ar("fightButton", fightButton_);
}

void LockLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("button", button_);
  ar("price", price_);
}

// ---- wisps

void WispsLabel::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("button", button_);
  ar("canUpgrade", canUpgrade_);
}

// ---- cash

void CashNumber::Show(double cash) { cashText_->SetText(ToFormattedString(cash)); }

void CashNumber::Serialize(Archive& ar) {
  FloatingUI::Serialize(ar);
  ar("cashText", cashText_);
  ar("timeToLive", timeToLive_);
}

}  // namespace morvane::views
