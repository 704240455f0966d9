#pragma once
// All numbers of a hero, and what his gear adds to them.
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"
#include "views/heroes/roster/stat_row.h"

namespace morvane::views {

struct HeroStatsConfig {
  HeroRef heroData;
};

class HeroStatsScreen final : public CloseableScreen<HeroStatsConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;
  void AddRows(const HeroConfig& type);

  Part<StatRow> nameInfo_, factionInfo_, classTypeInfo_, armorTypeInfo_;
  Part<HeroCard> heroCard_;
  TemplateRef<StatRow> statEntryPrefab_;
  Part<SceneObject> container_;
  Color defaultValueColor_, improvedValueColor_, improvementValueColor_;
  Rows<StatRow> entries_;
};

}  // namespace morvane::views
