// Scripts in the running game: what they block, and that they let go of it whatever happens.
#include <gmock/gmock.h>

#include "engine/widgets/label.h"
#include "game_test.h"
#include "gamestate/transactions/progress.h"
#include "rules/dungeon/progress/migrations.h"
#include "tutorial/runner.h"
#include "tutorial/tutorial_check.h"
#include "ui/screens/screen_controller.h"
#include "views/common/screen_links.h"

namespace morvane::app {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

// Each test begins in a game that has run for 3 seconds. Scripts and conditions are written as
// YAML and read like other content, so their parsing is tested along with them.
struct TutorialTest : GameTest {
  TutorialTest() {
    Start();
    Play(3);
  }

  // The counter gives each text a name of its own, written_1, written_2 and so on, so a later text
  // does not replace one that a script still uses.
  const TutorialConfig& Write(const std::string& fields) {
    const std::string name = "written_" + std::to_string(++written);
    game->content.AddFile("tutorials/" + name + ".yaml", "class: TutorialConfig\n" + fields);
    game->content.Read();
    return *game->content.Find<TutorialConfig>(name);
  }
  void Run(const std::string& commands) { Runner().PushTutorial(Write("commands:\n" + commands)); }
  // The config has no commands, so nothing runs; the condition is only evaluated against the
  // present state of the game.
  bool Holds(const std::string& condition) { return Write("conditions: [" + condition + "]").conditions.Evaluate(); }
  void Give(std::vector<HeroData> heroes) {
    ASSERT_TRUE(game->database.ApplyTransaction(TutorialSetIdWithRewardTransaction_v2{
        .tutorialId = "gift", .rewards = RewardsContainer{.heroRewards = std::move(heroes)}}));
  }
  // Sends a real press to the place of the first element with this id, so a block that lies over
  // it has its effect. The element must be present.
  void TapOn(const std::string& id) {
    const glm::vec2 at = ScreenPositionOf(game->ui.elements.GetUIObjects(id).at(0)->Object());
    game->engine.input.Press(0, at);
    game->engine.input.Lift(0, at);
    Play(0.1f);
  }
  static TutorialContext& Runner() { return *TutorialContext::Find(); }
  static TutorialUIManager& Elements() { return *TutorialUIManager::Instance(); }

  int written = 0;
};

TEST_F(TutorialTest, ScriptThatBreaksOffLeavesNothingBehind) {
  const std::string pointAndTalk = R"(
- PushTutorialScreenCmd: tutorial_hint
- BlockHighlightWaitButtonCmd: {interfaceIds: [adventure_button], ignoreBackButton: true})";
  // Three ways to break off: cancelling, a second script that takes over, and a screen that
  // removes the awaited button.
  const std::function<void()> ends[] = {
      [] { Runner().CancelTutorial(); }, [this] { Run("- TelemetryTrackCmd: other"); },
      [] { Open(ScreenLink::Adventure); },  // its button is gone, and the player would be caught
  };
  for (const auto& end : ends) {
    Run(pointAndTalk);
    Play(0.5f);
    // This is not the awaited button, so no screen may open. It shows that the block was up before
    // end() has to lift it.
    TapOn("heroes_button");
    ASSERT_EQ(Menu().ScreenCount(), 0);
    end();
    Play(4);
    EXPECT_FALSE(TutorialIsActive() || Elements().IsBlocking() || game->ui.backButton.ignoreBackButtonOnScreen);
    EXPECT_TRUE(Elements().Highlighted().empty());
    EXPECT_EQ(ScreenController::TutorialInstance()->ScreenCount(), 0);
    game->ui.elements.NotifyButtonClicked("adventure_button");  // the sanitizer sees who still listens
  }
}

TEST_F(TutorialTest, LessonWaitsUnderABox) {
  Run("- BlockHighlightWaitButtonCmd: [adventure_button]");
  game->database.Refused();
  Play(6);
  EXPECT_TRUE(TutorialIsActive());
  // The box has to be answerable although the lesson lets only adventure_button through, and the
  // lesson must still be there afterwards.
  TapOn("refused_box.okButton");
  Play(1);
  TapOn("adventure_button");
  EXPECT_FALSE(TutorialIsActive());
}

