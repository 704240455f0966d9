// The main scene, with the whole game behind it. What a player does there is told by the texts of tests/play/.
#include <glm/geometric.hpp>

#include "game_test.h"
#include "gamestate/transactions/adventure.h"
#include "rules/dungeon/balancing_bot.h"
#include "services/platform/support/reviews.h"
#include "tutorial/commands/dungeon_commands.h"
#include "ui/guidance/tutorial_ui_manager.h"
#include "ui/guidance/tutorials.h"
#include "ui/screens/navigation_events.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/fighters/bars.h"
#include "views/battle/fighters/entity_view_manager.h"
#include "views/common/reviews.h"
#include "views/dungeon/dungeon_context.h"
#include "views/dungeon/openers.h"
#include "views/dungeon/scene/review_prompt.h"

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

using LinkTest = GameTest;

TEST_F(LinkTest, EveryDoorLeadsSomewhere) {
  Start();
  for (int32_t link = 1; link <= static_cast<int32_t>(ScreenLink::Settings); ++link) {
    EXPECT_TRUE(game->views.links.Find(static_cast<ScreenLink>(link))) << NameOf(static_cast<ScreenLink>(link));
  }
}

TEST_F(MainSceneTest, AsksForAReviewOnceAndOnlyThoseWhoKnowTheGame) {
  int launched = 0;
  std::vector<Connection> flows;
  const auto prepare = [&] {
    PrepareReview();
    flows.push_back(game->contexts.GetConfig<ReviewRequestConfig>()->reviewFlow->Launched.Connect([&] { ++launched; }));
  };
  prepare();
  ReviewPrompt::Instance()->HandleReviews();
  Play(2);
  EXPECT_EQ(launched, 0);

  for (const char* path : {"path_01", "path_02", "path_03", "path_04"}) WinPath("dungeon_01", path, 4);
  ReviewPrompt::Instance()->HandleReviews();  // what was refused is forgotten
  Play(2);
  EXPECT_EQ(launched, 0);
  prepare();
  ReviewPrompt::Instance()->HandleReviews();
  Play(0.8f);
  EXPECT_EQ(launched, 0);
  Play(0.4f);
  ReviewPrompt::Instance()->HandleReviews();
  Play(2);
  EXPECT_EQ(launched, 1);
}

TEST_F(MainSceneTest, ADungeonOpensADoorOfTheVillage) {
  const auto isLocked = [this] {
    Scene().OpenVillage({});
    Play(1);
    const bool isGrey = game->engine.world.Root().FindBelow("labyrinth")->GetBelow<Group>()->grey > 0;
    Scene().OpenDungeon();
    Play(1);
    return isGrey;
  };
  EXPECT_TRUE(isLocked());
  ASSERT_TRUE(game->rules->Find("location_01", "dungeon_02")->TriggerUnlock());
  EXPECT_FALSE(isLocked());
}

TEST_F(MainSceneTest, TheBarStaysAwayWhileAFinishedDungeonIsCelebrated) {
  RunBot(Scene().ShownDungeon(), {.do100Percent = true, .sessionInterval = 0.5, .sessionWait = 1e9});
  std::deque<Quest>& quests = Scene().ShownDungeon().quests.all;
  for (Quest& quest : quests) ASSERT_TRUE(&quest == &quests.back() || quest.ClaimQuest()) << quest.id;
  bool hasBar = true;
  const Connection shown = GlobalEventBus::Instance()->Listen<ShowNavigation>([&](const auto&) { hasBar = true; });
  const Connection hidden = GlobalEventBus::Instance()->Listen<HideNavigation>([&](const auto&) { hasBar = false; });
  OpenQuest(quests.back().id);
  Play(1);
  Tap("quest_screen.claimButton");
  Play(2);
  EXPECT_TRUE(IsShown("dungeon_finished.dungeonName"));
  EXPECT_FALSE(hasBar);
  Play(4);
  EXPECT_TRUE(hasBar);
}

