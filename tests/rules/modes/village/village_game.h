/*
 * Sets up a complete game in memory for the village tests, with files, clock and random numbers
 * under their control. Assets are read from disk once per process, and each test copies the
 * configurations it may change. The rules are built over those copies and over the database of a
 * running game. Tests put state in through transactions and read it back from the live database.
 */
#pragma once
// A player with a small village, whose configuration a test may change at any time.
#include <gtest/gtest.h>

#include "../../../gamestate/running_game.h"
#include "foundation/classes.h"
#include "foundation/content/asset_store.h"
#include "foundation/ports.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/village.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"
#include "rules/modes/classes.h"
#include "rules/modes/labyrinth/shop/labyrinth_shop.h"
#include "rules/modes/village/hunt/hunt.h"
#include "rules/modes/village/siege/siege.h"

namespace morvane::rules {

// The store is built at the first call and shared by all tests in the process, so they should copy
// what they want to change. Its folders are relative, so the tests must run from the directory
// that contains them.
inline AssetStore& SmallVillage() {
  static AssetStore& village = *[] {
    static AssetStore store;
    for (const AssetClasses table :
         {FoundationAssets(), GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets(), ModeAssets()}) {
      store.AddClasses(table);
    }
    store.AddFolder("tests/rules/dungeon/world");
    store.AddFolder("tests/rules/modes/village");
    store.Read();
    return &store;
  }();
  return village;
}

struct VillageGame : testing::Test {
  struct Events final : Telemetry {
    void TrackEvent(std::string_view name, float) override { names.emplace_back(name); }
    std::vector<std::string> names;
  };

  VillageGame() {
    config.Add(siegeConfig);
    config.Add(huntConfig);
    config.Add(shopConfig);
    // The rules are built after the configurations are added. Members of a derived fixture are
    // initialized after this constructor, so they can already use the game.
    game.emplace(config, db, clock, random);
    Apply(InitGameTransaction{.installDate = Now(), .installVersion = "1.0.0"});
  }

  int32_t Now() const { return ToUnixtime(clock.UtcNow()); }
  // ASSERT_TRUE returns from the function it stands in, which is why this one is void; the calling
  // test goes on after a failure.
  void Apply(Transaction transaction) { ASSERT_TRUE(db.ApplyTransaction(std::move(transaction))); }
  void Give(RewardsContainer gift) { Apply(TutorialSetIdWithRewardTransaction_v2{random.Guid(), "", gift}); }
  void GiveGems(int32_t amount) { Give({.hardCurrencyRewards = {{HardCurrencyType::Gems, amount}}}); }
  // Lets the next file operation fail, and those after it.
  void FillDisk() { files.failAt = files.steps; }
  const InventoryCurrencies& Wallet() const { return db.Live().inventory.currencies; }
  double Xp() const { return Wallet().GetCurrency(InventoryCurrencyType::XP); }
  int32_t Gems() const { return Wallet().GetHardCurrency(HardCurrencyType::Gems); }

  VillageSiegeConfig siegeConfig = *SmallVillage().Find<VillageSiegeConfig>("siege");
  VillageSiegeHuntConfig huntConfig = *SmallVillage().Find<VillageSiegeHuntConfig>("hunts");
  LabyrinthShopConfig shopConfig;
  MainConfig config = *SmallVillage().Find<MainConfig>("village_config");
  MemoryFiles files;
  SecretStore secrets;
  ManualClock clock;
  Random random{1};
  Events events;
  // Needs files and secrets, so it is declared after them, and db, which refers into it, comes
  // next.
  RunningGame running{files, secrets};
  TransactionDBManager& db = running.db;
  std::optional<GameRules> game;
};

}  // namespace morvane::rules
