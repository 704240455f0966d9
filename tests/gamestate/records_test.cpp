#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/storage/binary_archive.h"
#include "gamestate/records/game_database.h"

using namespace morvane::gamestate;
using testing::ElementsAre;

namespace {

struct Log {
  std::vector<std::string> lines;
  LogSink before = SetLogSink([this](LogSeverity, std::string_view line) { lines.emplace_back(line); });
  ~Log() { SetLogSink(before); }
};

TEST(Records, OnlyWritersCreate) {
  GameDatabase db;
  const GameDatabase& read = db;
  EXPECT_FALSE(read.locations.GetDungeon("location_01", "dungeon_01").IsUnlocked());
  EXPECT_EQ(read.locations.GetArea("location_01", "dungeon_01", "area_01").InternalLevel(), 1);
  EXPECT_EQ(read.statistics.random.GetState("pool").lastSuccess, 1);
  EXPECT_EQ(ToBytes(db), ToBytes(GameDatabase()));

  LocationDungeonArea& first = db.locations.GetArea("location_01", "dungeon_01", "area_01");
  for (int i = 0; i < 100; ++i) db.locations.GetArea("location_01", "dungeon_01", std::to_string(i));
  first.level = 5;  // has not moved
  EXPECT_EQ(read.locations.GetArea("location_01", "dungeon_01", "area_01").level, 5);
  EXPECT_EQ(read.locations.GetDungeon("location_01", "dungeon_01").AreasLeveled(), 1);
}

TEST(Records, ACopyOfTheDatabaseStandsAlone) {
  GameDatabase live;
  live.inventory.heroes.SetHero({"hero-1", "drummer", 1, Rarity::Common});
  GameDatabase copy = live;
  copy.inventory.heroes.GetHero("hero-1")->level = 2;
  EXPECT_EQ(live.inventory.heroes.GetHero("hero-1")->level, 1);
}

TEST(Records, TimesOnlyMoveForward) {
  LocationDungeon dungeon;
  dungeon.SetLeaveTime(200);
  dungeon.SetLeaveTime(100);
  EXPECT_EQ(dungeon.leaveTime, 200);

  StatisticsVillageSiege siege;
  siege.SetLastCollected(200);
  siege.SetLastCollected(100);
  EXPECT_EQ(siege.lastCollected, 200);

  InventoryCurrencies wallet;
  wallet.SetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina, 5, 200);
  wallet.SetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina, 3, 100);
  EXPECT_EQ(wallet.GetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina).value, 3);
  EXPECT_EQ(wallet.GetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina).timestamp, FromUnixtime(200));
}

