// What waits at the nodes, and what they give.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <set>

#include "labyrinth_game.h"
#include "rules/modes/labyrinth/run/support.h"
#include "rules/modes/labyrinth/run/treasures.h"

namespace morvane::rules {
namespace {

using testing::ElementsAre;

struct LabyrinthNodesTest : testing::Test, LabyrinthGame, Telemetry {
  LabyrinthNodesTest() { Must(TheRun().Begin()); }
  void TrackEvent(std::string_view name, float value) override { events.emplace_back(name, value); }
  std::vector<std::pair<std::string, float>> events;
};

// ---- battles

TEST_F(LabyrinthNodesTest, EachKindOfBattleHasItsOwnEnemies) {
  const auto enemies = [this](const char* node) {
    return GetAllValidHeroConfigAndDbs(PrepareBattle(TheRun(), Node(node))->waves);
  };
  const auto guards = enemies("a1");
  ASSERT_EQ(guards.size(), 9u);
  EXPECT_EQ(enemies("a1")[8].id, guards[8].id);
  for (const HeroConfigAndDb& guard : guards) {
    EXPECT_EQ(guard.config->baseRarity, Rarity::Common);  // neither a boss
    EXPECT_NE(guard.config->heroId, "raccoon");
  }
  EXPECT_EQ(enemies("b2").size(), 3u);
  for (const HeroConfigAndDb& thief : enemies("b2")) EXPECT_EQ(thief.config->heroId, "raccoon");
  for (const HeroConfigAndDb& champion : enemies("c1")) {
    EXPECT_THAT(TheRun().game.characters.characterConfigList, testing::Contains(champion.config));
    EXPECT_GE(champion.config->baseRarity, Rarity::Rare);
    EXPECT_GE(champion.rarity, champion.config->baseRarity);
  }
  const auto boss = enemies("boss");
  ASSERT_EQ(boss.size(), 1u);
  EXPECT_TRUE(boss[0].isBoss);
  EXPECT_GE(boss[0].rarity, Rarity::Epic);
  EXPECT_GT(boss[0].level, guards[0].level);
}

TEST_F(LabyrinthNodesTest, NoBattleWithoutStoredEnemies) {
  const uint64_t before = Transactions();
  EXPECT_FALSE(PrepareBattle(TheRun(), {.id = "odd", .nodeType = LabyrinthNodeType::BattleRareChallenger}));
  EXPECT_EQ(Transactions(), before);
  BreakDisk();
  EXPECT_FALSE(PrepareBattle(TheRun(), Node("a1")));
  EXPECT_FALSE(GenerateHeroesToSelect(TheRun(), Node("b1")));
  EXPECT_FALSE(GetOrRollArtifacts(TheRun(), Node("a2")));
}

TEST_F(LabyrinthNodesTest, ALostBattleKeepsItsDamageAndAWonOnePaysOnTop) {
  const LabyrinthBattle battle = *PrepareBattle(TheRun(), Node("a1"));
  std::vector<HeroStateData> states = {{"mage", 0, 0}, {"archer", 0.5f, 0}};
  for (const HeroConfigAndDb& enemy : battle.waves[0]) states.push_back({enemy.id, 0, 0});
  ASSERT_TRUE(battle.OnStart());
  ASSERT_TRUE(battle.OnHealthResult(states));
  battle.OnLost();
  EXPECT_EQ(battle.RemainingWaves().size(), 2u);

  Give({.currencyRewards = {{InventoryCurrencyType::XP, 30, 30}}});
  ASSERT_TRUE(battle.OnWon());
  EXPECT_EQ(Wallet().GetCurrency(InventoryCurrencyType::XP), 30 + battle.rewards->currencyRewards.at(0).amount);
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::AncientCoin), 10);
  using testing::Pair;
  EXPECT_THAT(events, ElementsAre(Pair("labyrinthBattle/1/a1/start", 1), Pair("labyrinthBattle/1/heroDied", 1),
                                  Pair("labyrinthBattle/1/a1/lost", 1), Pair("labyrinthBattle/1/a1/won", 1)));
}

