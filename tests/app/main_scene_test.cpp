// The main scene, with the whole game behind it. What a player does there is told by the texts of tests/play/.
#include "gamestate/transactions/adventure.h"
#include "running_game.h"
#include "services/reviews.h"
#include "views/common/reviews.h"
#include "views/dungeon/dungeon_context.h"

namespace morvane::app {
namespace {

struct MainSceneTest : GameTest {
  MainSceneTest() {
    Start();
    Play(3);
  }
  void WinPath(const char* dungeon, const char* path, int32_t points) {
    ASSERT_TRUE(game->database.ApplyTransaction(DungeonAdventureBattleTransaction_v3{
        .locationId = "location_01", .dungeonId = dungeon, .pathId = path, .point = points}));
  }
  DungeonContext& Scene() { return *DungeonContext::Instance(); }
};

struct CountingFlow final : ReviewFlow {
  int launched = 0;
  void Launch() override { ++launched; }
};

// The gate: an area of the first dungeon has to be open.
TEST_F(MainSceneTest, AsksForAReviewOnceAndOnlyThoseWhoKnowTheGame) {
  struct Reviews final : ReviewManager {
    std::shared_ptr<CountingFlow> flow = std::make_shared<CountingFlow>();
    std::shared_ptr<ReviewFlow> PrepareReviewFlow() override { return flow; }
  } reviews;
  PrepareReview();
  Scene().HandleReviews();
  Play(2);
  EXPECT_EQ(reviews.flow->launched, 0);

  for (const char* path : {"path_01", "path_02", "path_03", "path_04"}) WinPath("dungeon_01", path, 4);
  Scene().HandleReviews();  // what was refused is forgotten
  Play(2);
  EXPECT_EQ(reviews.flow->launched, 0);
  PrepareReview();
  Scene().HandleReviews();
  Play(0.8f);
  EXPECT_EQ(reviews.flow->launched, 0);
  Play(0.4f);
  Scene().HandleReviews();
  Play(2);
  EXPECT_EQ(reviews.flow->launched, 1);
}

// Once there is a labyrinth.
TEST_F(MainSceneTest, ADungeonOpensADoorOfTheVillage) {
  game->views.links.Add(ScreenLink::Labyrinth, [](const LinkRequest&) {});
  const auto isLocked = [this] {
    Scene().OpenVillage({});
    Play(1);
    const bool isGrey = game->engine.world.Root().FindBelow("labyrinth")->GetBelow<Group>()->grey > 0;
    Scene().OpenDungeon();
    Play(1);
    return isGrey;
  };
  EXPECT_TRUE(isLocked());
  ASSERT_TRUE(game->rules->dungeons.Find("location_01", "dungeon_02")->TriggerUnlock());
  EXPECT_FALSE(isLocked());
}

}  // namespace
}  // namespace morvane::app
