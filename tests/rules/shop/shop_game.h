#pragma once
// A player in the small world of the dungeon's tests, with videos and offers that each test may change.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "../../gamestate/running_game.h"
#include "foundation/base/log.h"
#include "foundation/classes.h"
#include "foundation/ports.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/progress.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"
#include "rules/heroes/roster/hero_management_config.h"
#include "rules/shop/classes.h"
#include "rules/shop/videos/ad_scheduler.h"

namespace morvane::rules {

inline AssetStore& SmallWorld() {
  static AssetStore& world = *[] {
    static AssetStore store;
    for (const AssetClasses table :
         {FoundationAssets(), GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets()}) {
      store.AddClasses(table);
    }
    store.AddFolder("tests/rules/dungeon/world");
    store.Read();
    return &store;
  }();
  return world;
}

struct ShopGame : testing::Test {
  ShopGame() {
    scripts.AddConditions(ShopConditions());
    for (size_t i = 0; i < bubbles.size(); ++i) {
      AdBubbleConfig& bubble = bubbles[i];
      bubble.adBubbleType = static_cast<AdBubbleType>(i + 1);
      bubble.placementId = NameOf(bubble.adBubbleType);
      bubble.startOffset.seconds = 10;
      bubble.waitTime.seconds = 60;
      if (i >= 3) bubble.sessionBoostReward = config.Get<AdBoostConfig>().timedSessionAdBoostConfig.at(i - 3);
      ads.adBubbleConfigList.emplace_back(&bubble);
    }
    config.Add(ads);
    Start();
    Apply(
        InitGameTransaction{.installDate = ToUnixtime(clock.UtcNow()), .installVersion = "1.0.0", .startingCash = 100});
  }
  ~ShopGame() override { SetLogSink(logSink); }

  // Also after a kill: what is not stored is gone.
  void Start() {
    files.failAt = 0;
    delvehold.reset();
    files.failAt = -1;
    rules.reset();
    running.emplace(files, secrets);
    rules.emplace(config, db(), clock, random);
    schedules.emplace(files, clock);
  }
  Dungeon& Enter() {
    delvehold.emplace(*rules, [] { return SmallWorld().Find<HeroConfig>("fighter"); });
    EXPECT_TRUE(delvehold->LoadDungeon(*rules->Find("location_01", "dungeon_01")));
    delvehold->OnSceneLoaded();
    delvehold->HandleOfflineTime(false);
    return *delvehold->Current();
  }
  void Apply(Transaction transaction) { EXPECT_TRUE(db().ApplyTransaction(std::move(transaction))); }

  TransactionDBManager& db() { return running->db; }
  const GameDatabase& Live() { return db().Live(); }
  AdBubbleConfig& Bubble(AdBubbleType type) { return bubbles.at(static_cast<size_t>(type) - 1); }
  int32_t Gems() { return Live().inventory.currencies.GetHardCurrency(HardCurrencyType::Gems); }

  std::vector<std::string> log;
  LogSink logSink = SetLogSink([this](LogSeverity, std::string_view line) { log.emplace_back(line); });
  MemoryFiles files;
  SecretStore secrets;
  ManualClock clock;
  Random random{1};
  RemoteValues remote;
  ScriptClasses scripts;
  std::array<AdBubbleConfig, 6> bubbles;
  AdConfig ads;
  AdRewardCalculationConfig& formulas = ads.adRewardCalculationConfig;
  MainConfig config = *ChooseMainConfig(SmallWorld());
  std::optional<RunningGame> running;
  std::optional<GameRules> rules;
  std::optional<AdScheduleManager> schedules;
  std::optional<ActiveDelvehold> delvehold;
};

}  // namespace morvane::rules
