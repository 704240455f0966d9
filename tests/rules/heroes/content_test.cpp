// The heroes, gear and pools that players get.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/classes.h"
#include "foundation/content/main_config.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/heroes.h"
#include "rules/battle/classes.h"
#include "rules/heroes/characters.h"
#include "rules/heroes/classes.h"
#include "rules/heroes/gear/gear_drops.h"
#include "rules/heroes/summon/summoning_config.h"

namespace morvane::rules {

struct HeroContentTest : testing::Test {
  HeroContentTest() {
    store.AddClasses(FoundationAssets());
    store.AddClasses(GamestateAssets());
    store.AddClasses(BattleAssets());
    store.AddClasses(HeroAssets());
    store.AddFolder("content");
    store.Read();
    config = ChooseMainConfig(store);
  }
  Random random{1};
  AssetStore store;
  const MainConfig* config = nullptr;
};

TEST_F(HeroContentTest, HasNoMistakes) {
  store.Check();
  EXPECT_THAT(store.problems.Lines(), testing::IsEmpty());
}

TEST_F(HeroContentTest, EveryHeroCanWearSomethingInEverySlot) {
  for (const AssetRef<HeroConfig>& hero : config->Get<Characters>().characterConfigList) {
    for (const GearSlotType slot : kGearSlots) {
      for (const GearRarityConfig& rarity : config->Get<GearMainConfig>().gearRarityConfig) {
        const bool fits = std::ranges::any_of(config->Get<GearMainConfig>().gearItemConfig, [&](const auto& item) {
          return item->slot == slot && item->rarity == rarity.rarity && hero->CanWear(*item);
        });
        EXPECT_TRUE(fits) << hero->name << " has no " << NameOf(rarity.rarity) << " " << NameOf(slot);
      }
    }
  }
}

TEST_F(HeroContentTest, PoolsKeepWhatTheyPromise) {
  for (const SummoningPoolConfig* pool : store.All<SummoningPoolConfig>()) {
    GameDatabase db;
    std::map<Rarity, int> drawn;
    constexpr int kCount = 100'000;
    for (int i = 0; i < kCount; ++i) {
      const HeroConfig& hero = *pool->RollDraft(db.statistics.random, random)->RollRandom(random);
      ++drawn[hero.baseRarity];
      HeroSummonTransaction_v4 summon;
      summon.poolId = pool->id;
      summon.heroes = {HeroData("always the same", hero.heroId, 1, hero.baseRarity)};
      summon.Apply(db);
    }
    EXPECT_NEAR(drawn[Rarity::Common], kCount * pool->commonChance, kCount / 200) << pool->id;
    EXPECT_NEAR(drawn[Rarity::Rare], kCount * pool->rareChance, kCount / 200) << pool->id;
    EXPECT_NEAR(drawn[Rarity::Epic], kCount * pool->epicChance, kCount / 200) << pool->id;
  }
}

}  // namespace morvane::rules
