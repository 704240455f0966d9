#include "views/dungeon/upgrades/statistics_screen.h"

#include "engine/templates/templates.h"
#include "foundation/text/number_format.h"
#include "rules/dungeon/game_rules.h"
#include "ui/screens/screen_controller.h"
#include "views/common/screen_links.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"

namespace morvane::views {

void OpenStatistics() {
  if (!ActiveDelvehold::Instance()->IsFinished()) Menu().PushScreen(DungeonScreens().statisticsScreen);
}

void DungeonStatisticsScreen::OnShow(bool firstTime) {
  if (firstTime) {
    Listen(crystalBtn_->Clicked, [] { Open(ScreenLink::UpgradeCrystal); });
    Listen(wispBtn_->Clicked, [] { Open(ScreenLink::UpgradeWisp); });
    for (const DungeonArea& area : DungeonContext::Instance()->ShownDungeon().areas) {
      if (area.IsUnlocked()) AddRow(area);
    }
  }
  ShowRates();
}

void DungeonStatisticsScreen::ShowRates() {
  const Dungeon& dungeon = DungeonContext::Instance()->ShownDungeon();
  const IncomeRates& rates = dungeon.GetRates();
  totalIncomeText_->SetText(Decimal(dungeon.GetIdleRewardPerMinute()));
  crystalConversionFactorText_->SetText(Decimal(dungeon.GetCashBoost()));
  const auto show = [&](LocalizableText& text, double rate, BottleneckType stage) {
    text.SetText(Decimal(rate));
    text.color = rates.GetBottleneckType() == stage ? bottleneckColor_ : Color();
  };
  show(*totalAreaProductionText_, rates.battles, BottleneckType::Battles);
  show(*wispTransportText_, rates.wisps, BottleneckType::Wisps);
  show(*crystalConversionText_, rates.crystal, BottleneckType::Crystal);
}

void DungeonStatisticsScreen::AddRow(const DungeonArea& area) {
  ReferenceHoldingObject& row = Templates::Instance()->Copy(areaStatTemplate_, *areaStatContainer_);
  row.GetComponent<LocalizableText>("areaName")->SetText(area.Name());
  row.GetComponent<LocalizableText>("levelText")->SetText(area.Level());
  Listen(row.GetComponent<StatefulButton>("button")->Clicked,
         [id = area.Id()] { Open(ScreenLink::UpgradeArea, {.id = id}); });
  rows_.push_back({&area, &row});
}

void DungeonStatisticsScreen::Update() {
  ShowRates();  // a boost may end at any moment
  for (const Row& row : rows_) {
    if (!row.view) continue;
    row.view->GetComponent<LocalizableText>("production")->SetText(Decimal(row.area->GetIncomePerMinute()));
    row.view->GetComponent<LocalizableText>("currentPile")->SetText(Decimal(row.area->Crystals()));
  }
}

void DungeonStatisticsScreen::Serialize(Archive& ar) {
  IScreen::Serialize(ar);
  ar("totalIncomeText", totalIncomeText_);
  ar("crystalConversionText", crystalConversionText_);
  ar("crystalConversionFactorText", crystalConversionFactorText_);
  ar("wispTransportText", wispTransportText_);
  ar("totalAreaProductionText", totalAreaProductionText_);
  ar("crystalBtn", crystalBtn_);
  ar("wispBtn", wispBtn_);
  ar("bottleneckColor", bottleneckColor_);
  ar("areaStatContainer", areaStatContainer_);
  ar("areaStatTemplate", areaStatTemplate_);
}

}  // namespace morvane::views
