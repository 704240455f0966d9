#pragma once
// What the labyrinth's shop sells: heroes for ancient coins, bundles for gems.
#include <string>
#include <vector>

#include "foundation/text/text.h"
#include "gamestate/rewards/reward_config.h"
#include "rules/heroes/summon/summoning_config.h"

namespace morvane::rules {

// One offer. How often it was bought is stored under its id.
struct LabyrinthShopBaseItem : Asset {
  std::string itemId;
  int32_t ancientCoinCost = 0;
  int32_t gemCost = 0;
  int32_t stockSize = 1;  // until the stock is renewed
  LocalizableTextProperty headerText, descriptionText;
  PictureRef sprite;

  virtual const std::string& HeaderText() const { return headerText.LocalizedText(); }
  virtual PictureRef Image() const { return sprite; }
  virtual Rarity FrameRarity() const { return Rarity::Unknown; }  // where the player knows whom he gets
  void Serialize(Archive& ar) override;
};

struct LabyrinthShopItemReward final : LabyrinthShopBaseItem {
  AssetRef<RewardConfig> reward;

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct LabyrinthShopHeroItem : LabyrinthShopBaseItem {
  virtual const HeroConfig* ChooseHero(Random& random) const = 0;  // null when there is nobody
  void Check(Problems& problems) const override;
};

// Anybody of a list.
struct LabyrinthShopSummonPoolItem final : LabyrinthShopHeroItem {
  AssetRef<SummonPoolHeroListAsset> summoningPoolHeroList;

  const HeroConfig* ChooseHero(Random& random) const override;
  void Serialize(Archive& ar) override;
};

struct LabyrinthShopSummonSpecificItem final : LabyrinthShopHeroItem {
  AssetRef<HeroConfig> heroConfig;

  const std::string& HeaderText() const override { return heroConfig->displayName.LocalizedText(); }
  PictureRef Image() const override { return heroConfig->portraitSprite; }
  Rarity FrameRarity() const override { return heroConfig->baseRarity; }
  const HeroConfig* ChooseHero(Random&) const override { return heroConfig.Get(); }
  void Serialize(Archive& ar) override;
};

// A section of the main configuration.
struct LabyrinthShopConfig final : Asset {
  int32_t numberOfDaysUntilReset = 7;
  int32_t restockGemCost = 0;
  std::vector<AssetRef<LabyrinthShopBaseItem>> offers;  // in the order of the shelves

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

}  // namespace morvane::rules
