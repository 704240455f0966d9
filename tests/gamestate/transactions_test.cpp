#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "foundation/storage/json_archive.h"
#include "gamestate/transactions/adventure.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/gear.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/labyrinth.h"
#include "gamestate/transactions/old.h"
#include "gamestate/transactions/progress.h"
#include "gamestate/transactions/purchases.h"
#include "random_fields.h"
#include "raw.h"

using namespace morvane::gamestate;
using testing::ElementsAre;

namespace {

struct Quiet {
  LogSink before = SetLogSink([](LogSeverity, std::string_view) {});
  ~Quiet() { SetLogSink(before); }
};

// ---- all of them

TEST(Transactions, TheTableIsComplete) {
  const std::span<const TransactionType> types = AllTransactionTypes();
  ASSERT_EQ(types.size(), 85u);
  for (int32_t id = 1; id <= 85; ++id) {
    const TransactionType* type = FindTransactionType(id);
    ASSERT_EQ(type, &types[static_cast<size_t>(id - 1)]);
    EXPECT_EQ(FindTransactionType(type->name), type);
  }
}

// What an old log or the server gives back is what was done.
TEST(Transactions, EachOneSurvivesItsForms) {
  const Quiet quiet;
  GameDatabase live, replayed;
  for (uint32_t seed = 0; seed < 30; ++seed) {
    for (const TransactionType& type : AllTransactionTypes()) {
      SCOPED_TRACE(testing::Message() << type.name << ", seed " << seed);
      RandomFields fields(seed);
      Transaction transaction(type, fields);
      transaction.SetPreviousToken("before");
      const std::string bytes = ToBytes(transaction);
      Transaction read;
      ASSERT_TRUE(FromBytes(bytes, read));
      EXPECT_EQ(read.Id(), type.id);
      EXPECT_EQ(ToBytes(read), bytes);
      transaction.Apply(live, false);
      read.Apply(replayed, true);
      ASSERT_EQ(ToBytes(live), ToBytes(replayed));

      RandomFields jsonFields(seed, Archive::Form::Json);
      const std::optional<std::string> json = ToJson(Transaction(type, jsonFields));
      ASSERT_TRUE(json);
      EXPECT_EQ(json->find("{\"cmd\":" + std::to_string(type.id) + ",\"db\":"), 0u);
      ASSERT_TRUE(FromJson(*json, read)) << *json;
      EXPECT_EQ(ToJson(read), json);
    }
  }
}

TEST(Transactions, NoEntryAndNoStateCanStopTheGame) {
  const Quiet quiet;
  std::mt19937 random(1);
  int applied = 0;
  for (uint32_t seed = 0; seed < 40; ++seed) {
    GameDatabase game;
    RandomFields state(seed);
    game.Serialize(state);
    for (const TransactionType& type : AllTransactionTypes()) {
      RandomFields fields(seed);
      std::string bytes = ToBytes(Transaction(type, fields));
      const size_t header = bytes.size() / 3;
      for (int damage = 0; damage < 4; ++damage) {
        Transaction transaction;
        if (FromBytes(bytes, transaction)) {
          transaction.Apply(game, false);
          ++applied;
        }
        bytes[header + random() % (bytes.size() - header)] ^= static_cast<char>(1 << random() % 8);
      }
    }
  }
  EXPECT_GT(applied, 40 * 85);
}

// ---- what stands on disk and goes to the server is fixed for ever

Transaction Stamped(Transaction transaction) {
  transaction.databaseVersion = 5;
  transaction.timestamp = 638000000000000000;
  transaction.gameVersion = "1.0";
  transaction.buildHash = "abc";
  transaction.previousToken = "AA=";
  transaction.nextToken = "BB=";
  return transaction;
}
Bytes Header(int32_t id) { return Raw(id, uint64_t{5}, uint64_t{638000000000000000}, "1.0", "abc", "AA=", "BB="); }
std::string JsonHeader(const std::string& id) {
  return "{\"cmd\":" + id +
         R"(,"db":{"h":0,"l":5,"u":1},"ts":{"h":148545950,"l":-1498218496,"u":0},"gv":"1.0","gh":"abc","preTok":"AA=","seqTok":"BB=",)";
}
void ExpectForms(Transaction transaction, const Bytes& stored, const std::string& json) {
  transaction = Stamped(std::move(transaction));
  Bytes all = Header(transaction.Id());
  all.Add(stored);
  EXPECT_EQ(ToBytes(transaction), all.text);
  EXPECT_EQ(ToJson(transaction), JsonHeader(std::to_string(transaction.Id())) + json + "}");
}

const Bytes kTenGems = Raw(5, 0, 0, 0, 1, 1, 1, 10, 0, 0, 0);
const std::string kTenGemsJson = R"({"cr":[],"ir":[],"dr":[],"hcr":[{"ty":1,"am":10}],"her":[],"en":[],"gear":[]})";
RewardsContainer TenGems() {
  RewardsContainer rewards;
  rewards.AddReward(HardCurrencyAmount{HardCurrencyType::Gems, 10});
  return rewards;
}

TEST(Transactions, TheirFormsAreFixed) {
  ExpectForms(InitGameTransaction{1700000000, "1.0", "A", "MV_0", "desktop", 12.5},
              Raw(1700000000, "1.0", "A", "MV_0", "desktop"),
              R"("id":1700000000,"iv":"1.0","ab":"A","mv":"MV_0","pl":"desktop","sc":12.5)");

  ExpectForms(DungeonAreaUpgradeTransaction{"l", "d", "a", 7.5, 100, 3, 2}, Raw("l", "d", "a", 7.5, 100.0, 3, 2),
              R"("lid":"l","did":"d","aid":"a","co":7.5,"ba":100,"lv":3,"uc":2)");
  ExpectForms(
      DungeonCrystalUpgradeTransaction{.locationId = "l", .dungeonId = "d", .cost = 7.5, .balance = 100, .level = 3},
      Raw("l", "d", 7.5, 100.0, 3, 0), R"("lid":"l","did":"d","aid":"","co":7.5,"ba":100,"lv":3,"uc":0)");

  ExpectForms(
      DungeonEnterTransaction_v2{"l", "d", 5, 20, 1.5, 1700000000, {{"a", 0.5}, {"b", 2}}},
      Raw("l", "d", 5.0, 20.0, 1.5, 1700000000, 2, "a", 0.5, "b", 2.0),
      R"("lid":"l","did":"d","rew":5,"ba":20,"coba":1.5,"time":1700000000,"sn":[{"id":"a","bal":0.5},{"id":"b","bal":2}])");

  PremiumPurchaseTransaction_v3 purchase = {.storeId = 2, .timestamp = FromUnixtime(1700000000)};
  purchase.AddPurchase("t-1", "gems", "store.gems", false, TenGems());
  purchase.SetPrice("store.gems", 4.5f, "EUR");
  ExpectForms(
      purchase,
      Raw(2, uint64_t{638355968000000000}, 1, "gems", "store.gems", "t-1", "Consumable", 0, 0, false, kTenGems, 4.5f,
          "EUR", "store.gems"),
      R"("sid":2,"pu":[{"tid":"t-1","pid":"gems","spid":"store.gems","ty":"Consumable","st":0,"ex":0,"ar":false,"rew":)" +
          kTenGemsJson + R"(}],"time":1700000000,"tc":"EUR","tp":4.5,"tpid":"store.gems")");

  ExpectForms(
      DungeonAreaBattleTransaction_v3{"l", "d", "a", 4, TenGems(), {"won"}, {"lost"}},
      Raw("l", "d", "a", 4, 1, "won", 1, "lost", kTenGems),
      R"("lid":"l","did":"d","aid":"a","lv":4,"rew":)" + kTenGemsJson + R"(,"rngRes":["won"],"rngInc":["lost"])");

  CostsContainer costs;
  costs.AddCosts(ItemAmount{InventoryItemType::Gold, 3});
  ExpectForms(GearShopPurchaseTransaction{"0", costs, TenGems()}, Raw("0", 1, 0, 1, 1, 4, 3, 0, kTenGems),
              R"("itemId":"0","costs":{"cur":[],"it":[{"ty":4,"am":3}],"hc":[]},"rewards":)" + kTenGemsJson);

  // Both lists go out empty: the log, from which it is sent, does not hold them.
  ExpectForms(
      DungeonAdventureBattleTransaction_v3{"l", "d", "p", 4}, Raw("l", "d", "p", 4, Raw(5, 0, 0, 0, 0, 0, 0, 0)),
      R"("lid":"l","did":"d","pid":"p","poi":4,"rew":{"cr":[],"ir":[],"dr":[],"hcr":[],"her":[],"en":[],"gear":[]},)"
      R"("rngResIds":[],"rngIncIds":[])");
}

// A digest of each one's forms, by number. It may only change when a record inside of them gets a new version.
TEST(Transactions, NoFieldOfAnyEverChanges) {
  constexpr uint32_t kForms[] = {
      0xfdf3b929, 0x6b0f81d6, 0x35c85ae9, 0x04d05a0a, 0xca3c0d47, 0x6a350079, 0x8bc16657, 0x0d5f7927, 0x69283e11,
      0xf500ed5d, 0xc70a5cf1, 0x4d350c75, 0x11ca4d51, 0xed5a6604, 0x9ad1a617, 0x01bf7b73, 0x3b66fe67, 0x348e1711,
      0xa82be43a, 0xb3997c53, 0xb8e60a65, 0x1f45d319, 0x942cddd7, 0x704ea105, 0x7bd26a4b, 0x4e99f084, 0x81f020ed,
      0x4fc8fc7c, 0xf2dcb45c, 0xc88ef3a9, 0x5af18f7a, 0x3a36a3af, 0x121ee05b, 0x7471090c, 0x81d9c73f, 0x55863111,
      0xb8b2f863, 0x05ee4663, 0xe9d5828a, 0x9fc6f322, 0x4cc409f6, 0xec9daf43, 0xfed7cb6b, 0x3eef9e06, 0x2d9c5806,
      0x5962bde8, 0x62e682f9, 0xc133ebc9, 0x469c1400, 0x74baacad, 0xfb19deb3, 0x0eead4f0, 0x8761c049, 0xcb393448,
      0xfe78c808, 0xb1b15133, 0x65ca461f, 0xc0e0c868, 0x0d4c3a17, 0x9b5b5ee7, 0x5d923a73, 0xbe4ebadf, 0x312f0637,
      0x997cd0b8, 0x56738041, 0xc8e1395b, 0x65de0365, 0x3c589375, 0xa4e1ccfb, 0x032e0fe8, 0xfe2d4bc6, 0x4e122e89,
      0x61718931, 0xb135dc61, 0xd5bc98ab, 0x2c0ade23, 0x34ef9373, 0x80c4e87e, 0x3b7cbe56, 0x7a2a1e29, 0xf9459e19,
      0x6390e257, 0x82985849, 0xcd6f8cfc, 0x0afec4ba};
  ASSERT_EQ(AllTransactionTypes().size(), std::size(kForms));
  for (const TransactionType& type : AllTransactionTypes()) {
    uint32_t digest = 2166136261;
    for (uint32_t seed = 0; seed < 20; ++seed) {
      RandomFields fields(seed);
      RandomFields jsonFields(seed, Archive::Form::Json);
      const std::string forms =
          ToBytes(Stamped(Transaction(type, fields))) + ToJson(Stamped(Transaction(type, jsonFields))).value_or("");
      for (const char c : forms) digest = (digest ^ static_cast<uint8_t>(c)) * 16777619;
    }
    EXPECT_EQ(kForms[type.id - 1], digest) << type.name;
  }
}

// ---- what they do

template <class T>
void Apply(GameDatabase& game, const T& action, bool again = false) {
  Transaction(action).Apply(game, again);
}

TEST(Transactions, ANewGame) {
  GameDatabase game;
  Apply(game, InitGameTransaction{.installDate = 1000, .startingCash = 50});
  const LocationDungeon& dungeon = game.locations.GetDungeon("location_01", "dungeon_01");
  EXPECT_TRUE(dungeon.IsUnlocked());
  EXPECT_EQ(dungeon.GetCurrency(DungeonCurrencyType::MainCurrency), 50);
  EXPECT_EQ(dungeon.GetArea("area_01").battleLevel, -1);
  EXPECT_EQ(dungeon.GetArea("area_01").InternalLevel(), 1);
  EXPECT_EQ(game.inventory.currencies.GetItem(InventoryItemType::SummoningScroll), 1);
  EXPECT_EQ(game.statistics.villageSiege.campaign, 1);
  EXPECT_EQ(game.statistics.villageSiege.lastCollected, 1000);
}

TEST(Transactions, AnOldSaveDoesNotTurnTheClockBack) {
  GameDatabase game;
  DungeonAutoSaveTransaction_v2 save = {"l", "d", 0, 10, 5, 2000};
  save.SetAreaSnapshot("a", 1);
  Apply(game, save);
  save.time = 1000;
  save.balance = 20;
  save.areaSnapshots.push_back({"a", 2});
  Apply(game, save);
  const LocationDungeon& dungeon = game.locations.GetDungeon("l", "d");
  EXPECT_EQ(dungeon.leaveTime, 2000);
  EXPECT_EQ(dungeon.GetCurrency(DungeonCurrencyType::MainCurrency), 20);
  EXPECT_EQ(dungeon.GetCurrency(DungeonCurrencyType::CurrencyToConvert), 5);
  EXPECT_EQ(dungeon.GetArea("a").crystals, 2);
}

// Each version of summoning keeps its own rule for the streaks.
TEST(Transactions, SummoningCountsBadLuck) {
  const auto luck = [](const auto& summon) {
    GameDatabase game;
    game.statistics.random.GetState("p_Common").lastSuccess = 7;
    game.statistics.random.GetState("p_Rare").lastSuccess = 8;
    Apply(game, summon);
    return std::pair(game.statistics.random.GetState("p_Common").lastSuccess,
                     game.statistics.random.GetState("p_Rare").lastSuccess);
  };
  struct Case {
    Rarity rarity;
    std::pair<int32_t, int32_t> before, now;
  };
  for (const Case& c : {Case{Rarity::Common, {8, 8}, {8, 8}}, Case{Rarity::Rare, {1, 9}, {1, 9}},
                        Case{Rarity::Epic, {1, 1}, {7, 1}}, Case{Rarity::RarePlus, {7, 8}, {7, 8}}}) {
    const HeroData hero = {"hero-1", "drummer", 1, c.rarity};
    EXPECT_EQ(luck(HeroSummonTransaction_v2{.poolId = "p", .heroData = hero}), c.before);
    EXPECT_EQ(luck(HeroSummonTransaction_v3{.poolId = "p", .heroes = {hero}}), c.before);
    EXPECT_EQ(luck(HeroSummonTransaction_v4{.poolId = "p", .heroes = {hero}}), c.now);
  }
}

TEST(Transactions, AnItemIsWornByOneHeroInOneSlot) {
  GameDatabase game;
  for (const char* id : {"a", "b"}) game.inventory.heroes.SetHero({id, "drummer", 1, Rarity::Common});
  const auto worn = [&](const char* hero) {
    std::vector<std::string> items;
    for (const GearIdentifierData& item : game.inventory.heroes.GetHero(hero)->gear) items.push_back(item.gearId);
    return items;
  };
  Apply(game, HeroGearSetTransaction{"a", GearSlotType::Weapon, "sword"});
  Apply(game, HeroGearSetTransaction{"b", GearSlotType::Weapon, "axe"});
  Apply(game, HeroGearSetTransaction{"b", GearSlotType::Weapon, "sword"});
  EXPECT_THAT(worn("a"), ElementsAre());
  EXPECT_THAT(worn("b"), ElementsAre("sword"));
  Apply(game, HeroGearSetTransaction{"nobody", GearSlotType::Weapon, ""});
  Apply(game, HeroGearSetTransaction{"b", GearSlotType::Weapon, ""});
  EXPECT_THAT(worn("b"), ElementsAre());
}

TEST(Transactions, EmptySlotsAndIdsAreMarkedOrLeftOut) {
  EXPECT_THAT(HeroFormationSet({"a", "", "b"}).formationList, ElementsAre("a", "<Empty>", "b"));
  EXPECT_THAT(HeroCollectionAdd({"", "drummer"}).heroList, ElementsAre("drummer"));
}

TEST(Transactions, WhatIsClaimedInALabyrinthStaysInThatRun) {
  GameDatabase game;
  LabyrinthNodeSelectAndClaimRewardTransaction_v2 claim("chest", "lab", "a1");
  claim.labyrinthRewardContainer->artifactRewards = {"amulet"};
  Apply(game, claim);
  EXPECT_EQ(game.labyrinth.GetLabyrinth("lab").inventory.artifacts.size(), 1u);
}

TEST(Transactions, APurchaseIsGrantedAndToldOnce) {
  GlobalEventBus bus;
  int told = 0;
  const Connection listener = bus.Listen<PremiumPurchaseTracked>([&](const PremiumPurchaseTracked&) { ++told; });
  GameDatabase game;
  PremiumPurchaseTransaction_v3 purchase;
  purchase.AddPurchase("t-1", "gems", "store.gems", false, TenGems());
  purchase.AddPurchase("t-1", "gems", "store.gems", true, TenGems());
  for (int i = 0; i < 2; ++i) Apply(game, purchase);
  EXPECT_EQ(game.inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 10);
  EXPECT_EQ(told, 1);

  GameDatabase replayed;
  Apply(replayed, purchase, true);
  EXPECT_EQ(ToBytes(replayed), ToBytes(game));
  EXPECT_EQ(told, 1);

  PremiumPurchaseTransaction_v3 subscription;
  subscription.AddSubscription("t-2", "club", "store.club", DateTime(), DateTime(), true, TenGems());
  Apply(game, subscription);
  EXPECT_EQ(game.inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 10);
  EXPECT_EQ(told, 2);
}

TEST(Transactions, AMessageGivesItsRewardsOnceAndItsHeroesAlways) {
  GameDatabase game;
  const AdminMessageTransaction_v2 message = {"m", TenGems(), {{"hero-1", "drummer", 5, Rarity::Epic}}};
  Apply(game, message);
  game.inventory.heroes.GetHero("hero-1")->level = 1;
  Apply(game, message);
  EXPECT_EQ(game.inventory.currencies.GetHardCurrency(HardCurrencyType::Gems), 10);
  EXPECT_EQ(game.inventory.heroes.GetHero("hero-1")->level, 5);
}

}  // namespace
