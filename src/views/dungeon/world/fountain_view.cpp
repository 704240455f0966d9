#include "views/dungeon/world/fountain_view.h"

#include "rules/dungeon/game_rules.h"
#include "views/common/screen_links.h"

namespace morvane::views {

void CrystalInstance::Awake() {
  Listen(clickable_->Clicked, [] { Open(ScreenLink::UpgradeCrystal); });
}

void CrystalInstance::Show(LiveDungeon& live) {
  live_ = &live;
  cashMade_ = live.CashMade.Connect([this](double cash) { ThrowUp(cash); });
}

void CrystalInstance::ShowFinished() {
  isFinished_ = true;
  finishedFx_->SetActive(true);
  TakeLabelsDown();
}

void CrystalInstance::TakeLabelsDown() {
  stock_.TakeDown();
  wisps_.TakeDown();
  if (cash_) cash_->Release();
}

void CrystalInstance::Update() {
  if (!live_) return;
  boostActive_->SetActive(live_->dungeon.game.boosts.session.IsActive(SessionBoostType::Boost_FastConversion));
  ShowStock();
  if (isFinished_) return;
  ShowStockLabel();
  ShowWisps();
}

void CrystalInstance::ShowWisps() {
  if (wisps_.Hang(wispsLabel_, *wispsAnchor_)) {
    wispsTapped_ = wisps_->Tapped().Connect([] { Open(ScreenLink::UpgradeWisp); });
  }
  if (wisps_) wisps_->ShowMark(live_->dungeon.wisps.CanUpgrade());
}

void CrystalInstance::ShowStock() {
  const int piles = live_->GetStockSize(static_cast<int>(pileList_.size()) + 1);
  for (int i = 0; i < static_cast<int>(pileList_.size()); ++i) {
    pileList_[static_cast<size_t>(i)]->SetActive(i < piles);
  }
}

void CrystalInstance::ShowStockLabel() {
  stock_.Hang(stockLabel_, *labelAnchor_);
  if (!stock_) return;
  const LiveFountain& fountain = live_->fountain;
  stock_->Show(fountain.crystals);
  stock_->ShowShare(fountain.isConverting ? fountain.elapsed / fountain.duration : 0);
  stock_->ShowMark(live_->dungeon.fountain.CanUpgrade());
}

void CrystalInstance::ThrowUp(double cash) {
  FloatingUiManager* layer = FloatingUiManager::Instance();
  if (!layer || !IsRunning()) return;
  cash_ = &layer->AddFloatingUI(cashFx_, cashAnchor_->WorldPlace().position);
  cash_->Show(cash);
  SpawnFx(coinEmitter_, *cashAnchor_);
}

void CrystalInstance::Serialize(Archive& ar) {
  ar("clickable", clickable_);
  ar("boostActive", boostActive_);
  ar("finishedFx", finishedFx_);
  ar("pileList", pileList_);
  ar("wispTarget", wispTarget_);
  ar("labelAnchor", labelAnchor_);
  ar("wispsAnchor", wispsAnchor_);
  ar("wispsLabel", wispsLabel_);
  ar("cashAnchor", cashAnchor_);
  ar("stockLabel", stockLabel_);
  ar("cashFx", cashFx_);
  ar("coinEmitter", coinEmitter_);
}

}  // namespace morvane::views