TEST_F(TutorialTest, PanelThatFadesLiftsOnlyItsOwnBlock) {
  // The hint is pushed and popped at once while the dialog is still fading. The end of that fade
  // must not take away the block which a later command has set up.
  Run(R"(
- WaitForTutorialDialog: {tutorial_panel screen: Hello}
- PushTutorialScreenCmd: tutorial_hint
- PopTutorialScreenCmd
- BlockHighlightWaitButtonCmd: [dungeon_v2.statsButton]
- BlockHighlightWaitButtonCmd: [nothing])");
  Play(1);
  TapOn("guide_tap");
  Play(0.5f);
  EXPECT_EQ(ScreenController::TutorialInstance()->ScreenCount(), 0);  // the hint never came
  // Only statsButton is let through now. If the fading panel had lifted this block too, a screen
  // would open here.
  TapOn("adventure_button");
  EXPECT_EQ(Menu().ScreenCount(), 0);
  TapOn("dungeon_v2.statsButton");
  Play(0.5f);
  // The popup is open and the script waits for the id nothing, so a tap beside the popup must not
  // close it.
  game->engine.input.Press(0, {4, 400});  // beside the popup
  game->engine.input.Lift(0, {4, 400});
  Play(0.5f);
  EXPECT_EQ(Menu().ScreenCount(), 1);
}

TEST_F(TutorialTest, LeadsToCardsThatAreFarDownTheList) {
  std::vector<HeroData> heroes;
  // Only hero_110 gets a 1 where the other 119 get a 2, so the lesson has a single hero to lead
  // to.
  for (int i = 0; i < 120; ++i)
    heroes.emplace_back("hero_" + std::to_string(i), "warrior", i == 110 ? 1 : 2, Rarity::Common);
  Give(heroes);
  Open(ScreenLink::HeroesDismiss);
  Run("- DynamicDismissTutorial");
  Play(2);
  EXPECT_THAT(Elements().Highlighted(), ElementsAre("hero_110"));
  TapOn("hero_110");
  EXPECT_FALSE(TutorialIsActive());

  // All 120 are Common, so there is nothing to select. The script has to end by itself instead of
  // blocking the screen for a choice that cannot come.
  Run("- DynamicFusingTutorial: SelectHero");  // nobody is rare
  Play(0.1f);
  EXPECT_FALSE(TutorialIsActive() || Elements().IsBlocking());
}

TEST_F(TutorialTest, NameOfABuildingCountsAsTheBuilding) {
  Tap("dungeon_v2.heroSiegeButton");
  Play(1);
  Run("- BlockHighlightWaitButtonCmd: [gear]");
  Play(1);
  const int screens = static_cast<int>(Menu().ScreenCount());
  int tapped = 0;
  // The names share one interface id, so the one that belongs to gear is found by trying. The
  // right one ends the script and with it the loop.
  for (const UiElement* name : game->ui.elements.GetUIObjects("village_label.button")) {
    if (!TutorialIsActive()) break;
    ASSERT_EQ(Menu().ScreenCount(), screens);  // the other names are blocked
    const glm::vec2 at = ScreenPositionOf(name->Object());
    game->engine.input.Press(0, at);
    game->engine.input.Lift(0, at);
    Play(0.5f);
    ++tapped;
  }
  // At least one wrong name must have come before the right one, or the blocking was not tested.
  EXPECT_GT(tapped, 1);
  EXPECT_TRUE(!TutorialIsActive() && IsShown("gear_shop_screen"));
}

TEST_F(TutorialTest, GraphicsBecomeSimplerOnlyOnASlowComputer) {
  game->cheats.allTutorialsDone = false;
  for (const int framesPerSecond : {50, 20}) {
    game->ui.performance.SetGraphicsLevel(GraphicsLevel::High);
    Runner().PushTutorial(*game->content.Find<TutorialConfig>("count_frames"));
    // Two seconds at the given rate: 100 frames of 0.02 s at 50, 40 frames of 0.05 s at 20. The
    // limit expected below is 45, so only the second run ends up Low.
    for (int i = 0; i < 2 * framesPerSecond; ++i) game->engine.Frame(1.f / static_cast<float>(framesPerSecond), false);
    Runner().PushTutorial(*game->content.Find<TutorialConfig>("choose_graphics_level"));
    Play(0.1f);
    EXPECT_EQ(game->ui.performance.CurrentGraphicsLevel(),
              framesPerSecond < 45 ? GraphicsLevel::Low : GraphicsLevel::High);
    EXPECT_EQ(game->settings.GetGraphicsLevel(), GraphicsLevel::High) << "the player's choice stays his";
  }
  EXPECT_TRUE(Holds("LocalTutorialIdCondition: choose_graphics_level"));
}