struct Blocker final : ICommand {
  void OnEnter(StateMachineContext&) override { TutorialUIManager::Instance()->BlockButtons(); }
  bool IsFinished() const override { return false; }
  void Serialize(Archive&) override {}
};

// All fighters appear anew when the player comes back into a dungeon.
TEST_F(MainSceneTest, ABarHangsOverItsFighterFromTheFirstMoment) {
  Scene().OpenVillage({});
  Play(1);
  Scene().OpenDungeon();
  Engine& engine = game->engine;
  int bars = 0;
  for (int frame = 0; frame < 3; ++frame) {
    Play(0.05f);
    for (EntityViewManager* fighters : engine.world.Root().AllBelow<EntityViewManager>()) {
      fighters->Each([&](const BattleEntityView& fighter) {
        const Healthbar* bar = HealthBarManager::Instance()->Find(fighter);
        if (!bar) return;
        ++bars;
        Widget& widget = *bar->Object().Get<Widget>();
        engine.display.LayOut(engine.world);
        const glm::vec2 shown = widget.ScreenPosition();
        HangOver(fighter, widget);
        engine.display.LayOut(engine.world);
        EXPECT_LT(glm::distance(shown, widget.ScreenPosition()), 2);
      });
    }
  }
  EXPECT_GT(bars, 0);
}

// Or bars and labels would hang in the dark.
TEST_F(MainSceneTest, APageFadesOutOverTheWorld) {
  const Camera& world = SimpleCamera::Instance()->GetCamera();
  Tap("dungeon_v2.adventureButton");
  Play(1);
  EXPECT_FALSE(world.IsRunning()) << "nobody sees it";
  Menu().PopTopScreen();
  Play(0.05f);
  EXPECT_TRUE(IsShown("adventure_screen"));
  EXPECT_TRUE(world.IsRunning());
}

// Replaced by another one, or ended by a change of scenes.
TEST_F(MainSceneTest, AScriptThatBreaksOffLeavesNothingBlocked) {
  int finished = 0;
  const Connection heard = Tutorials::Instance()->TutorialFinished.Connect([&] { ++finished; });
  const auto block = [] {
    Commands script;
    script.push_back(std::make_unique<Blocker>());
    Tutorials::Instance()->PushCommands(std::move(script), "test");
  };
  const auto canOpenMap = [] {
    return TutorialUIManager::Instance()->NameOfPress(*UIManager::Instance()->GetUIObjects("dungeon_v2.mapButton")[0]);
  };
  block();
  EXPECT_FALSE(canOpenMap());
  Tutorials::Instance()->PushCommands({}, "nothing");
  EXPECT_TRUE(canOpenMap());
  Play(0.1f);
  EXPECT_FALSE(CanStartTutorial());
  EXPECT_EQ(finished, 1);

  block();
  game->ui.lifecycle.SwitchState(SceneMapping::Dungeon);
  Play(3);
  EXPECT_TRUE(canOpenMap());
}

TEST_F(MainSceneTest, AScriptFliesAlongWithAWisp) {
  const auto run = [this](std::unique_ptr<ICommand> command) {
    Commands script;
    script.push_back(std::move(command));
    Tutorials::Instance()->PushCommands(std::move(script), "test");
    Play(3);
  };
  const SimpleCamera& camera = *SimpleCamera::Instance();
  run(std::make_unique<tutorial::FollowWispTutorialStartCommand>());
  const glm::vec3 wisp = Scene().Scene()->GetTutorialWisp().WorldPlace().position;
  EXPECT_LT(glm::distance(camera.PivotPosition(), wisp), 1.5f);
  run(std::make_unique<tutorial::FollowWispTutorialEndCommand>());
  const glm::vec3 rests = camera.PivotPosition();
  Play(1);
  EXPECT_LT(glm::distance(camera.PivotPosition(), rests), 0.01f);
}

}  // namespace
}  // namespace morvane::app
