// When bubbles come, and what they pay.
#include <cmath>
#include <set>

#include "rules/shop/videos/bubble_rewards.h"
#include "rules/shop/videos/bubble_source.h"
#include "shop_game.h"

namespace morvane::rules {
namespace {

using enum AdBubbleType;

struct Bubbles : ShopGame {
  // Plays in frames of a quarter second: the clock moves first, then the rules, then the source. A
  // source that is not played does not notice time going by.
  void Play(AdBubbleSource& source, double seconds, bool canWatch = true) {
    for (double played = 0; played < seconds; played += 0.25) {
      clock.Advance(0.25);
      rules->Update(0.25f);
      source.Update(canWatch);
    }
  }
  // Gives up after an hour, so a bubble that fails to come cannot hang the test. The steady clock
  // is used because tests also turn the date back.
  double SecondsUntilLive(AdBubbleSource& source) {
    const double begin = clock.SteadySeconds();
    while (!source.Live() && clock.SteadySeconds() < begin + 3600) Play(source, 0.25);
    return clock.SteadySeconds() - begin;
  }
  bool Pay(AdBubbleType type) {
    return PayReward(*rules, delvehold ? &*delvehold : nullptr, schedules->watched, Bubble(type));
  }
  void GiveHeroes(std::initializer_list<int32_t> levels) {
    RewardsContainer gift;
    for (const int32_t level : levels) gift.AddReward(HeroData(random.Guid(), "fighter", level, Rarity::Common));
    Apply(TutorialSetIdWithRewardTransaction_v2{"gift", "", gift});
  }
};

TEST_F(Bubbles, ComeStayAndGo) {
  AdBubbleSource chest(*rules, *schedules, {Cash});
  EXPECT_EQ(SecondsUntilLive(chest), 10.25);
  // A bubble stays for a minute: there after 59 seconds, gone after 60.
  Play(chest, 59);
  EXPECT_TRUE(chest.Live());
  Play(chest, 1);
  EXPECT_FALSE(chest.Live());
  Play(chest, 70, false);  // due, but there is no video
  EXPECT_FALSE(chest.Live());
  EXPECT_LE(SecondsUntilLive(chest), 1);

  // A pause does not count, and neither does a clock that is turned back.
  Play(chest, 30);
  clock.Advance(600);
  // Makes up for the ten minutes the clock jumped. The bubble has thus used 30 + 29 seconds of its
  // minute and is still there.
  chest.ExtendSchedule(TimeSpan::FromMinutes(10));
  clock.SetUtc(clock.UtcNow().AddDays(-1));
  Play(chest, 29);
  EXPECT_TRUE(chest.Live());
  chest.Answered(Bubble(Cash));
  EXPECT_EQ(schedules->ToString(), "Cash 1 0\n");  // a minute, in a test without words
  EXPECT_EQ(SecondsUntilLive(chest), 60);

  // With this set the bubble outlasts its minute, here by far.
  Bubble(Cash).noIgnore = true;
  Play(chest, 3600);
  EXPECT_TRUE(chest.Live());
}

TEST_F(Bubbles, HaveTheirWholeTimeAfterABattle) {
  {
    // This source is destroyed with its bubble showing, as when a battle begins. The one created
    // five minutes later shares the schedules and gives the bubble a full minute again.
    AdBubbleSource before(*rules, *schedules, {Cash});
    SecondsUntilLive(before);
  }
  clock.Advance(300);
  AdBubbleSource after(*rules, *schedules, {Cash});
  after.Update(true);
  Play(after, 59);
  EXPECT_TRUE(after.Live());
  Play(after, 2);
  EXPECT_FALSE(after.Live());
}

TEST_F(Bubbles, AreWithdrawnWhenTheirBoostRuns) {
  AdBubbleSource boosts(*rules, *schedules, {FastBattle});
  SecondsUntilLive(boosts);
  ASSERT_TRUE(Pay(FastBattle));
  EXPECT_EQ(db().LatestLiveTransaction(), 1u);
  boosts.Update(true);
  EXPECT_FALSE(boosts.Live());
  EXPECT_NEAR(SecondsUntilLive(boosts), 300.5, 0.5);

  // The bubble is live again at this point, and the cancel condition without entries counts as
  // met, so the next update withdraws it.
  Bubble(FastBattle).hasCancelCondition = true;  // an empty list holds
  boosts.Update(true);
  EXPECT_FALSE(boosts.Live());
}

// He watches every chest and slime, and lets the boosts wait.
TEST_F(Bubbles, AnHourOfThem) {
  Enter();
  formulas.goldSlimeChance = 0.5;
  AdBubbleSource chest(*rules, *schedules, {Cash}), slime(*rules, *schedules, {XP, Valor});
  AdBubbleSource boosts(*rules, *schedules, {FastBattle, MoreWisps, FastConversion});
  const auto schedulerOf = [this](AdBubbleType type) -> AdScheduler& {
    // XP and Valor share one scheduler, so an answer to either makes both wait.
    return schedules->GetScheduler(IsSlime(type) ? "slime" : NameOf(type), Bubble(type), ads.adSchedulerConfig);
  };
  std::set<AdBubbleType> seen;
  for (int frame = 0; frame < 4 * 3600; ++frame) {
    // Only this call moves the clock. The other two sources are just updated in the same frame, or
    // time would run three times as fast.
    Play(boosts, 0.25);
    if (boosts.Live()) seen.insert(boosts.Live()->adBubbleType);
    // The three boosts share a source, which may show no more than one of them at a time.
    ASSERT_LE(schedulerOf(FastBattle).IsShowing() + schedulerOf(MoreWisps).IsShowing() +
                  schedulerOf(FastConversion).IsShowing(),
              1);
    for (AdBubbleSource* source : {&chest, &slime}) {
      source->Update(true);
      const AdBubbleConfig* bubble = source->Live();
      if (!bubble) continue;
      seen.insert(bubble->adBubbleType);
      source->Answered(*bubble);
      // Read before Pay adds this bubble, because Answered chose the wait from the same count. The
      // wait is a minute for the first twenty and doubles at 20, 30 and 40.
      const int32_t watched = schedules->watched.GetCount();
      const double wait = watched >= 40 ? 480 : watched >= 30 ? 240 : watched >= 20 ? 120 : 60;
      ASSERT_EQ(schedulerOf(bubble->adBubbleType).UntilSchedule().TotalSeconds(), wait) << watched;
      ASSERT_TRUE(Pay(bubble->adBubbleType));
    }
  }
  EXPECT_THAT(seen, testing::IsSupersetOf({Cash, XP, Valor, MoreWisps, FastConversion}));
  EXPECT_GT(schedules->watched.GetCount(), 40);
  // One line for each scheduler: Cash, the slimes together, and the three boosts.
  EXPECT_EQ(std::ranges::count(schedules->ToString(), '\n'), 5);
}

TEST_F(Bubbles, AreCountedByTheDayInAFileOfTheirOwn) {
  const std::string name = "adBubbleLimiter.dat";
  clock.Advance(23 * 3600);
  schedules->watched.IncreaseCount();
  schedules->watched.IncreaseCount();
  const std::string whole = files.files.at(name);
  EXPECT_EQ(whole, std::string("\1\0\0\0\x80\x1a\xe1\x65\2\0\0\0", 12));
  // A new counter is made for each case, so the count comes from the bytes and not from memory. A
  // file cut short or of another version counts as none watched.
  const auto countIn = [&](const std::string& bytes) {
    files.files[name] = bytes;
    return AdBubbleWatchedCounter(files, clock).GetCount();
  };
  EXPECT_EQ(countIn(whole), 2);
  EXPECT_EQ(countIn(whole.substr(0, 7)), 0);
  EXPECT_EQ(countIn("\2" + whole.substr(1)), 0);
  EXPECT_THAT(log, testing::Contains(testing::HasSubstr("Unknown data blob version: 2")));

  // With the 23 hours above this reaches the next day, and the count starts from zero.
  clock.Advance(3600);
  EXPECT_EQ(schedules->watched.GetCount(), 0);
  GiveHeroes({1});
  files.failAt = files.steps + 1;  // the reward is paid, but this file cannot be written
  files.failOnce = true;
  EXPECT_TRUE(Pay(XP));
  EXPECT_GT(Live().inventory.currencies.GetCurrency(InventoryCurrencyType::XP), 0);
  EXPECT_EQ(schedules->watched.GetCount(), 1);
}

TEST_F(Bubbles, ThatCouldNotPayAreTriedAgainAndCountOnce) {
  GiveHeroes({1});
  // The payment itself fails here, so nothing may be counted. Only the second try, which pays,
  // raises the count.
  files.failAt = files.steps;
  EXPECT_FALSE(Pay(XP));
  EXPECT_EQ(schedules->watched.GetCount(), 0);
  files.failAt = -1;
  EXPECT_TRUE(Pay(XP));
  EXPECT_EQ(schedules->watched.GetCount(), 1);
}

TEST_F(Bubbles, CashComesOnTopOfWhatIsNotStoredYet) {
  Dungeon& dungeon = Enter();
  ASSERT_TRUE(dungeon.areas.front().TriggerUpgrade());
  dungeon.AddCash(60);
  formulas.cashRewardMinutesMin = 10;
  const double before = dungeon.Cash(), reward = std::floor(10 * dungeon.GetOfflineRewardPerMinute());
  ASSERT_GT(reward, 0);
  // A multiplier that is not a usable number must leave the plain reward.
  for (const double nonsense : {std::nan(""), -1.0, HUGE_VAL}) {
    remote.Set("adBubble.reward.crystal.multiplier", nonsense);
    EXPECT_EQ(GetCashReward(dungeon), reward);
  }
  ASSERT_TRUE(Pay(Cash));
  EXPECT_EQ(dungeon.Cash(), before + reward);
  Start();
  // After the new start the 60 added by hand are there too, so paying the bubble also stored the
  // cash that had not been saved.
  EXPECT_EQ(Enter().Cash(), before + reward);

  files.failAt = 0;
  EXPECT_FALSE(Pay(Cash));
}

TEST_F(Bubbles, SlimesFollowTheWeakestHeroesOrTheLastDungeon) {
  EXPECT_EQ(GetAverageTop5HeroLevel(Live()), 0);
  GiveHeroes({70, 1, 50, 2, 60, 3});
  // The average takes the five lowest of the six levels: (1 + 2 + 3 + 50 + 60) / 5 = 23.2, cut to
  // 23.
  EXPECT_EQ(GetAverageTop5HeroLevel(Live()), 23);
  formulas.xpDivisorFn = {.baseValue = 10, .divisorValue = 4};
  formulas.valorDivisorFn = {.baseValue = 1, .divisorValue = 8};
  const auto& costs = config.Get<HeroManagementConfig>();
  remote.Set("adBubble.reward.xp.multiplier", 3.0);
  // The upgrade cost at level 23 is divided, the base is added, and then the multiplier applies to
  // the sum before it is rounded down.
  EXPECT_EQ(GetXpReward(*rules), std::floor((costs.GetUpgradeXpCost(23) / 4 + 10) * 3));
  EXPECT_EQ(GetValorReward(*rules), std::floor(costs.GetUpgradeValorCost(23) / 8 + 1));

  formulas.xpDivisorFnV2 = {.baseValue = 100, .levelOffset = 1, .increaseValue = 10};
  remote.Set("adBubble.reward.xp.v2.enabled", true);
  // The second formula leaves out the multiplier of 3 that is still set. With dungeon_03 unlocked
  // two steps of 10 are added, and the value set for that dungeon then replaces the result,
  // rounded down.
  EXPECT_EQ(GetXpReward(*rules), 100);
  ASSERT_TRUE(rules->Find("location_01", "dungeon_03")->TriggerUnlock());
  EXPECT_EQ(GetXpReward(*rules), 120);
  remote.Set("adBubble.reward.xp.v2.overwrite.dungeon_03", 500.9);
  EXPECT_EQ(GetXpReward(*rules), 500);
}

}  // namespace
}  // namespace morvane::rules
