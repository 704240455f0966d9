#pragma once
// All numbers of a hero, and what his gear adds to them.
#include "ui/controls/rows.h"
#include "ui/screens/screen.h"
#include "views/common/cards/hero_card.h"
#include "views/heroes/roster/stat_row.h"

namespace morvane::views {

// A row for each of them.
class HeroStatList final : public Component {
 public:
  void Show(const HeroData& hero);
  void Serialize(Archive& ar) override;

 private:
  TemplateRef<StatRow> statEntryPrefab_;
  Color defaultValueColor_, improvedValueColor_, improvementValueColor_;
  Rows<StatRow> entries_;
};

struct HeroStatsConfig {
  HeroRef heroData;
};

class HeroStatsScreen final : public CloseableScreen<HeroStatsConfig> {
 public:
  void Serialize(Archive& ar) override;

 private:
  void OnShow(bool firstTime) override;
  void OnHide(bool lastTime) override;

  Part<StatRow> nameInfo_, factionInfo_, classTypeInfo_, armorTypeInfo_;
  Part<HeroCard> heroCard_;
  Part<HeroStatList> container_;
};

}  // namespace morvane::views
