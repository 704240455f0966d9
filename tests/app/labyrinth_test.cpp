// The labyrinth's scene when something is out of the ordinary. A whole run is played in tests/play/labyrinth.play.
#include <gmock/gmock.h>

#include "engine/graphics/collation.h"
#include "foundation/ports.h"
#include "game_test.h"
#include "gamestate/transactions/heroes.h"
#include "rules/modes/labyrinth/run/battles.h"
#include "ui/screens/screen_controller.h"
#include "views/battle/battle_context.h"
#include "views/common/cards/hero_card.h"
#include "views/modes/labyrinth/floor/labyrinth_manager.h"
#include "views/modes/labyrinth/floor/visits.h"
#include "views/modes/labyrinth/handover.h"
#include "views/modes/labyrinth/labyrinth_context.h"

namespace morvane::app {
namespace {

struct LabyrinthTest : GameTest {
  LabyrinthTest() {
    Start();
    Play(3);
    HeroSummonTransaction_v4 summon{.poolId = "main"};
    for (const char* hero : {"warrior", "archer", "mage"}) summon.heroes.emplace_back(hero, hero, 10, Rarity::Common);
    Apply(summon);
    run.emplace(*game->rules, *game->rules->Section<LabyrinthConfig>().GetConfig("default.v1"));
    EXPECT_TRUE(run->Begin());
  }
  void Apply(Transaction transaction) { ASSERT_TRUE(game->database.ApplyTransaction(std::move(transaction))); }
  void StandOn(const char* node, std::vector<std::string> artifacts = {}) {
    LabyrinthRun::Claim claim = run->MakeClaim(Node(node));
    claim.labyrinthRewardContainer->artifactRewards = std::move(artifacts);
    Apply(claim);
  }
  void Enter(const char* id = "default.v1") {
    EnterLabyrinth(id);
    Play(2);
  }
  void TapNode(const char* id) {
    LabyrinthManager::Instance()->GetNode(id)->Clicked();
    Play(0.5f);
  }
  const FloorNode& Node(const char* id) const { return *run->Floor().GetNode(id); }
  SceneMapping Scene() const { return game->ui.lifecycle.State(); }

