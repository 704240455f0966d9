#pragma once
// Artifacts stay with the player until the run ends. They change its battles, or what its helpful nodes give.
#include <span>
#include <string>
#include <vector>

#include "foundation/base/random.h"
#include "foundation/content/curve.h"
#include "foundation/text/text.h"
#include "rules/battle/modifiers/modifier.h"

namespace morvane::views {
class LabyrinthArtifactCard;
}

namespace morvane::rules {

enum class LabyrinthModifierType : int32_t { Unknown, HealNodeBonus, ResurrectNodeHealBonus, ResurrectNodeCountBonus };
EnumNames NamesOf(LabyrinthModifierType);

struct LabyrinthModifier {
  LabyrinthModifierType type = LabyrinthModifierType::Unknown;
  float bonus = 0;  // a share of a hero's health, or a number of heroes
  void Serialize(Archive& ar);
};

// 0.53 is "53", and 0.999 is not yet "100".
std::string PercentText(float share);

struct LabyrinthArtifactConfig final : Asset {
  enum class Rarity : int32_t { Common, Rare, Epic };

  std::string artifactId;
  LocalizableTextProperty header;
  LocalizableTextProperty desc;  // with the placeholders of its modifiers, "##bonusPercentage##" and "##bonusCount##"
  PictureRef sprite;
  Rarity rarityType = Rarity::Common;
  std::vector<AssetRef<AbstractBattleModifierConfig>> battleModifiers;
  std::vector<LabyrinthModifier> labyrinthModifiers;

  std::string Desc(const BattleTables& tables) const;
  float GetBonus(LabyrinthModifierType type) const;
  void Serialize(Archive& ar) override;
};
EnumNames NamesOf(LabyrinthArtifactConfig::Rarity);

// The catalogue.
struct LabyrinthArtifactsConfig final : Asset {
  using Ids = std::vector<std::string>;

  TemplateRef<views::LabyrinthArtifactCard> artifactUi_common, artifactUi_rare, artifactUi_epic;
  std::vector<AssetRef<LabyrinthArtifactConfig>> artifacts;
  BalancingBaseFn artifactRareChance;  // of each of the three offers, by floor

  const LabyrinthArtifactConfig* GetArtifactConfig(std::string_view artifactId) const;  // null when there is none
  // In their order, without those that the catalogue no longer has.
  std::vector<const LabyrinthArtifactConfig*> GetArtifactConfigs(const Ids& ids) const;
  TemplateRef<views::LabyrinthArtifactCard> GetCard(LabyrinthArtifactConfig::Rarity rarity) const;

  // Three different ones that are not owned yet, or all that are left.
  Ids RollRandomArtifacts(int32_t floorNumber, const Ids& owned, Random& random) const;  // rare, then common ones
  Ids RollRandomEpicArtifacts(const Ids& owned, Random& random) const;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  void Draw(Ids& offer, size_t count, std::initializer_list<LabyrinthArtifactConfig::Rarity> rarities, const Ids& owned,
            Random& random) const;
};

}  // namespace morvane::rules