TEST_F(TutorialTest, OldGameIsPaidItsUpgradeMaterialOnce) {
  // An old install version and claimed quests make a game that is owed material. The check that
  // owed is above 0 keeps the test from passing with nothing to pay.
  ASSERT_TRUE(game->database.ApplyTransaction(InitGameTransaction{.installVersion = "0.24.1"}));
  for (const Quest& quest : game->rules->Find("location_01", "dungeon_01")->quests.all) {
    ASSERT_TRUE(game->database.ApplyTransaction(ClaimQuestRewardTransaction_v3{.id = quest.id}));
  }
  const int32_t owed = GearMigration_v0_24_1::GetMigrationMaterialReward(*game->rules);
  ASSERT_GT(owed, 0);
  const TutorialConfig& payment = *game->content.Find<TutorialConfig>("gear_migration");
  ASSERT_TRUE(payment.conditions.Evaluate());
  Runner().PushTutorial(payment);
  Play(3);
  EXPECT_THAT(game->ui.elements.GetUIObjects("guide").at(0)->Object().Get<Label>()->Text(),
              HasSubstr("owe you " + std::to_string(owed)));
  TapOn("guide_tap");
  EXPECT_EQ(game->database.Live().inventory.currencies.GetItem(InventoryItemType::UpgradeMaterial), owed);
  // The payment makes its own condition false, which keeps it from being offered twice.
  EXPECT_FALSE(payment.conditions.Evaluate());
}

TEST_F(TutorialTest, ContentCheckFindsWhatWouldCatchThePlayer) {
  // The order matters: Write counts from 1, so the fourth text becomes written_4 and waits for
  // itself, which is the expected circle.
  const std::pair<const char*, const char*> mistakes[] = {
      {"commands: [BlockHighlightWaitButtonCmd: [hero.upgradeButon]]", "did you mean hero.upgradeButton?"},
      {"conditions: [UIManagerCondition: nobody]", "nothing has the interface id nobody"},
      {"conditions: [TutorialIdCondition: {tutorial: formation, comp: isFalse}]", "formation, which is never recorded"},
      {"commands: [WaitForSubTutorial: written_4]", "in a circle"},
      {"commands: [SetTutorialIdWithRewardCmd: {tutorial: formation, rewardConfig: {gearDynamicRewards: [{}]}}]",
       "drawn at random"},
      {"conditions: [HighlightCondition: hunt]", "no highlight has the context hunt"},
  };
  game->content.problems.listener = nullptr;
  for (const auto& [fields, complaint] : mistakes) Write(fields);
  // The mark asks for gearShop and the building offers shop. The two do not match, so both
  // contexts have to be reported.
  game->content.AddFile("ui/marked.yaml", "{class: Box, parts: [attention_mark: gearShop]}");
  game->content.AddFile("world/house.yaml", "{class: Place, parts: [building: {highlightContext: shop}]}");
  game->content.Read();
  CheckTutorials(game->engine, game->content);
  const std::vector<std::string> lines = game->content.problems.Lines();
  for (const auto& [fields, complaint] : mistakes) EXPECT_THAT(lines, testing::Contains(HasSubstr(complaint)));
  EXPECT_THAT(lines, testing::Contains(HasSubstr("the context gearShop")));
  EXPECT_THAT(lines, testing::Contains(HasSubstr("the context shop")));
}

TEST_F(TutorialTest, ClockThatWasSetBackDoesNotSilenceTheGuide) {
  // As if the clock had been set back, the entry lies 300 minutes ahead. Waiting until it is a
  // minute old would take 301 minutes, but the condition has to hold right away.
  game->localTutorials.SetEntry("breather", clock.UtcNow() + TimeSpan::FromMinutes(300));
  EXPECT_TRUE(Holds("LocalRepeatableTutorialIdCondition: {tutorial: breather, delayMinutes: 1}"));
}

TEST_F(TutorialTest, KnowsWhatThePlayerHasDone) {
  const auto hasDone = [this](const std::string& deed) { return Holds("HasDoneCondition: " + deed); };
  const std::string deeds[] = {"UpgradeWisps", "UpgradeFountain", "LevelHero", "EquipGear",
                               "FuseHero",     "VisitGearShop",   "WinHunt"};
  Give({{"a", "warrior", 1, Rarity::Common}});
  for (const std::string& deed : deeds) EXPECT_FALSE(hasDone(deed)) << deed;

  // One hero stands for three deeds: level 2 for LevelHero, the sword for EquipGear and CommonPlus
  // for FuseHero. He is a gift, so the conditions go by what the player has, not by how he got it.
  HeroData star{"b", "warrior", 2, Rarity::CommonPlus};
  star.SetGear(GearSlotType::Weapon, "sword");
  Give({star});
  Dungeon& cellar = *game->rules->Find("location_01", "dungeon_01");
  cellar.AddCash(1e6);
  for (Upgradable* thing : {static_cast<Upgradable*>(&cellar.wisps), static_cast<Upgradable*>(&cellar.fountain)}) {
    ASSERT_TRUE(thing->TriggerUpgrade() && thing->ForceApply());
  }
  game->rules->gearShop.UpdateShopStock();
  // WinHunt alone was not brought about, so it must stay false.
  for (const std::string& deed : deeds) EXPECT_EQ(hasDone(deed), deed != "WinHunt") << deed;
}

