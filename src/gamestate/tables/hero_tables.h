#pragma once
// What rarities, classes, factions, attributes and kinds of damage look like, and the numbers that hang on them.
#include <string>
#include <vector>

#include "foundation/text/text.h"
#include "gamestate/tables/hero_types.h"

namespace morvane::ui {
class IScreen;
}

namespace morvane::gamestate {

struct HeroRarityConfig {
  LocalizableTextProperty name;
  Rarity baseRarity = Rarity::Unknown;     // the rarity that this describes
  Rarity maximumRarity = Rarity::Unknown;  // where fusing ends for a hero whose kind begins with it
  PictureRef icon;
  PictureRef headerSprite;
  PictureRef battleFrame;
  PictureRef cardFrame;
  Color color;
  int32_t maxLevel = 0;  // of a hero
  void Serialize(Archive& ar);
};

struct HeroClassTypeConfig {
  LocalizableTextProperty name;
  HeroClassType heroClassType = HeroClassType::Unknown;
  PictureRef icon;
  PictureRef powerIcon;  // stands before the power of a hero
  Color color;
  TemplateRef<ui::IScreen> infoScreen;
  void Serialize(Archive& ar);
};

struct FactionConfig {
  struct AdvantageInfo {
    Faction faction = Faction::None;
    double damageMultiplier = 1;
    void Serialize(Archive& ar);
  };
  Faction faction = Faction::None;
  LocalizableTextProperty name;
  PictureRef icon;
  std::vector<AdvantageInfo> advantageList;

  double GetDamageBonus(Faction target) const;
  void Serialize(Archive& ar);
};

struct HeroAttributeConfig {
  HeroAttributeType type = HeroAttributeType::Unknown;
  LocalizableTextProperty name;
  PictureRef sprite;
  bool isPercentageValue = false;
  bool isInversedValue = false;
  double attributeDisplayOffset = 0;
  bool clampValue = false;
  double minValue = 0;
  double maxValue = 0;

  double Clamp(double value) const;
  std::string FormattedValueString(double value, bool displaySuffix) const;
  std::string FormattedValueModificationString(double value, bool displayAsDelta, bool displaySign, bool displaySuffix,
                                               bool forcePercentage) const;
  void Serialize(Archive& ar);
};

struct DamageTypeConfig {
  DamageType type = DamageType::Unknown;
  PictureRef icon;
  void Serialize(Archive& ar);
};

struct HeroTables final : Asset {
  std::vector<HeroRarityConfig> rarities;
  std::vector<HeroClassTypeConfig> classes;
  std::vector<FactionConfig> factions;
  std::vector<HeroAttributeConfig> attributes;
  std::vector<DamageTypeConfig> damageTypes;

  // The first entry that fits, or null. A missing rarity or damage type is logged.
  const HeroRarityConfig* GetConfig(Rarity rarity) const;
  const HeroClassTypeConfig* GetConfig(HeroClassType heroClass) const;
  const FactionConfig* GetConfig(Faction faction) const;
  const HeroAttributeConfig* GetConfig(HeroAttributeType type) const;
  const DamageTypeConfig* GetConfig(DamageType type) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::gamestate
