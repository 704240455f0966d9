#pragma once
// What is known about an item, in the blocks that the gear screens put together. Its card stands in `views/common`.
#include "rules/heroes/gear/gear_manager.h"
#include "ui/controls/rows.h"
#include "views/heroes/roster/hero_widgets.h"
#include "views/heroes/roster/stat_row.h"

namespace morvane::views {

// Its name, and what it is: "Epic+ / Weapon".
class GearHeader final : public Component {
 public:
  void OnShow(const GearRef& item);
  void Serialize(Archive& ar) override;

 private:
  Part<LocalizableText> gearName_, gearType_;
};

class GearEnchantmentView final : public Component {
 public:
  void OnShow(const GearData& item, bool showNames);
  void OnHide() { rows_.Clear(); }
  void Serialize(Archive& ar) override;

 private:
  Part<SceneObject> notEnchantedOverlay_, enchantedOverlay_, container_;
  TemplateRef<StatRow> enchantmentViewPrefab_;
  Rows<StatRow> rows_;
};

// What it adds to the hero who wears it, perhaps compared with what another one adds.
class GearStatsUi final : public Component {
 public:
  void OnShow(const GearRef& item);
  void OnHide();
  void ShowCompare(const GearData& other);
  void Serialize(Archive& ar) override;

 private:
  struct Entry {
    HeroAttributeType attribute;
    Ref<StatRow> row;
    bool isOwn;  // false for what only the other item has
  };
  StatRow* AddRow(HeroAttributeType attribute, const std::string& value, bool isOwn);

  Part<GearEnchantmentView> enchantmentView_;
  TemplateRef<StatRow> statEntryPrefab_;
  Part<SceneObject> container_;
  std::vector<Entry> entries_;
  GearRef gearData_;
};

// Who wears it. Not there when nobody does.
class GearOwnerView final : public Component {
 public:
  void OnShow(const GearData& item);
  void Serialize(Archive& ar) override { ar("portrait", portrait_); }

 private:
  Part<HeroPortrait> portrait_;
};

// A hero who could wear it, and how much stronger or weaker it is than what he wears there now.
class GearWearer final : public Component {
 public:
  void Show(const HeroData& hero, double difference);
  void Serialize(Archive& ar) override;

 private:
  Part<HeroPortrait> portrait_;
  Part<LocalizableText> stronger_, weaker_, even_;
};

// Which of the player's heroes could wear it.
class GearCanBeEquippedView final : public Component {
 public:
  void OnShow(const GearData& item);
  void OnHide() { views_.Clear(); }
  void Serialize(Archive& ar) override;

 private:
  TemplateRef<GearWearer> portraitPrefab_;
  Part<SceneObject> container_, noneAvailable_, allAvailable_;
  Rows<GearWearer> views_;
};

// How its numbers change by a level, or by refining it.
class GearUpgradeStatsUi final : public Component {
 public:
  void OnShow_LevelUp(const GearData& item);
  void OnShow_Refine(const GearData& item);
  void OnHide() { entries_.Clear(); }
  void Serialize(Archive& ar) override;

 private:
  struct Version {
    int32_t level;
    bool isRefined;
  };
  void ShowChange(const GearData& item, Version before, Version after);

  TemplateRef<StatRow> statUpgradeEntryPrefab_;
  Part<SceneObject> container_;
  Part<StatRow> rarity_, maxLevel_;
  Part<LocalizableText> refineStatIncrease_;
  Rows<StatRow> entries_;
};

}  // namespace morvane::views