  std::optional<LabyrinthRun> run;
};

TEST_F(LabyrinthTest, WithoutARunThePlayerIsBackInTheDungeon) {
  Enter("gone");
  EXPECT_EQ(Scene(), SceneMapping::Dungeon);

  auto& scene = const_cast<LabyrinthFloorConfig&>(run->Floor()).labyrinthSceneReference;
  const auto floor = std::exchange(scene, {});
  Enter();
  EXPECT_EQ(Scene(), SceneMapping::Dungeon);
  scene = floor;

  Enter();
  ASSERT_EQ(Scene(), SceneMapping::Labyrinth);
  files.failAt = files.steps;
  clock.Advance(2 * 86400);
  Play(2);
  EXPECT_EQ(Scene(), SceneMapping::Dungeon);
  EXPECT_TRUE(game->HasStarted());
  EXPECT_TRUE(IsShown("refused_box.okButton"));  // the scene in which it was refused has gone
}

TEST_F(LabyrinthTest, ABattleConfirmedInTheLastMomentBelongsToTheOldRun) {
  Enter();
  TapNode("a1");
  clock.Advance(run->GetRemainingTimeSpan().TotalSeconds() - 0.2);
  Tap("labyrinth_battle.battleBtn");
  Play(3);
  ASSERT_EQ(Scene(), SceneMapping::Battle);
  EXPECT_EQ(run->CurrentNode().id, "a1");
  BattleContext::Instance()->SwitchBackToScene();
  Play(2);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "labyrinth_reset");
  EXPECT_EQ(run->CurrentNode().id, "start");
}

TEST_F(LabyrinthTest, AnArtifactNodeWithNothingLeftLeadsOn) {
  std::vector<std::string> all;
  for (const auto& artifact : run->config.artifactConfig->artifacts) all.push_back(artifact->artifactId);
  StandOn("start", all);
  ASSERT_TRUE(run->Select(Node("a2")) && PrepareBattle(*run, Node("a2"))->OnWon());
  Enter();
  EXPECT_EQ(run->NextStep(), LabyrinthStep::ChooseNext);
  TapNode("a2");
  EXPECT_EQ(Menu().ScreenCount(), 0);
  TapNode("b2");
  EXPECT_TRUE(IsShown("labyrinth_battle.battleBtn"));
}

TEST_F(LabyrinthTest, ABattleWhoseEnemiesHaveAllFallenIsWon) {
  const LabyrinthBattle battle = *PrepareBattle(*run, Node("a1"));
  std::vector<HeroStateData> dead;
  for (const HeroConfigAndDb& enemy : GetAllValidHeroConfigAndDbs(battle.waves)) dead.push_back({enemy.id, 0, 0});
  ASSERT_TRUE(run->Select(Node("a1")) && battle.OnHealthResult(dead));
  Enter();
  TapNode("c1");  // in the fog
  EXPECT_EQ(Menu().ScreenCount(), 0);
  TapNode("a1");
  Tap("labyrinth_battle.battleBtn");
  EXPECT_EQ(run->NextStep(), LabyrinthStep::ChooseNext);
}

TEST_F(LabyrinthTest, AsManyAreWokenAsTheNodeAllows) {
  StandOn("e1", {"smelly_cheese_artifact"});
  Apply(LabyrinthHeroHealthSetTransaction{run->Id(), {{"warrior", 0, 0}, {"archer", 0, 0}, {"mage", 0, 0}}});
  Enter();
  TapNode("f1");
  const auto pick = [](const char* id) {
    for (HeroCard* card : Menu().GetCurrentScreen()->Object().AllBelow<HeroCard>()) {
      if (card->CharData()->id == id) card->Button().Clicked();
    }
  };
  pick("warrior");
  Tap("labyrinth_resurrect.confirmBtn");
  ASSERT_EQ(run->CurrentNode().id, "e1");  // one is not enough
  for (const char* hero : {"archer", "mage", "warrior", "mage"}) pick(hero);
  Tap("labyrinth_resurrect.confirmBtn");
  const auto health = [this](const char* id) { return GetHealth(run->Stored().heroStateInfo, id); };
  EXPECT_EQ((std::array{health("warrior"), health("archer"), health("mage")}), (std::array{0.f, 0.5f, 0.5f}));
}

TEST_F(LabyrinthTest, APlayerWhoseHeroesHaveAllFallenIsToldWhatHelps) {
  Apply(LabyrinthHeroHealthSetTransaction{run->Id(), {{"warrior", 0, 0}, {"archer", 0, 0}}});
  Enter();
  TapNode("a1");
  EXPECT_FALSE(IsShown("labyrinth_battle.allFallen"));
  Tap("labyrinth_battle.closeButton");
  Play(1);
  for (const HeroRef& hero : run->heroes.GetAvailableHeroes()) {
    Apply(LabyrinthHeroHealthSetTransaction{run->Id(), {{hero->id, 0, 0}}});
  }
  TapNode("a1");
  EXPECT_TRUE(IsShown("labyrinth_battle.allFallen"));
  Tap("labyrinth_battle.battleBtn");  // which would close all other ways
  EXPECT_TRUE(IsShown("labyrinth_battle.allFallen"));
  EXPECT_FALSE(PrepareBattle(*run, Node("a1"))->CanRetry());
}

TEST_F(LabyrinthTest, TheOverviewCannotTakeTheCameraFromTheChest) {
  StandOn("i1");
  ASSERT_TRUE(run->Select(Node("boss")) && PrepareBattle(*run, Node("boss"))->OnWon());
  Enter();
  ASSERT_TRUE(IsShown("labyrinth_chest_intro"));
  Tap("labyrinth_chest_intro.clickCatcher");
  Play(0.8f);
  ASSERT_TRUE(IsShown("labyrinth.stageText"));
  EXPECT_FALSE(IsShown("labyrinth.switchCamera"));
}

// The time is over when the player comes, and again while he looks at what he has got.
TEST_F(LabyrinthTest, TheChestIsOpenedBeforeANewRunBegins) {
  StandOn("i1");
  ASSERT_TRUE(run->Select(Node("boss")) && PrepareBattle(*run, Node("boss"))->OnWon());
  clock.Advance(2 * 86400);
  Enter();
  const auto coins = [this] {
    return game->database.Live().inventory.currencies.GetItem(InventoryItemType::AncientCoin);
  };
  const int32_t before = coins();
  Tap("labyrinth_chest_intro.clickCatcher");
  Play(4);
  clock.Advance(2 * 86400);
  Play(1);
  Tap("reward_screen.clickCatcher");
  Play(3);
  EXPECT_GT(coins(), before);
  EXPECT_EQ(Menu().GetCurrentScreenId(), "labyrinth_reset");
  EXPECT_EQ(run->CurrentNode().id, "start");
}

// What a labyrinth of several floors needs between them.
TEST_F(LabyrinthTest, AFinishedFloorCanOfferEpicArtifactsAndSayThatItIsDone) {
  auto& fleece =
      const_cast<LabyrinthArtifactConfig&>(*run->config.artifactConfig->GetArtifactConfig("golden_fleece_artifact"));
  const auto rarity = std::exchange(fleece.rarityType, LabyrinthArtifactConfig::Rarity::Epic);
  StandOn("chest");
  Enter();
  int done = 0;
  TriggerArtifactSelectionScreen(*run, Node("chest"), [&done] { ++done; });
  Play(1);
  EXPECT_THAT(run->Stored().floor.GetNode("chest").artifacts, testing::ElementsAre(fleece.artifactId));
  Tap("epic_artifact_card.button");
  Play(1);
  EXPECT_THAT(run->Stored().inventory.artifacts, testing::ElementsAre(fleece.artifactId));
  TriggerFloorFinishedScreen(*run->KindOf<LabyrinthEndNodeConfig>(Node("chest")), [&done] { ++done; });
  Play(1);
  EXPECT_EQ(done, 1);
  Tap("labyrinth_floor_finished.okButton");
  EXPECT_EQ(done, 2);
  fleece.rarityType = rarity;
}

TEST_F(LabyrinthTest, TheCameraSwitchesBetweenItsTwoPresets) {
  Enter();
  const float near = SimpleCamera::Instance()->radius;
  LabyrinthContext::Instance()->SwitchCameraConfig();
  EXPECT_GT(SimpleCamera::Instance()->radius, near);
  LabyrinthContext::Instance()->SwitchCameraConfig();
  EXPECT_EQ(SimpleCamera::Instance()->radius, near);
}

struct Reports : Telemetry {
  void TrackEvent(std::string_view name, float) override {
    if (name.starts_with("artifact/") || name.starts_with("labyrinthPath/")) events.emplace_back(name);
  }
  std::vector<std::string> events;
};
struct LabyrinthTelemetryTest : Reports, LabyrinthTest {};

TEST_F(LabyrinthTelemetryTest, AnArtifactIsReportedOnceItIsStored) {
  ASSERT_TRUE(run->Select(Node("a2")) && PrepareBattle(*run, Node("a2"))->OnWon());
  Apply(LabyrinthNodeInfoSetArtifactsTransaction{run->Id(), "a2", {"red_rag_artifact", "rolling_pin_artifact"}});
  Enter();
  files.failAt = files.steps;
  Tap("rare_artifact_card.button");
  Play(1);
  EXPECT_THAT(events, testing::IsEmpty());
  files.failAt = MemoryFiles().failAt;
  Tap("refused_box.okButton");
  Play(1);
  TapNode("a2");
  Tap("rare_artifact_card.button");
  EXPECT_THAT(events, testing::ElementsAre("artifact/red_rag_artifact/shown", "artifact/rolling_pin_artifact/shown",
                                           "artifact/red_rag_artifact/selected"));
}

TEST_F(LabyrinthTelemetryTest, APathIsReportedByItsEnds) {
  LabyrinthManager::TrackPath("start", "a1");
  EXPECT_THAT(events, testing::ElementsAre("labyrinthPath/start-a1"));
}

TEST(Collation, IgnoresCapitalsAndAccents) {
  const std::array names = {"Anker", "Äpfel", "besen", "Élan", "Zange", "ёж", "Жук", "як"};
  EXPECT_TRUE(std::ranges::is_sorted(names, {}, CollationKey));
}

}  // namespace
}  // namespace morvane::app
