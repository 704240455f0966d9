#pragma once
// The fountain as it is seen: what waits there, how far the next conversion is, and the cash that it brings.
#include "foundation/part.h"
#include "rules/dungeon/live_dungeon.h"
#include "ui/clickable_info.h"
#include "views/dungeon/labels.h"

namespace morvane::views {

class CrystalInstance final : public Component {
 public:
  void Show(LiveDungeon& live);
  void ShowFinished();

  const SceneObject& WispTarget() const { return *wispTarget_; }

  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void Update() override;
  void OnDisable() override { stock_.TakeDown(); }
  void ThrowUp(double cash);

  Part<ClickableInfo> clickable_;
  Part<SceneObject> boostActive_, finishedFx_;
  Part<SceneObject> wispTarget_, labelAnchor_, cashAnchor_;
  TemplateRef<ValueLabel> stockLabel_;
  TemplateRef<CashNumber> cashFx_;

  LiveDungeon* live_ = nullptr;
  bool isFinished_ = false;
  Hanging<ValueLabel> stock_;
  Connection tapped_, cashMade_;
};

}  // namespace morvane::views
