#pragma once
// The kinds of fighters: the player's heroes, enemies, and the helpers of both.
#include <cstdint>
#include <span>
#include <string>
#include <vector>

#include "foundation/content/curve.h"
#include "foundation/text/text.h"
#include "gamestate/records/hero_data.h"
#include "rules/battle/config/battle_tables.h"

namespace morvane::views {
class BattleEntityViewConfigV2;
}

namespace morvane::rules {

class AttributeManager;
class BattleEntity;
class BattleSimulation;
struct AbstractAction;
struct AttackAction;
struct MoveAction;

// How a number grows with level and rarity.
struct HeroStat {
  std::vector<FnLevelEntry> overrides;  // of single levels; only the rarity multiplies them
  double baseValue = 0;
  double growthPercent = 0;  // hundredths that each level above 1 adds
  AssetRef<FnMultiplierListAsset> multiplier;

  double GetValue(Rarity rarity, int32_t level) const;
  void Serialize(Archive& ar);
};

struct HeroBalancing {
  double criticalChance = 0;
  double dodgePercentage = 0;
  HeroStat maxHp;
  HeroStat strength;
  HeroStat defense;     // against physical damage
  HeroStat resilience;  // against magical damage

  double GetMaxHp(const HeroData& hero) const;
  double GetStrength(const HeroData& hero) const;
  double GetDefensePhysical(const HeroData& hero) const;
  double GetDefenseMagical(const HeroData& hero) const;
  void Serialize(Archive& ar);
};

enum class FilterOptionTag : int32_t {
  Unknown,
  Forest,
  Beach,
  DarkForest,
  Wasteland,
  FreshWater,
  PlayerHero = 100,
  PlayerHeroSubEntity,
  IdleHero,
  TutorialEnemy,
  LabyrinthBoss = 200,
  LabyrinthThief,
  Dungeon1 = 300,
  Dungeon2,
  Dungeon3,
  Dungeon4,
  Dungeon5,
  Dungeon6,
  Dungeon7,
  Dungeon8,
  Dungeon9,
  Dungeon10,
  Dungeon11,
  Dungeon12,
};
EnumNames NamesOf(FilterOptionTag);

// Where a type may appear as an enemy, and how rare it is there.
struct HeroFilterOptions {
  struct RarityAppearance {
    Rarity rarity = Rarity::Unknown;
    int32_t startLevel = 0;
    int32_t endLevel = 0;  // the first level without it

    bool IsWithinLevel(int32_t level) const { return startLevel <= level && level < endLevel; }
    void Serialize(Archive& ar);
  };
  std::vector<FilterOptionTag> tagList;
  std::vector<RarityAppearance> rarityList;

  bool HasAnyTag(std::span<const FilterOptionTag> tags) const;
  void Check(Problems& problems) const;
  void Serialize(Archive& ar);
};

struct HeroConfig final : Asset {
  std::string heroId;  // stored with every hero: never changes
  LocalizableTextProperty displayName;
  HeroClassType classType = HeroClassType::Unknown;
  Rarity baseRarity = Rarity::Unknown;
  Faction faction = Faction::None;
  AssetRef<AttackAction> defaultAttack;
  AssetRef<AbstractAction> specialAttack;  // may be missing
  AssetRef<MoveAction> moveAction;
  HeroBalancing balancing;
  TemplateRef<views::BattleEntityViewConfigV2> modelReference;
  PictureRef portraitSprite;
  HeroFilterOptions filterOptions;

  double GetPower(const HeroData& hero, const BattleTables& tables) const;  // with the gear that it wears
  double GetPower(const AttributeManager& attributes) const;
  int32_t GetRequiredActionPoints() const;         // of the special
  bool CanWear(const GearItemConfig& gear) const;  // weapons belong to a class, armour to a weight
  // A text about the hero, with its name and the numbers of its special.
  std::string FillDescriptionPlaceholder(std::string text, const HeroData& hero, const BattleTables& tables) const;
  // The first that the fighter can do now: the special, if it is allowed, the attack, a step. Null when none.
  const AbstractAction* ChooseAction(const BattleSimulation& battle, const BattleEntity& entity,
                                     bool allowSpecial) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
