/*
 * Checks the hunt: how stamina grows and is spent, which levels are open, which enemies wait
 * there, and which level is offered first. The fixture lays a hunt mode and a stamina counter over
 * the database, clock and configuration of VillageGame, so a test steers them by changing those.
 * Preparing a battle only checks level and stamina; paying takes the stamina, rolls new enemies
 * and remembers the level; winning opens the next level.
 */
#include <gmock/gmock.h>

#include <set>

#include "village_game.h"

namespace morvane::rules {
namespace {

struct HuntTest : VillageGame {
  void SetStamina(double amount) {
    // Growth is counted from the timestamp stored with the balance, so it starts at the present
    // time of the clock.
    Apply(VillageSiegeHuntBattleStartTransaction{.staminaBalance = amount, .staminaTimestamp = Now()});
  }
  void Win(int32_t level) { Apply(VillageSiegeHuntBattleRewardTransaction{"rats", level}); }

  VillageSiegeHuntModeConfig mode = *huntConfig.GetHunt("rats");
  // Declared before rats, which refers to it. Calling emplace builds a new memory in the same
  // place, so rats then sees what was read from the changed file.
  std::optional<HuntMemory> memory{files};
  const HuntMode rats{*game, mode, *memory};
  const Stamina stamina{huntConfig, db, clock};
};

TEST_F(HuntTest, StaminaGrowsToItsMaximum) {
  EXPECT_EQ(stamina.Whole(), 10);  // of a new player
  SetStamina(4.5);
  EXPECT_EQ(stamina.Whole(), 4);
  // One point takes an hour: the missing half needs 30 minutes, and the 5.5 points up to ten need
  // 330.
  EXPECT_NEAR(stamina.NextStaminaIn()->TotalMinutes(), 30, 0.01);
  EXPECT_NEAR(stamina.TimeUntilStaminaFull()->TotalMinutes(), 330, 0.01);

  // Ten minutes before the stored timestamp nothing is lost, but the wait grows from 30 to 40
  // minutes.
  clock.Advance(-600);
  EXPECT_EQ(stamina.Precise(), 4.5);
  EXPECT_NEAR(stamina.NextStaminaIn()->TotalMinutes(), 40, 0.01);

  clock.Advance(600 + 30 * 60);
  EXPECT_EQ(stamina.Whole(), 5);
  clock.Advance(299 * 60);
  // One minute is really left, but the time shown does not go below five.
  EXPECT_EQ(stamina.TimeUntilStaminaFull()->TotalSeconds(), 300);
  clock.Advance(1e6);
  EXPECT_EQ(stamina.Precise(), 10);
}

TEST_F(HuntTest, StaminaThatDoesNotGrowIsNeverDue) {
  SetStamina(3);
  clock.Advance(3600);
  for (const double rate : {0.0, -1.0, 1e-300, std::nan(""), HUGE_VAL}) {
    huntConfig.defaultStaminaRegenerationPerMinute = rate;
    EXPECT_EQ(stamina.Whole(), 3) << rate;
    EXPECT_FALSE(stamina.NextStaminaIn()) << rate;
    EXPECT_FALSE(stamina.TimeUntilStaminaFull()) << rate;
  }
}

TEST_F(HuntTest, ARefillMayGoAboveTheMaximumAndRestsThere) {
  SetStamina(9.8);
  GiveGems(299);
  EXPECT_TRUE(stamina.TriggerRefill());
  EXPECT_FALSE(stamina.TriggerRefill());
  clock.Advance(1e6);
  // The refill adds ten to the whole points, 9 + 10, and drops the fraction of 9.8. Above the
  // maximum nothing grows and nothing is cut off.
  EXPECT_EQ(stamina.Precise(), 19);
  EXPECT_TRUE(rats.PayForBattle(0));
  EXPECT_EQ(stamina.Precise(), 16);
}

TEST_F(HuntTest, EachStartIsPaidAndNoneOnCredit) {
  SetStamina(3.7);
  ASSERT_TRUE(rats.PrepareBattle(0));
  EXPECT_EQ(stamina.Whole(), 3);
  EXPECT_TRUE(rats.PayForBattle(0));
  EXPECT_FALSE(rats.PayForBattle(0));
  EXPECT_FALSE(rats.PrepareBattle(0));
  EXPECT_NEAR(stamina.Precise(), 0.7, 1e-9);
}

TEST_F(HuntTest, LevelsOpenOneAfterTheOther) {
  EXPECT_FALSE(rats.PrepareBattle(1));
  ASSERT_TRUE(rats.PrepareBattle(0)->OnWon());
  ASSERT_TRUE(rats.PrepareBattle(1)->OnWon());
  ASSERT_TRUE(rats.PrepareBattle(0)->OnWon());
  EXPECT_EQ(rats.CurrentLevel(), 2);
  // Winning does not remember a level, paying does. With nothing remembered, the index is one
  // below the current level.
  EXPECT_EQ(rats.LastSelectedLevelIdx(), 1);
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::UpgradeMaterial), 15);
  EXPECT_EQ(Xp(), 60);
  EXPECT_THAT(events.names, testing::Contains("villageHunt/rats/2/Won"));
  Win(3);
  EXPECT_FALSE(rats.PrepareBattle(3));
}

