#pragma once
// Where the dungeon's money comes from, and which of the three stages holds it up.
#include <vector>

#include "rules/dungeon/economy/area.h"
#include "ui/controls/localizable_text.h"
#include "ui/controls/reference_holding_object.h"
#include "ui/screens/screen.h"

namespace morvane::views {

class DungeonStatisticsScreen final : public IScreen {
 public:
  void Serialize(Archive& ar) override;

 private:
  struct Row {
    const DungeonArea* area;
    Ref<ReferenceHoldingObject> view;
  };
  void OnShow(bool firstTime) override;
  void Update() override;
  void ShowRates();
  void AddRow(const DungeonArea& area);

  Part<LocalizableText> totalIncomeText_, crystalConversionText_, crystalConversionFactorText_, wispTransportText_,
      totalAreaProductionText_;
  Part<StatefulButton> crystalBtn_, wispBtn_;
  Color bottleneckColor_;
  Part<SceneObject> areaStatContainer_;
  TemplateRef<ReferenceHoldingObject> areaStatTemplate_;
  std::vector<Row> rows_;
};

}  // namespace morvane::views