TEST(LabyrinthEnemies, AreRarerByTheFractionOfTheRating) {
  LabyrinthBattleConfig config;
  Random random(1);
  const NodeDifficulty node{.rating = {1, 3.4f, 3}};
  int rareTypes = 0, rareOnes = 0;
  for (int i = 0; i < 4000; ++i) {
    rareTypes += config.GetEnemyBaseRarity(node, random) == Rarity::Rare;
    rareOnes += config.GetEnemyFusionRarity(node, random) == Rarity::Rare;
  }
  EXPECT_NEAR(rareTypes, 4000 * 0.55, 100);
  EXPECT_NEAR(rareOnes, 4000 * 0.95, 50);
  EXPECT_EQ(config.GetEnemyBaseRarity({.rating = {1, 1e30f, 1}}, random), kCurrentMaxRarity);
  EXPECT_EQ(config.GetEnemyLevel(node), 1);
}

// ---- help

TEST_F(LabyrinthNodesTest, ABathHealsTheLivingWithTheBonusOfArtifacts) {
  StandOn("c1", {"bath_salts_artifact"});
  SetHealth({{"warrior", 0.1f, 3}, {"guardian", 0.9f, 0}, {"mage", 0, 0}});
  ASSERT_TRUE(Heal(TheRun(), Node("d1")));
  EXPECT_FLOAT_EQ(Health("warrior"), 0.85f);
  EXPECT_EQ(GetActionPoints(TheRun().Stored().heroStateInfo, "warrior"), 3);
  EXPECT_EQ(Health("guardian"), 1);
  EXPECT_EQ(Health("mage"), 0);
  EXPECT_FALSE(Heal(TheRun(), Node("d1")));
  EXPECT_THAT(errors, testing::IsEmpty());
}

TEST_F(LabyrinthNodesTest, AResurrectionThatIsLeftOverHealsOneOfThePlayersOwn) {
  Win("a1");
  const HeroList candidates = *GenerateHeroesToSelect(TheRun(), Node("b1"));
  ASSERT_EQ(candidates.size(), 3u);
  const HeroRef guest = GenerateHeroesToSelect(TheRun(), Node("b1"))->at(2);
  EXPECT_EQ(guest->id, candidates[2]->id);
  EXPECT_EQ(guest->level, 20);
  EXPECT_GE(guest->rarity, Rarity::Epic);
  ASSERT_TRUE(Recruit(TheRun(), Node("b1"), {guest}));

  StandOn("e1", {"smelly_cheese_artifact", "bottomless_teapot_artifact"});
  SetHealth({{"mage", 0, 0}, {"warrior", 0.125f, 0}, {"archer", 0.125f, 0}, {guest->id, 0.125f, 0}});
  EXPECT_EQ(GetWoundedHeroes(TheRun()).size(), 3u);
  ASSERT_TRUE(Resurrect(TheRun(), Node("f1"), GetDeadHeroes(TheRun())));
  EXPECT_EQ(Health("mage"), 0.75f);
  EXPECT_EQ(Health("warrior") + Health("archer"), 1);
  EXPECT_EQ(Health(guest->id), 0.125f);
}

TEST_F(LabyrinthNodesTest, PhoenixAshIsOnlySpentWhenItHelps) {
  Give({.itemRewards = {{InventoryItemType::PhoenixAsh, 1}}});
  EXPECT_FALSE(UsePhoenixAsh(TheRun()));
  SetHealth({{"mage", 0, 4}, {"warrior", 0.2f, 0}, {"an enemy", 0.5f, 0}});
  EXPECT_TRUE(UsePhoenixAsh(TheRun()));
  EXPECT_THAT((std::array{Health("mage"), Health("warrior"), Health("an enemy")}), ElementsAre(1, 1, 0.5f));
  SetHealth({{"mage", 0, 0}});
  EXPECT_FALSE(UsePhoenixAsh(TheRun()));
}

TEST_F(LabyrinthNodesTest, OneAshHealsMoreHeroesThanOneTransactionHolds) {
  RewardsContainer army{.itemRewards = {{InventoryItemType::PhoenixAsh, 2}}};
  std::vector<HeroStateData> fallen;
  for (int i = 0; i < 500; ++i) {
    army.AddReward(HeroData(random.Guid(), "warrior", 1, Rarity::Common));
    fallen.push_back({army.heroRewards.back().id, 0, 0});
  }
  Give(army);
  SetHealth(fallen);
  const uint64_t before = Transactions();
  ASSERT_TRUE(UsePhoenixAsh(TheRun()));
  EXPECT_GT(Transactions(), before + 1);
  EXPECT_THAT(GetHeroesBelowFullHealth(TheRun()), testing::IsEmpty());
  EXPECT_EQ(Wallet().GetItem(InventoryItemType::PhoenixAsh), 1);
}

