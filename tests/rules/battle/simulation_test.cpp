#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <functional>
#include <limits>

#include "arena.h"
#include "rules/battle/simulation/targeting.h"

namespace morvane::rules {

using testing::ElementsAre;

constexpr int32_t kUnlimited = std::numeric_limits<int32_t>::max();

TEST(BattleSimulation, WhatHappensAtTheHorizonWaits) {
  Arena arena;
  arena.Add(arena.Type(), 0);
  arena.Add(arena.Dummy(), 1);
  arena.RunTo(0.5);
  EXPECT_TRUE(arena.Told<DamageMessage>().empty());
  arena.RunTo(0.501);
  EXPECT_EQ(arena.Told<DamageMessage>().size(), 1);
}

TEST(BattleSimulation, TellsTheLastTeamEachTime) {
  Arena arena;
  arena.Add(arena.Dummy(), 0);
  const BattleEntity& enemy = arena.Add(arena.Dummy(), 1);
  arena.battle.OnPlay();
  EXPECT_EQ(arena.battle.Simulate(1, kUnlimited).remainingTeam, std::nullopt) << "returns though nobody does anything";
  arena.battle.RemoveEntity(enemy.id);
  EXPECT_EQ(arena.battle.Simulate(2).remainingTeam, 0);
  EXPECT_EQ(arena.battle.Simulate(3).remainingTeam, 0);
}

static std::vector<std::string> Fight(int32_t seed, const std::vector<double>& pauses) {
  Arena arena(seed);
  MoveAction walk;
  HeroConfig& hero = arena.Type(300, 20);
  hero.moveAction = &walk;
  hero.balancing.dodgePercentage = 0.2;
  hero.balancing.criticalChance = 0.2;
  for (int i = 0; i < 6; ++i) arena.Add(hero, i % 2, {i % 2 ? -6 : 6, i});
  for (const double pause : pauses) {
    arena.RunTo(pause);
    arena.battle.OnPause();
    arena.battle.OnPlay();
  }
  arena.RunTo(120);
  return Lines(arena.log, arena.battle.State());
}

TEST(BattleSimulation, OneSeedOneBattle) {
  const auto battle = Fight(5, {});
  EXPECT_GT(battle.size(), 100);
  EXPECT_EQ(battle, Fight(5, {}));
  EXPECT_EQ(battle, Fight(5, {0.1, 2, 2, 5.5, 9})) << "pauses change nothing";
  EXPECT_NE(battle, Fight(6, {}));
}

TEST(BattleSimulation, GoesOnForDays) {
  Arena arena;
  BattleEntity& hero = arena.Add(arena.Type(), 0);
  arena.Add(arena.Dummy(1e6), 1);
  arena.RunTo(0);
  constexpr double kDays = 500'000;
  arena.battle.Send(hero, StunMessage{.stunTime = kDays});
  arena.RunTo(kDays);
  arena.log.clear();
  double clock = kDays;
  for (int frame = 0; frame < 144 * 10; ++frame) arena.RunTo(clock += 1.0 / 144);
  EXPECT_EQ(arena.Told<DamageMessage>().size(), 10);
}

static Process AddLater(Arena& arena, double seconds) {
  co_await Wait(seconds);
  arena.Add(arena.Type(), 0);
}

// While everybody is busy, the battle does not look for what happens next: until somebody interferes from outside.
TEST(BattleSimulation, WhoeverInterferesWakesIt) {
  struct Case {
    const char* what;
    std::function<void(Arena&, BattleEntity& hero)> interfere;
    double nextBlow;
  };
  const Case cases[] = {
      {"nobody", [](Arena&, BattleEntity&) {}, 100.5},
      {"a newcomer", [](Arena& arena, BattleEntity&) { arena.Add(arena.Type(), 0); }, 2},
      {"a message", [](Arena& arena, BattleEntity& hero) { arena.battle.Send(hero, StunMessage{.stunTime = 3}); }, 3.5},
      {"a deed", [](Arena& arena, BattleEntity&) { arena.battle.Run(AddLater(arena, 4)); }, 4.5},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    Arena arena;
    BattleEntity& hero = arena.Add(arena.Type(), 0);
    BattleEntity& enemy = arena.Add(arena.Type(1e6), 1);
    arena.battle.OnPlay();
    for (BattleEntity* fighter : {&hero, &enemy}) arena.battle.Send(*fighter, StunMessage{.stunTime = 100});
    arena.RunTo(2);
    c.interfere(arena, hero);
    double now = 2;
    while (arena.Told<DamageMessage>().empty() && now < 200) arena.RunTo(now += 0.1);
    EXPECT_NEAR(now, c.nextBlow, 0.11);
  }
}

TEST(BattleSimulation, WhoComesTakesTheLastEmptyPlace) {
  Arena arena;
  const HeroConfig& type = arena.Dummy();
  for (int team = 0; team < 4; ++team) arena.Add(type, team);
  const auto remove = [&](int32_t team) {
    for (const BattleEntity& entity : arena.battle.State().Entities()) {
      if (entity.teamId == team) return arena.battle.RemoveEntity(entity.id);
    }
  };
  remove(1);
  remove(2);
  for (int team = 10; team < 13; ++team) arena.Add(type, team);
  std::vector<int32_t> teams;
  for (const BattleEntity& entity : arena.battle.State().Entities()) teams.push_back(entity.teamId);
  EXPECT_THAT(teams, ElementsAre(0, 11, 10, 3, 12));
}

// As in the areas of a dungeon: enemies come, die and are taken away for days.
TEST(BattleSimulation, NothingIsLeftOfTheRemoved) {
  Arena arena;
  const HeroConfig& enemy = arena.Dummy(5);
  arena.Add(arena.Type(), 0);
  std::vector<std::weak_ptr<BattleEntity>> enemies;
  for (int i = 0; i < 200; ++i) {
    enemies.push_back(arena.Add(enemy, 1).weak_from_this());
    arena.RunTo(i + 1);
    ASSERT_FALSE(enemies.back().lock()->IsAlive());
    arena.battle.RemoveEntity(enemies.back().lock()->id);
  }
  arena.RunTo(300);
  EXPECT_TRUE(std::ranges::all_of(enemies, [](const auto& e) { return e.expired(); }));
}

TEST(Targeting, TauntThenFormationThenNearest) {
  Arena arena;
  const HeroConfig& type = arena.Dummy();
  BattleEntity& hero = arena.Add(type, 0);
  const BattleEntity& near = arena.Add(type, 1, {1, 0});
  const BattleEntity& alsoNear = arena.Add(type, 1, {0, 1});
  BattleEntity& opposite = arena.Add(type, 1, {3, 0});
  const BattleEntity& taunter = arena.Add(type, 1, {4, 0});
  opposite.formationIdx = hero.formationIdx;
  const auto targets = [&](int32_t count, float range) {
    std::vector<EntityId> ids;
    for (const EntityRef& target : GetTargets(arena.battle, hero, TargetType::Default, count, range))
      ids.push_back(target->id);
    return ids;
  };
  EXPECT_THAT(targets(3, 5), ElementsAre(opposite.id, near.id, alsoNear.id));
  hero.tauntedBy = taunter.id;
  EXPECT_THAT(targets(3, 5), ElementsAre(taunter.id, opposite.id, near.id));
  EXPECT_THAT(targets(3, 3.5f), ElementsAre()) << "who is taunted from afar has no target";
  EXPECT_FALSE(HasTarget(arena.battle.State(), hero, 3.5f));
  EXPECT_EQ(GetMovementTarget(arena.battle.State(), hero), &taunter);
}

}  // namespace morvane::rules
