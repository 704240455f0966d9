#pragma once
// The fountain as it is seen: what waits there, how far the next conversion is, and the cash that it brings.
#include <vector>

#include "foundation/content/part.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "ui/camera/clickable_info.h"
#include "ui/effects/world_fx.h"
#include "views/dungeon/world/labels.h"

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
  void OnDisable() override { TakeLabelsDown(); }
  void ShowStock();
  void ShowStockLabel();
  void ShowWisps();
  void TakeLabelsDown();
  void ThrowUp(double cash);

  Part<ClickableInfo> clickable_;
  Part<SceneObject> boostActive_, finishedFx_;
  std::vector<Part<SceneObject>> pileList_;  // one more for each minute that it lags behind
  Part<SceneObject> wispTarget_, labelAnchor_, wispsAnchor_, cashAnchor_;
  TemplateRef<WispsLabel> wispsLabel_;
  TemplateRef<ValueLabel> stockLabel_;
  TemplateRef<CashNumber> cashFx_;
  TemplateRef<WorldFxInstance> coinEmitter_;

  LiveDungeon* live_ = nullptr;
  bool isFinished_ = false;
  Hanging<ValueLabel> stock_;
  Hanging<WispsLabel> wisps_;
  Ref<CashNumber> cash_;  // the last one that rose
  Connection cashMade_, wispsTapped_;
};

}  // namespace morvane::views
