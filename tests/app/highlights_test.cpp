// Every kind of mark lights when its reason comes, and not before.
#include "../services/platform/listening_device.h"
#include "game_test.h"
#include "gamestate/transactions/adventure.h"
#include "gamestate/transactions/dungeon.h"
#include "gamestate/transactions/heroes.h"
#include "gamestate/transactions/progress.h"
#include "rules/heroes/roster/hero_manager.h"

namespace morvane::app {
namespace {

struct HighlightsTest : GameTest {
  ~HighlightsTest() override { game.reset(); }  // before the desk goes

  void Apply(auto transaction) { ASSERT_TRUE(game->database.ApplyTransaction(std::move(transaction))); }
  void Give(RewardsContainer rewards) {
    Apply(TutorialSetIdWithRewardTransaction_v2{.tutorialId = std::to_string(++gifts), .rewards = std::move(rewards)});
  }
  void Win(const char* path, int32_t points) {
    Apply(DungeonAdventureBattleTransaction_v3{
        .locationId = "location_01", .dungeonId = "dungeon_01", .pathId = path, .point = points});
  }
  void Unlock(const char* dungeon) {
    Apply(DungeonUnlockTransaction_v2{"location_01", dungeon, 0, ToUnixtime(clock.UtcNow())});
  }
  bool IsLit(const char* context) const { return game->views.highlights.HasHighlight(context); }

  ListeningSupport desk;
  int gifts = 0;
};

TEST_F(HighlightsTest, AllThirteenLight) {
  settings.device.support = &desk;
  Start();
  Play(3);
  EXPECT_TRUE(IsLit("summon"));  // a new player has a scroll

  const auto baker = [](const char* id) { return HeroData(id, "baker", 1, Rarity::Rare); };
  const auto summonTwins = [&] {
    Give({.heroRewards = {baker("b"), baker("c")}});
    Rules().heroes.CheckAndAddToFusibleHighlight(baker("c"));
  };
  const auto comeBackToACrowd = [&] {  // after a start with few heroes, the mark waits for the next start
    for (int i = 0; i < 7; ++i) Give({.heroRewards = {{"w" + std::to_string(i), "warrior", 2, Rarity::Common}}});
    Close();
    Start();
    Play(3);
  };
  const auto findSword = [&] {
    Apply(HeroFormationSet({"w0"}));
    Give({.gearRewards = {{.instanceId = "sword", .gearId = "flame_sword", .level = 1}}});
  };
  const std::pair<std::vector<const char*>, std::function<void()>> story[] = {
      {{"adventureFight"}, [&] { Give({.heroRewards = {baker("a")}}); }},
      {{"heroFusing"}, summonTwins},
      {{"heroDismiss"}, comeBackToACrowd},
      {{"manageHeroes"}, findSword},
      {{}, [&] { Win("path_01", 1); }},  // the next battle needs a star, so only a chest can light the map
      {{"adventureMap"}, [&] { Win("path_01", 2); }},
      {{"market"}, [&] { Apply(TutorialSetIdTransaction{"5e08b281-8433-4665-b03b-cff07b5a6c5c"}); }},
      {{"world"}, [&] { Win("path_01", 3), Win("path_02", 4), Win("path_03", 4); }},
      {{"labyrinth", "labyrinthShop"}, [&] { Unlock("dungeon_02"); }},
      {{"royalHunt"}, [&] { Unlock("dungeon_03"); }},
      {{"villageSiege"}, [&] { clock.Advance(8 * 3600); }},
      {{"support"}, [&] { desk.letters = 1, game->platform.support.RequestUnreadMessageCount(); }},
  };
  for (const auto& [contexts, happen] : story) {
    for (const char* context : contexts) EXPECT_FALSE(IsLit(context)) << context;
    happen();
    for (const char* context : contexts) EXPECT_TRUE(IsLit(context)) << context;
  }
}

}  // namespace
}  // namespace morvane::app
