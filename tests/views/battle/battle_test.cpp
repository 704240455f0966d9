// The roads through a battle.
#include "battle_test.h"

namespace morvane::views {
namespace {

TEST_F(BattleTest, Won) {
  Open(MakeRecord(MakeWaves({{"rat", "bat", "rat"}, {"cup_crab", "rat", "bat", "candle_imp"}})));
  Play(1);
  Shot("selection");
  Tap("battle_selection.fightBtn");
  Play(1);
  Shot("fight_1");
  for (int i = 2; i < 8; ++i) {
    Play(1.1f);
    Shot("fight_" + std::to_string(i));
  }
  for (int i = 0; i < 90 && Battle().State() == BattleContext::BattleState::Running; ++i) Play(1);
  EXPECT_EQ(log, "started won ");
  Play(8);
  Shot("rewards");
  Tap("battle_rewards.doneButton");
  Play(1);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::Dungeon);
}

}  // namespace
}  // namespace morvane::views
