// The clock of a battle, without a scene.
#include "views/battle/scene/director.h"

#include <gtest/gtest.h>

#include "../../rules/battle/arena.h"

namespace morvane::views {
namespace {

using Finished = BattleDirector::Finished;
using Hold = BattleDirector::Hold;

struct DirectorTest : testing::Test {
  EntityRef Fighter(double health, double strength, int32_t team, glm::vec2 position) {
    auto fighter = std::make_shared<BattleEntity>(arena.Type(health, strength),
                                                  HeroData(std::to_string(++count), "", 1, Rarity::Common), tables);
    fighter->teamId = team;
    fighter->position = position;
    return fighter;
  }
  EntityRef Enemy(double health = 40) { return Fighter(health, 5, kEnemyTeam, {1, 0}); }

  void Begin(double strength = 10) {
    heard.push_back(director.Message.Connect([this](const BattleMessage& m) { log.push_back(m); }));
    heard.push_back(director.BattleFinished.Connect([this](Finished how) { ends.push_back(how); }));
    director.CreateSimulation(3, {Fighter(100, strength, kPlayerTeam, {0, 0})}, {}).isAutoBattle = true;
    director.Start();
  }
  void Run(float seconds, float frame = 0.02f) {
    for (float left = seconds; left > 0 && ends.empty(); left -= frame) director.Update(frame);
  }

  Arena arena;
  BattleTables tables;
  BattleDirector director{tables};
  int count = 0;
  std::vector<BattleMessage> log;
  std::vector<Finished> ends;
  std::vector<Connection> heard;
};

TEST_F(DirectorTest, WavesEnterOneAfterTheOtherUntilOneSideIsLeft) {
  for (int i = 0; i < 3; ++i) director.AddWave({Enemy(), nullptr});
  Begin();
  std::vector<int32_t> waves;
  for (int i = 0; i < 5000 && ends.empty(); ++i) {
    director.Update(0.02f);
    if (waves.empty() || waves.back() != director.CurrentWaveIndex()) waves.push_back(director.CurrentWaveIndex());
  }
  EXPECT_EQ(waves, (std::vector<int32_t>{1, 2, 3}));
  EXPECT_EQ(ends, std::vector{Finished::Team0});
}

TEST_F(DirectorTest, PausesSpeedAndSlowFramesChangeNothingInTheFight) {
  std::vector<std::vector<std::string>> logs;
  for (const int way : {0, 1, 2, 3}) {
    BattleDirector fight{tables};
    std::vector<BattleMessage> told;
    bool hasEnded = false;
    const Connection message = fight.Message.Connect([&](const BattleMessage& m) { told.push_back(m); });
    const Connection end = fight.BattleFinished.Connect([&](Finished) { hasEnded = true; });
    for (int i = 0; i < 2; ++i) fight.AddWave({Enemy(), Enemy(55)});
    fight.CreateSimulation(11, {Fighter(300, 9, kPlayerTeam, {0, 0})}, {}).isAutoBattle = true;
    fight.Start();
    for (int frame = 0; frame < 20'000 && !hasEnded; ++frame) {
      if (way == 1 && frame % 100 == 50) fight.Set(Hold::PlayerPause, true);
      if (way == 1 && frame % 100 == 70) fight.Set(Hold::PlayerPause, false);
      if (way == 2) fight.SetSpeedUp(frame / 40 % 2 == 0);
      fight.Update(way == 3 ? 0.33f : 0.016f);
    }
    EXPECT_TRUE(hasEnded);
    logs.push_back(Lines(told, fight.Simulation()->State()));
  }
  EXPECT_GT(logs[0].size(), 20u);
  for (size_t i = 1; i < logs.size(); ++i) EXPECT_EQ(logs[0], logs[i]) << i;
}

TEST_F(DirectorTest, TimeRunsOutOnceAlsoWhenABossComes) {
  const EntityRef boss = Enemy(1000);
  boss->isBoss = true;
  director.AddWave({Enemy(1e9)});
  director.AddWave({boss});
  director.SetTimeLimit(5);
  const Connection intro = director.WaveEntered.Connect([this](BattleEntity* b) { director.Set(Hold::BossIntro, b); });
  Begin();
  director.Update(0.01f);
  director.Update(5);  // past the limit
  ASSERT_TRUE(ends.empty());
  director.GetCurrentEnemies().front()->Die(*director.Simulation());
  director.Update(0.01f);
  EXPECT_TRUE(director.IsHeldBy(Hold::BossIntro));
  EXPECT_EQ(ends, std::vector{Finished::TimeOut});
  const size_t told = log.size();
  director.Set(Hold::BossIntro, false);
  director.Set(Hold::PlayerPause, false);
  for (int i = 0; i < 100; ++i) director.Update(0.1f);
  EXPECT_EQ(log.size(), told);
  EXPECT_EQ(ends.size(), 1u);
  EXPECT_EQ(director.RemainingTime(), 0);
}

TEST_F(DirectorTest, WithoutALimitThereIsNoTime) {
  director.AddWave({Enemy(1e9)});
  Begin(0);
  Run(30);
  EXPECT_FALSE(director.RemainingTime());
  EXPECT_TRUE(ends.empty() || ends.front() == Finished::Team1);
}

}  // namespace
}  // namespace morvane::views
