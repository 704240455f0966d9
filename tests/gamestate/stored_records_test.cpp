// What stands on disk is fixed for ever: old games have written it, and the server reads it.
#include <gtest/gtest.h>

#include "foundation/storage/binary_archive.h"
#include "foundation/storage/json_archive.h"
#include "gamestate/records/game_database.h"
#include "raw.h"

using namespace morvane::gamestate;

namespace {

// A field or several, and what stands for them when an older version did not have them yet.
struct Field {
  int32_t since;
  Bytes stored;
  Bytes empty;
};

// Reads every version, writes it back as the newest one, and refuses what is cut off, older or newer.
template <class T>
void ExpectFormat(const std::vector<Field>& fields) {
  const int32_t newest = fields.back().since;
  for (int32_t version = 0; version <= newest + 1; ++version) {
    SCOPED_TRACE(version);
    Bytes stored = Raw(version);
    Bytes written = Raw(newest);
    for (const Field& field : fields) {
      if (field.since <= version) stored.Add(field.stored);
      written.Add(field.since <= version ? field.stored : field.empty);
    }
    T record;
    if (version == 0 || version > newest) {
      EXPECT_FALSE(FromBytes(stored.text, record));
      continue;
    }
    ASSERT_TRUE(FromBytes(stored.text, record));
    EXPECT_EQ(ToBytes(record), written.text);
    for (size_t size = 0; size < stored.text.size(); ++size) {
      T broken;
      ASSERT_FALSE(FromBytes(std::string_view(stored.text).substr(0, size), broken)) << size;
    }
  }
}

const Bytes kHero = Raw(2, "hero-1", "drummer", 12, 3, 1, 1, 1, "gear-1");  // wears a weapon
const Bytes kGear = Raw(1, "gear-1", "sword", 5, true, 1, 2, 2, 0.25, 3, 4);
const Bytes kNoRewards = Raw(5, 0, 0, 0, 0, 0, 0, 0);

TEST(StoredRecords, Statistics) {
  ExpectFormat<Statistics>({
      {1, Raw("token"), {}},
      {1, Raw(1, "1.2", std::nullopt, "desktop", "MV_0", 1700000000), {}},  // meta
      {1, Raw(1, 2, "welcome", "first_battle"), {}},                        // tutorial
      {1, Raw(1, 1, 1, "pool_Rare", 4), {}},                                // random
      {1, Raw(1, 2, 3, 1700000100), {}},                                    // siege
      {2, Raw(1, 1, 1, "quest_1", 0.5, true), Raw(1, 0)},                   // quests
      {3, Raw(1, 1, "message"), Raw(1, 0)},                                 // messages
      {4, Raw(1, 86400, 2), Raw(1, 0, 0)},                                  // free gems
      {5, Raw(1, 1700000000, 3), Raw(1, 0, 0)},                             // watch boost
      {6, Raw(1, 1, 1, "offer", 100, 0), Raw(1, 0)},                        // timed events
      {7, Raw(1, 1, 1, "hunt", 7), Raw(1, 0)},                              // hunts
      {8, Raw(1, true, 1, 1, "0", "gear_current_Crude", 1, 0, 1, 1, 4, 50, 0, kNoRewards, 1, 10, 1700006400),
       Raw(1, false, 0, 0)},  // gear shop
  });
}

TEST(StoredRecords, Inventory) {
  const Bytes purchase = Raw(1, "gems_1", "store-1", 1700000000);
  ExpectFormat<Inventory>({
      {1, Raw(std::nullopt), {}},
      {1, Raw(2, 1, kHero, 2, "hero-1", "<empty>", 1, "drummer"), {}},
      {1, Raw(3, Raw(1, 2, 1, 4, 100, 1, 1, 2), Raw(1, 1, 1, 1, 5.5), Raw(1, 0), Raw(1, 0), Raw(1, 0)), {}},
      {1, Raw(1, 1, 1, 2, 100, 200), {}},
      {2, Raw(1, 0, 1, purchase), Raw(1, 0, 0)},
      {3, Raw(1, 1, kGear), Raw(1, 0)},
  });
  ExpectFormat<InventoryHeroes>({{1, Raw(1, kHero, 1, "hero-1"), {}}, {2, Raw(1, "drummer"), Raw(0)}});
  ExpectFormat<InventoryCurrencies>({
      {1, Raw(1, 1, 1, 100, 7), {}},        // items
      {1, Raw(1, 1, 1, 2, 2.5), {}},        // currencies
      {2, Raw(1, 1, 1, 1, 30), Raw(1, 0)},  // gems
      {3, Raw(1, 1, 1, 1, 4.5), Raw(1, 0)},
      {3, Raw(1, 1, 1, 1, 1700000000), Raw(1, 0)},
  });
}

TEST(StoredRecords, Locations) {
  ExpectFormat<LocationDungeon>({
      {1, Raw("dungeon_01", 1700000000), {}},
      {1, Raw(1, 1, 1, 1, 99.5), {}},                 // currencies
      {1, Raw(1, 2, "area_01", 12, 2, 3.5), {}},      // areas
      {2, Raw(1, 2, 1, 2, 4, 1, 1, 3), Raw(1, 0)},    // buildings
      {3, Raw(1, 5, 2, 1, 4), Raw(1, 0, 0)},          // adventure
      {4, Raw(1, 1, 1, "path", 6, 1, 2), Raw(1, 0)},  // its paths
  });
  ExpectFormat<LocationDungeonArea>({{1, Raw("area_01", 12, 2), {}}, {2, Raw(3.5), Raw(0.0)}});
  ExpectFormat<Locations>({{1, Raw("token", 1, 1, "location_01", 0), {}}});
}

TEST(StoredRecords, Labyrinth) {
  const Bytes wave = Raw(1, 1, 1, "enemy-1", "rat", 1, 8, true);
  const Bytes node = Raw(1, "node_1", 1, wave, 1, "amulet");
  const Bytes floor = Raw(1, true, 1, node, 2, "start", "node_1", 1, true, 3);
  const Bytes run = Raw(1, "labyrinth_01", true, 1700000000, 1, 1, "hero-1", 0.5f, 2, floor, 1, 10.5f, 3.f, 4.f,
                        Raw(1, 1, "amulet", 2, 1, kHero, 0, 0));
  ExpectFormat<Labyrinth>({{1, Raw("token", 1, run, 1, true, 1, 1, "coin", 2, 1700000000), {}}});
}

TEST(StoredRecords, RewardsAndCosts) {
  ExpectFormat<RewardsContainer>({
      {1, Raw(1, 1, 1, 10.0, 15.0), {}},
      {1, Raw(1, 1, 4, 50), {}},
      {1, Raw(1, 1, "location_01", "dungeon_01", 5.0, 6.0, 1), {}},  // the type comes last
      {2, Raw(1, 1, 1, 3), Raw(0)},
      {3, Raw(1, kHero), Raw(0)},
      {4, Raw(1, 1, 1, 5.0, 7.5, 1700000000), Raw(0)},
      {5, Raw(1, kGear), Raw(0)},
  });
  ExpectFormat<CostsContainer>({{1, Raw(1, 1, 2, 10.0, 5.0, 1, 1, 4, 50, 1, 1, 1, 3), {}}});
  ExpectFormat<LabyrinthRewardsContainer>({{1, Raw(std::nullopt, 1, kHero, 2, "amulet", "ring"), {}}});
  ExpectFormat<HeroData>({{1, Raw("hero-1", "drummer", 12, 3), {}}, {2, Raw(1, 1, 4, "ring-1"), Raw(0)}});
}

TEST(StoredRecords, ANewDatabase) {
  const Bytes noHeroes = Raw(2, 0, 0, 0);
  const Bytes noAmounts = Raw(1, 0);
  const Bytes user = Raw(1, std::nullopt, "");
  const Bytes statistics =
      Raw(8, std::nullopt, Raw(1, std::nullopt, std::nullopt, std::nullopt, std::nullopt, 0), Raw(1, 0), Raw(1, 0),
          Raw(1, 0, 0, 0), Raw(1, 0), Raw(1, 0), Raw(1, 0, 0), Raw(1, 0, 0), Raw(1, 0), Raw(1, 0), Raw(1, false, 0, 0));
  const Bytes locations = Raw(1, std::nullopt, 0);
  const Bytes inventory = Raw(3, std::nullopt, noHeroes, 3, noAmounts, noAmounts, noAmounts, noAmounts, noAmounts,
                              Raw(1, 0), Raw(1, 0, 0), Raw(1, 0));
  const Bytes labyrinth = Raw(1, std::nullopt, 0, Raw(1, false, 0, 0));
  EXPECT_EQ(ToBytes(GameDatabase()), Raw(1, user, statistics, locations, inventory, labyrinth).text);

  // One part that a newer game has written makes all of it unreadable: it must not be written back.
  GameDatabase db;
  EXPECT_FALSE(FromBytes(Raw(1, user, statistics, locations, 99, inventory, labyrinth).text, db));
}

TEST(StoredRecords, ThePasswordLeavesTheFile) {
  SecretStore secrets;
  UserData user;
  ASSERT_TRUE(FromBytes(Raw(1, "player", "old secret").text, user));
  user.ExchangePassword(secrets, "v1");
  EXPECT_TRUE(user.HasCredentials());
  EXPECT_EQ(ToBytes(user), Raw(1, "player", "").text);

  UserData next;
  ASSERT_TRUE(FromBytes(ToBytes(user), next));
  EXPECT_FALSE(next.HasCredentials());
  next.ExchangePassword(secrets, "v1");
  EXPECT_EQ(next.password, "old secret");
}

TEST(StoredRecords, FromTheServer) {
  Statistics statistics;
  ASSERT_TRUE(FromJson(R"({
    "sequenceToken": "token", "gameVersion": "1.12.3", "v": {"h": 1, "l": -1, "u": 1},
    "tutorial": {"entries": ["welcome", "welcome", "first_battle"]},
    "random": {"states": [{"id": "pool", "lastSuccess": 3}]},
    "timedEvents": {"eventEntries": [{"id": "a", "startDate": 1, "endDate": 0}, {"id": "a", "startDate": 2}]},
    "somethingNew": [1]})",
                       statistics));
  EXPECT_EQ(statistics.sequenceToken, "token");
  EXPECT_EQ(statistics.GameVersion(), (std::vector{1, 12, 3}));
  EXPECT_EQ(statistics.databaseVersion, 0x1FFFFFFFFu);
  EXPECT_TRUE(statistics.tutorial.ContainsId("first_battle"));
  EXPECT_EQ(statistics.random.GetState("pool").lastSuccess, 3);
  EXPECT_EQ(statistics.timedEvents.events.size(), 1u);
  EXPECT_EQ(statistics.timedEvents.GetEvent("a")->startDate, 1);  // the first of an id counts

  Inventory inventory;
  ASSERT_TRUE(FromJson(R"({
    "heroes": {"heroes": [{"id": "hero-1", "heroId": "drummer", "level": 4, "rarity": 3,
                           "gear": [{"slotType": 1, "gearId": "gear-1"}]}], "lastFormation": ["hero-1", "<Empty>"]},
    "currencies": {"itemInventory": {"entries": [{"key": 4, "value": 5}, {"key": 4, "value": 9}]},
                   "currencyInventory": {"entries": [{"key": 1, "value": 2.5}]}},
    "globalBoosts": {"boostEntries": [{"type": 1, "start": 1, "end": 2}, {"type": 1, "start": 3, "end": 4}]}})",
                       inventory));
  EXPECT_EQ(inventory.GameVersion(), (std::vector{0, 0, 0}));
  EXPECT_EQ(inventory.heroes.FindOwner("gear-1")->rarity, Rarity::Rare);
  EXPECT_EQ(inventory.currencies.GetItem(InventoryItemType::Gold), 5);
  EXPECT_EQ(inventory.currencies.GetCurrency(InventoryCurrencyType::XP), 2.5);
  EXPECT_EQ(inventory.globalBoosts.boosts.size(), 1u);
  EXPECT_EQ(inventory.globalBoosts.GetBoost(GlobalBoostType::Boost_Cash)->start, 1);
}

}  // namespace
