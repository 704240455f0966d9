#include <gmock/gmock.h>

#include "game_test.h"

namespace morvane::app {
namespace {

using BootTest = GameTest;

TEST_F(BootTest, BeginsANewGameOnce) {
  Start();
  Play(3);
  ASSERT_TRUE(game->HasStarted());
  const std::string id = game->database.Live().statistics.meta.mvid.value_or("");
  EXPECT_THAT(id, testing::MatchesRegex("MV_[0-9a-f]+"));
  EXPECT_EQ(id.size(), 35u);
  Close();
  Start();
  Play(3);
  EXPECT_EQ(game->database.Live().statistics.meta.mvid, id);
}

TEST_F(BootTest, TellsOfDamagedProgressAndGoesOn) {
  Start();
  Play(3);
  Close();
  for (auto& [name, bytes] : files.files) {
    if (name.starts_with("v1_")) bytes = "?";
  }
  Start();
  Play(3);
  EXPECT_FALSE(game->HasStarted());
  EXPECT_TRUE(IsShown("damaged_box"));
  Tap("damaged_box.okButton");
  Play(3);
  EXPECT_TRUE(game->HasStarted());
}

TEST_F(BootTest, WaitsUntilProgressCanBeStored) {
  Start();
  files.failAt = 0;
  Play(3);
  EXPECT_TRUE(IsShown("disk_fails_box"));
  files.failAt = -1;
  Tap("disk_fails_box.okButton");
  Play(3);
  EXPECT_TRUE(game->HasStarted());
}

}  // namespace
}  // namespace morvane::app