TEST_F(TutorialTest, ConditionsReadTheGame) {
  Give({{"a", "warrior", 1, Rarity::Common}, {"b", "warrior", 1, Rarity::Common}});
  game->cheats.allTutorialsDone = false;
  game->localTutorials.SetEntry("breather", clock.UtcNow() - TimeSpan::FromMinutes(2));
  // The entry is now 2 minutes and 1 second old: a delay of 2 minutes has passed, one of 2.5 has
  // not. The extra second keeps the first case off the exact border.
  clock.SetUtc(clock.UtcNow() + TimeSpan::FromSeconds(1));
  Dungeon& cellar = *game->rules->Find("location_01", "dungeon_01");
  // Takes off the cash already there, so that just the price of two steps is left, with 0.5 to
  // spare against rounding. CanUpgradeWisps then holds for 2 and fails for 3.
  cellar.AddCash(cellar.wisps.GetAccumulatedCost(3) - cellar.Cash() + 0.5);  // for two steps
  const std::string here = "locationId: location_01, dungeonId: dungeon_01";
  // Several conditions appear on both sides of their border, such as CommonHeroCounter with 2 and
  // 3 for the two heroes given. An id without an entry, like formation, holds even with a delay of
  // 99 minutes.
  const std::pair<std::string, bool> cases[] = {
      {"CanUpgradeWisps: 2", true},
      {"CanUpgradeWisps: 3", false},
      {"CanUpgradeCrystalAndWisps: 2", false},
      {"DungeonEfficiencyCondition: {bottleneckType: Battles, comp: lessOrEqual, threshold: 1}", true},
      {"DungeonFinishedCondition: isFalse", true},
      {"CurrentlyInDungeonCondition: {" + here + "}", true},
      {"KeyCondition: {" + here + ", comparator: equals}", true},
      {"AdventureProgressCondition: {" + here + ", pathId: nowhere, comparator: equals}", false},
      {"MapPieceCondition: {locationId: location_01, comparator: greater}", false},
      {"UnlockedDungeonCondition: {locationId: location_01, dungeonId: dungeon_02}", false},
      {"HeroCountCondition: {heroId: warrior, rarity: Common, comparator: equals, count: 2}", true},
      {"HeroCountCondition: {heroId: warrior, comparator: equals, count: 0}", true},
      {"CommonHeroCounter: 2", true},
      {"CommonHeroCounter: 3", false},
      {"CanUpgradeEquippedHero", false},
      {"CanEquipGearInHeroScreen", false},
      {"InstallVersionCondition: {majorVersion: 0, minorVersion: 29}", true},
      {"InstallVersionCondition: {majorVersion: 1, minorVersion: 5}", false},
      {"InstallVersionCondition: {check: Lower, majorVersion: 1, minorVersion: 5}", true},
      {"ABGroupCondition: []", false},
      {"ABGroupCondition: {comp: isFalse, values: [other]}", true},
      {"ConfigCondition: main_config", true},
      {"BoostActiveCondition: {boostType: Boost_Cash, shouldBe: isFalse}", true},
      {"VillageSiegeProgressCondition: {campaign: 0, level: 9}", true},
      {"VillageSiegeProgressCondition: {campaign: 1, level: 1}", false},
      {"CurrentScreenCondition: {comp: isFalse, screens: [exit_box]}", true},
      {"LocalTutorialIdCondition: breather", true},
      {"TutorialIdCondition: breather", false},
      {"LocalRepeatableTutorialIdCondition: {tutorial: breather, delayMinutes: 2}", true},
      {"LocalRepeatableTutorialIdCondition: {tutorial: breather, delayMinutes: 2.5}", false},
      {"LocalRepeatableTutorialIdCondition: {tutorial: formation, delayMinutes: 99}", true},
  };
  // Asking must not change anything: the live database has to give the same bytes after all cases.
  const std::string before = ToBytes(game->database.Live());
  for (const auto& [condition, holds] : cases) EXPECT_EQ(Holds(condition), holds) << condition;
  EXPECT_EQ(ToBytes(game->database.Live()), before);
}

}  // namespace
}  // namespace morvane::app