TEST(Records, TimesThatLieFarAheadCountAsNow) {
  const DateTime now = FromUnixtime(1'000'000);
  const int32_t tomorrow = 1'080'000, inYears = 300'000'000;
  GameDatabase db;
  LocationDungeon& dungeon = db.locations.GetDungeon("location_01", "dungeon_01");
  for (const int32_t time : {tomorrow, inYears}) {
    dungeon.SetLeaveTime(time);
    db.statistics.villageSiege.SetLastCollected(time);
    db.inventory.currencies.SetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina, 5, time);
    db.inventory.globalBoosts.boosts = {{GlobalBoostType::Boost_Cash, time, time + 7200}};
    db.statistics.timedEvents.StartEvent("running", time);
    db.statistics.timedEvents.StartEvent("ended", 1);
    db.statistics.timedEvents.StopEvent("ended", time);
    db.CorrectTimes(now);
    const DateTime expected = time == tomorrow ? FromUnixtime(time) : now;
    EXPECT_EQ(dungeon.LeaveTime(), expected);
    EXPECT_EQ(db.statistics.villageSiege.LastCollected(), expected);
    EXPECT_EQ(db.inventory.currencies.GetEnergyCurrency(EnergyCurrencyType::VillageSiegeStamina).timestamp, expected);
    const GlobalBoostEntry& boost = db.inventory.globalBoosts.boosts[0];
    EXPECT_EQ(boost.StartTime(), expected);
    EXPECT_EQ(boost.end - boost.start, 7200);
    EXPECT_EQ(db.statistics.timedEvents.GetEvent("running")->StartDate(), expected);
    EXPECT_FALSE(db.statistics.timedEvents.GetEvent("running")->HasEndDate());
    EXPECT_EQ(db.statistics.timedEvents.GetEvent("ended")->EndDate(), expected);
  }
  db.CorrectTimes(FromUnixtime(-100'000));
  EXPECT_TRUE(dungeon.IsUnlocked());
}

TEST(Records, ItemsStopWhereTheirNumberEnds) {
  InventoryCurrencies wallet;
  wallet.UseItem(InventoryItemType::Gold, 5);
  EXPECT_EQ(wallet.GetItem(InventoryItemType::Gold), -5);
  wallet.UseItem(InventoryItemType::Gold, INT32_MAX);
  wallet.UseItem(InventoryItemType::Gold, INT32_MAX);
  EXPECT_EQ(wallet.GetItem(InventoryItemType::Gold), INT32_MIN);
  wallet.AddHardCurrency(HardCurrencyType::Gems, INT32_MAX);
  wallet.UseHardCurrency(HardCurrencyType::Gems, INT32_MIN);
  EXPECT_EQ(wallet.GetHardCurrency(HardCurrencyType::Gems), INT32_MAX);
}

TEST(Records, AReplacedHeroMovesToTheEnd) {
  InventoryHeroes heroes;
  for (const char* id : {"a", "b", "c"}) heroes.SetHero({id, "drummer", 1, Rarity::Common});
  const std::shared_ptr<const HeroData> shown = heroes.heroes.Share("a");
  heroes.SetHero({"a", "drummer", 2, Rarity::Common});
  std::vector<std::string> order;
  for (const HeroData& hero : heroes.heroes) order.push_back(hero.id);
  EXPECT_THAT(order, ElementsAre("b", "c", "a"));
  EXPECT_EQ(shown->level, 1);  // a screen may still show the old one

  heroes.GetHero("b")->SetGear(GearSlotType::Rings, "ring");
  EXPECT_EQ(heroes.FindOwner("ring"), heroes.GetHero("b"));
  heroes.RemoveGear("ring");
  EXPECT_EQ(heroes.FindOwner("ring"), nullptr);
}

TEST(Records, BoostsTellTheBus) {
  GlobalEventBus bus;
  int told = 0;
  const Connection c = bus.Listen<GlobalBoostUpdatedMessage>([&](const auto&) { ++told; });
  InventoryGlobalBoosts boosts;
  boosts.AddOrExtendBoost(GlobalBoostType::Boost_Cash, 10, 100);
  boosts.AddBoost(GlobalBoostType::Boost_Cash, 20, 300);
  boosts.AddOrExtendBoost(GlobalBoostType::Boost_Cash, 20, 300);
  EXPECT_EQ(boosts.GetBoost(GlobalBoostType::Boost_Cash)->end, 100);
  boosts.AddOrExtendBoost(GlobalBoostType::Boost_Cash, 10, 200);
  EXPECT_TRUE(boosts.GetBoost(GlobalBoostType::Boost_Cash)->IsActive(FromUnixtime(200)));
  EXPECT_FALSE(boosts.GetBoost(GlobalBoostType::Boost_Cash)->IsActive(FromUnixtime(200) + TimeSpan::FromSeconds(0.5)));
  boosts.RemoveBoost(GlobalBoostType::Boost_XP);
  EXPECT_EQ(told, 5);  // also when nothing changed
}

TEST(Records, AStorePurchaseCountsOnce) {
  InventoryPremiumPurchases purchases;
  purchases.AddNonConsumable("no_ads", "store-1", FromUnixtime(100));
  purchases.AddConsumable("gems", "store-1", FromUnixtime(100));
  EXPECT_FALSE(purchases.HasPurchasedConsumable("gems"));
  purchases.AddConsumable("gems", "store-2", FromUnixtime(100));
  EXPECT_TRUE(purchases.HasPurchasedConsumableInTimePeriod("gems", FromUnixtime(100), FromUnixtime(100)));
  EXPECT_FALSE(purchases.HasPurchasedConsumableInTimePeriod("gems", FromUnixtime(101), FromUnixtime(200)));
}

TEST(Records, CountersOfVideos) {
  StatisticsFreeGemsAd gems;
  gems.IncreaseWatchCount(1000);
  gems.IncreaseWatchCount(1000);
  EXPECT_EQ(gems.GetWatchCount(1000), 2);
  EXPECT_EQ(gems.GetWatchCount(2000), 0);
  gems.IncreaseWatchCount(2000);
  EXPECT_EQ(gems.GetWatchCount(2000), 1);

  StatisticsWatchBoostForGems boost;
  boost.ResetLastReward(100);
  boost.IncreaseCount(100);  // not later than the reward
  boost.IncreaseCount(101);
  boost.ResetLastReward(100);
  EXPECT_EQ(boost.watchCount, 1);
}

TEST(Records, AnEventStartsAgainInItsPlace) {
  StatisticsTimedEvents events;
  events.StartEvent("a", 10);
  events.StartEvent("b", 10);
  events.StopEvent("a", 20);
  events.StopEvent("unknown", 20);
  EXPECT_TRUE(events.GetEvent("a")->HasEndDate());
  events.StartEvent("a", 30);
  EXPECT_FALSE(events.GetEvent("a")->HasEndDate());
  EXPECT_EQ(events.events.size(), 2u);
  EXPECT_EQ(events.events[0].startDate, 30);
}

TEST(Records, ANewRunThroughTheLabyrinth) {
  Labyrinth labyrinth;
  LabyrinthInstance& old = *labyrinth.ResetLabyrinth("one", 100);
  old.hasStarted = true;
  old.floor.floorNumber = 4;
  old.SetHealthInfo({"hero", 0.5f, 1});
  old.SetHealthInfo({"hero", 0, 1});
  EXPECT_EQ(old.heroStateInfo.size(), 1u);
  EXPECT_TRUE(IsDead(old.heroStateInfo, "hero"));

  const LabyrinthInstance& run = *labyrinth.ResetLabyrinth("one", 200);
  EXPECT_FALSE(IsDead(run.heroStateInfo, "hero"));
  EXPECT_FALSE(labyrinth.AnyStarted());
  EXPECT_EQ(run.floor.floorNumber, 1);
  EXPECT_EQ(run.startTimestamp, 200);
  EXPECT_EQ(labyrinth.labyrinthInstances.size(), 1u);

  LabyrinthFloor floor;
  for (const char* node : {"a", "b", "a"}) floor.SetVisited(node);
  EXPECT_EQ(floor.CurrentNodeId(), "b");

  const Log log;
  EXPECT_EQ(labyrinth.ChangeLabyrinth(""), nullptr);
  EXPECT_EQ(log.lines.size(), 1u);
}

TEST(Records, VersionsAreNumbers) {
  StatisticsMeta meta;
  EXPECT_EQ(meta.ABGroup(), "<none>");
  meta.installVersion = "1.23";
  EXPECT_THAT(meta.InstallVersion(), ElementsAre(1, 23, 0));
  EXPECT_THAT(VersionNumbers("2.0.5.1"), ElementsAre(2, 0, 5, 1));
  for (const char* broken : {"", "1.", "1.x", "1..2", "-1.2", "99999999999"}) {
    EXPECT_THAT(VersionNumbers(broken), ElementsAre(0, 0, 0)) << broken;
  }
}

}  // namespace
