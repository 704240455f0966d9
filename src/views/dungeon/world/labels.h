#pragma once
// What hangs over things in the dungeon: numbers that glide, and the cash that the fountain throws up.
#include <string>

#include "foundation/content/part.h"
#include "ui/controls/button.h"
#include "ui/controls/localizable_text.h"
#include "ui/effects/floating_ui.h"

namespace morvane::views {

// How much lies somewhere. For nothing there is no number.
class ValueLabel final : public FloatingUI {
 public:
  void Show(double value);
  void ShowShare(float share);  // 0 to 1, on its bar or ring; 0 hides it
  void ShowMark(bool canUpgrade);

  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { shown_ = -1; }
  Part<DoubleLocalizableText> value_;
  Part<Image> progress_;
  Part<SceneObject> canUpgrade_;
  double shown_ = -1;
};

// Hangs over an area: its name, and what can be done there.
class AreaLabel final : public FloatingUI {
 public:
  void Show(const std::string& name, const SceneObject& fightAnchor);
  void ShowMarks(bool canUpgrade, bool hasFight);
  Signal<>& FightTapped() { return fightButton_->Clicked; }

  void Serialize(Archive& ar) override;

 private:
  void LateUpdate() override;
  Part<LocalizableText> name_;
  Part<SceneObject> canUpgrade_;
  Part<StatefulButton> fightButton_;
  Ref<const SceneObject> fightAnchor_;  // on the floor, out of the way of the bars
};

// Stands where the wisps pass by, and leads to their upgrades.
class WispsLabel final : public FloatingUI {
 public:
  void ShowMark(bool canUpgrade) { canUpgrade_->SetActive(canUpgrade); }
  Signal<>& Tapped() { return button_->Clicked; }

  void Serialize(Archive& ar) override;

 private:
  Part<StatefulButton> button_;
  Part<SceneObject> canUpgrade_;
};

// Hangs over an area that is closed. The one that opens next shows its price.
class LockLabel final : public FloatingUI {
 public:
  void Show(bool isNext) { price_->SetActive(isNext); }
  Signal<>& Tapped() { return button_->Clicked; }

  void Serialize(Archive& ar) override;

 private:
  Part<StatefulButton> button_;
  Part<SceneObject> price_;
};

// Rises and goes.
class CashNumber final : public FloatingUI {
 public:
  void Show(double cash);
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override { ReleaseAfter(timeToLive_); }
  Part<LocalizableText> cashText_;
  float timeToLive_ = 1;
};

// Whatever hangs over something is there only while that is shown.
template <class Label>
class Hanging {
 public:
  Label* operator->() const { return label_.Get(); }
  explicit operator bool() const { return static_cast<bool>(label_); }
  // True when it was not there yet.
  bool Hang(TemplateRef<Label> which, const SceneObject& over) {
    FloatingUiManager* layer = FloatingUiManager::Instance();
    if (label_ || !layer || !which) return false;
    label_ = &layer->AddFloatingUI(which, over);
    return true;
  }
  void TakeDown() {
    if (label_) label_->Release();
    label_ = nullptr;
  }

 private:
  Ref<Label> label_;
};

}  // namespace morvane::views