TEST_F(HuntTest, ThePreyStaysUntilItsBattleHasBegun) {
  const Waves waves = rats.GetWaves(0);
  std::set<std::string> ids;
  std::set<Rarity> rarities;
  for (const HeroConfigAndDb& enemy : GetAllValidHeroConfigAndDbs(waves)) {
    EXPECT_EQ(enemy.level, 7);
    ids.insert(enemy.id);
    rarities.insert(enemy.rarity);
  }
  EXPECT_EQ(waves.size(), 3u);
  EXPECT_EQ(ids.size(), 9u);
  EXPECT_THAT(rarities, testing::ElementsAre(Rarity::Rare, Rarity::EpicPlus));  // never below the base that was rolled

  EXPECT_EQ(rats.PrepareBattle(0)->waves[0][0].id, waves[0][0].id);
  ASSERT_TRUE(rats.PayForBattle(0));
  const std::string next = rats.GetWaves(0)[0][0].id;
  EXPECT_NE(next, waves[0][0].id);
  FillDisk();
  // Seven points are left and a battle costs three, so the full disk is what stops this payment.
  // The enemies must then stay as they were.
  EXPECT_FALSE(rats.PayForBattle(0));
  EXPECT_EQ(rats.GetWaves(0)[0][0].id, next);
}

TEST_F(HuntTest, WithoutTicketsTheLastRarityIsTaken) {
  EXPECT_EQ(RollRandom({{Rarity::Common, 0}, {Rarity::Rare, 0}}, random), Rarity::Rare);
  EXPECT_EQ(RollRandom({}, random), Rarity::Unknown);
}

TEST_F(HuntTest, ItEndsWithItsLastDay) {
  clock.SetUtc((DateTime::FromDate(2024, 2, 29, DateTime::Kind::Local) + TimeSpan::FromMinutes(15 * 60)).ToUtc());
  EXPECT_TRUE(rats.IsActive());  // a Thursday
  // Nine hours are left of Thursday and 24 of Friday. With Saturday and Sunday added below, no day
  // without a hunt remains, and so there is no end.
  EXPECT_EQ(rats.EndsIn()->TotalMinutes(), 33 * 60);
  clock.Advance(33 * 3600);
  EXPECT_FALSE(rats.IsActive());
  mode.weekDayTiming.sat = mode.weekDayTiming.sun = true;
  EXPECT_FALSE(rats.EndsIn());
}

TEST_F(HuntTest, TheLevelFoughtLastIsRememberedButNotTrusted) {
  using namespace std::string_literals;
  const std::string one = "\1\0\0\0"s, two = "\2\0\0\0"s, name = "\1\4\0\0\0rats"s;
  Win(1);
  ASSERT_TRUE(rats.PayForBattle(1));
  std::string& file = files.files["villageHuntSettings.dat"];
  // Version, number of entries, then name and level of the entry; the numbers take four bytes,
  // lowest first.
  EXPECT_EQ(file, one + one + name + one);

  const std::pair<std::string, int32_t> cases[] = {
      {file, 1},
      {two + one + name + one, 0},                 // of a newer game
      {one + one + name + "\x63\0\0\0"s, 1},       // a level that is not open
      {one + one + name + "\xff\xff\xff\xff", 0},  // one below the first
      {one + "\xff\xff\xff\x7f" + name + one + name, 1},
  };
  for (const auto& [bytes, index] : cases) {
    file = bytes;
    memory.emplace(files);
    EXPECT_EQ(rats.LastSelectedLevelIdx(), index);
  }
}

}  // namespace
}  // namespace morvane::rules
