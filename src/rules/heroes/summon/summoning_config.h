#pragma once
// Where new heroes come from: pools with prices, chances that grow with bad luck, and lists of heroes with tickets.
#include <optional>
#include <string>
#include <vector>

#include "foundation/content/asset_store.h"
#include "foundation/content/random_streak.h"
#include "gamestate/records/statistics.h"
#include "rules/battle/config/hero_config.h"

namespace morvane::views {
class SummonHeroCardV2;
class SummoningChancePopup;
}  // namespace morvane::views

namespace morvane::rules {

// How a summon is paid. Ancient coins only buy the heroes of the labyrinth's shop.
enum class SummonType : int32_t { Scroll, Gems, HeroDust, AncientCoin };

struct SummonPoolHeroListAsset final : Asset {
  struct SummoningHeroItem {
    AssetRef<HeroConfig> heroConfig;
    int32_t tickets = 1;
    void Serialize(Archive& ar);
  };
  std::vector<SummoningHeroItem> heroList;

  const HeroConfig* RollRandom(Random& random) const;  // null when there is nobody
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct SummoningPoolConfig final : Asset {
  std::string id;
  float commonChance = 0;  // as the player is told; the next ones too
  float rareChance = 0;
  float epicChance = 0;
  int32_t shardCostX1 = 0;  // in scrolls
  int32_t gemCostX1 = 0;
  int32_t heroDustX1 = 0;
  TemplateRef<views::SummonHeroCardV2> summonHeroCard;
  TemplateRef<views::SummoningChancePopup> infoPopup;

  PseudoRandomBoolFn focusFn;      // whether a focus list is drawn from, if there is one
  PseudoRandomBoolFn focusEpicFn;  // whether that is the epic one
  PseudoRandomBoolFn rareOrHigherFn;
  PseudoRandomBoolFn epicFn;  // once it is rare or higher
  AssetRef<SummonPoolHeroListAsset> commonPool;
  AssetRef<SummonPoolHeroListAsset> rarePool;
  AssetRef<SummonPoolHeroListAsset> epicPool;
  AssetRef<SummonPoolHeroListAsset> focusRarePool;  // may be missing, like the next one
  AssetRef<SummonPoolHeroListAsset> focusEpicPool;
  std::vector<AssetRef<HeroConfig>> forcedHeroes;  // whom the first summons bring, one after the other

  int32_t GetCostX1(SummonType type) const;  // the server may change gems and dust

  // Which list is drawn from, by the streaks of this pool.
  const SummonPoolHeroListAsset* RollDraft(const RandomStateManager& streaks, Random& random) const;
  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

struct SummoningConfig final : Asset {
  AssetRef<SummoningPoolConfig> defaultPoolConfig;
  std::vector<AssetRef<SummoningPoolConfig>> dustSummoningConfigs;
  void Serialize(Archive& ar) override;
};

// For the content check: a hero whom no list of any pool holds would never be seen.
void CheckThatAllCanBeSummoned(const std::vector<AssetRef<HeroConfig>>& heroes, AssetStore& content);

}  // namespace morvane::rules