// ---- artifacts

TEST_F(LabyrinthNodesTest, AnOfferIsRolledOnceAndTakenOnce) {
  Win("a2");
  ASSERT_EQ(TheRun().NextStep(), LabyrinthStep::OfferArtifacts);
  const ArtifactIds offer = *GetOrRollArtifacts(TheRun(), Node("a2"));
  EXPECT_EQ(GetOrRollArtifacts(TheRun(), Node("a2")), offer);
  EXPECT_FALSE(TheRun().Select(Node("a2")));  // no second battle
  EXPECT_TRUE(TakeArtifact(TheRun(), Node("a2"), offer[1]));
  EXPECT_FALSE(TakeArtifact(TheRun(), Node("a2"), offer[0]));
  EXPECT_THAT(TheRun().Stored().inventory.artifacts, ElementsAre(offer[1]));
}

TEST_F(LabyrinthNodesTest, AnOfferIsToppedUpWithDifferentArtifacts) {
  const LabyrinthArtifactsConfig& catalogue = *TheRun().config.artifactConfig;
  ArtifactIds owned;
  for (const auto& artifact : catalogue.artifacts) owned.push_back(artifact->artifactId);
  EXPECT_THAT(catalogue.RollRandomArtifacts(1, owned, random), testing::IsEmpty());
  const ArtifactIds left = {"rolling_pin_artifact", "alarm_clock_artifact", "red_rag_artifact"};
  for (const std::string& id : left) std::erase(owned, id);
  for (int i = 0; i < 100; ++i) {
    EXPECT_THAT(catalogue.RollRandomArtifacts(1, owned, random), testing::UnorderedElementsAreArray(left));
  }
}

TEST_F(LabyrinthNodesTest, ArtifactsSayWhatTheyDoAndUseEveryKindOfModifier) {
  std::set<std::string> kinds;
  for (const auto& artifact : TheRun().config.artifactConfig->artifacts) {
    EXPECT_THAT(artifact->Desc(TheRun().heroes.battleTables), testing::Not(testing::HasSubstr("##")));
    for (const auto& modifier : artifact->battleModifiers) kinds.insert(typeid(*modifier).name());
  }
  const auto isModifier = [](const AssetClass& kind) { return kind.Is(TypeIdOf<AbstractBattleModifierConfig>()); };
  EXPECT_EQ(std::ssize(kinds), std::ranges::count_if(BattleAssets(), isModifier));
  EXPECT_EQ(PercentText(0.53f), "53");
  EXPECT_EQ(PercentText(0.999f), "99");
}

// ---- content

TEST(LabyrinthContent, MistakesAreFound) {
  AssetStore store;
  AddGameContent(store);
  store.AddFile("bad_labyrinths.yaml", R"(
assets:
  bad_floor:
    class: LabyrinthFloorConfig
    base: sunken_maze
    nodes:
    - {id: start, type: FloorStart, targets: [boss, trap, nowhere]}
    - {id: trap, type: BattleRareChallenger}
    - {id: trap, type: Shop}
    - {id: boss, type: BattleBoss, difficulty: 2}
    - {id: chest, type: FloorEnd, difficulty: 1}
  bad_labyrinth:
    class: LabyrinthConfig
    base: labyrinths
    labyrinthInstances: [{id: short, labyrinthDuration: 5h, labyrinthFloors: [bad_floor]}]
    nodeConfigs: [start_node, empty_node, early_chest_node, {base: start_node, type: FloorEnd}]
  empty_node: {base: guards_node, type: BattleRareChallenger, enemies: Nobody}
  early_chest_node: {base: boss_node, afterVictory: ChooseNext}
  twins: {class: LabyrinthArtifactsConfig, base: artifact_catalogue, artifacts: [red_rag_artifact, red_rag_artifact]}
)");
  store.Read();
  store.Check();
  for (const char* mistake :
       {"leads to nowhere", "an id of its own: trap", "no way leads from trap to the boss", "the chest's no lower",
        "a day at least", "Shop stands on a floor", "BattleRareChallenger has no enemies", "BattleBoss: the chest",
        "FloorEnd: the end of a floor is its chest", "Found duplicate ArtifactId: red_rag_artifact"}) {
    EXPECT_THAT(store.problems.Lines(), testing::Contains(testing::HasSubstr(mistake)));
  }
}

}  // namespace
}  // namespace morvane::rules
