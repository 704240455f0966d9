#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "rules/dungeon/classes.h"
#include "rules/heroes/shop/gear_shop_config.h"
#include "test_game.h"

namespace morvane::rules {
namespace {

TEST(DungeonContent, OfTheTestsHasNoMistakes) {
  AssetStore& world = TestWorld();
  world.Check();
  CheckDungeons(*ChooseMainConfig(world), world.problems);
  EXPECT_THAT(world.problems.Lines(), testing::IsEmpty());
}

// What the rules rely on. Each would otherwise show as a fight without enemies, a door that never opens or a quest that
// nobody can finish.
TEST(DungeonContent, MistakesAreFound) {
  AssetStore store;
  AddClassesTo(store);
  store.AddFolder("tests/rules/dungeon/world");
  store.AddFile("bad_area.yaml", R"(
class: DungeonAreaBalancing
base: _good_area
assets:
  too_high: {maxLevel: 100}
  no_time: {rewardTimeIntervalSeconds: 0}
  few_battles: {sequentialEncounterConfig: one_battle}
)");
  store.AddFile("_good_area.yaml", R"(
class: DungeonAreaBalancing
rewardTimeIntervalSeconds: 4
maxLevel: 75
milestoneAsset: area_milestones
sequentialEncounterConfig: cellar_rats
costAndProductionBalancing: {Const costFn: 1, Const incomeFn: 1}
)");
  store.AddFile("one_battle.yaml",
                "{class: SequentialEncounterConfig, base: cellar_rats, milestoneList: [{waves: 1}]}");
  store.AddFile("falling.yaml", "{class: MilestoneAsset, milestoneList: [0, 25, 10]}");
  store.AddFile("bad_dungeon.yaml", R"(
class: DungeonConfig
base: dungeon_02
adventureConfig: dungeon_01_adventure
quests: bad_quests
)");
  store.AddFile("bad_quests.yaml", "{class: QuestListAsset, questList: [UpgradeArea: area_09, UnlockArea: 2]}");
  store.AddFile("odd_quests.yaml", "{class: QuestListAsset, questList: [Dance: 3]}");
  store.Read();
  store.Check();
  using testing::HasSubstr;
  const std::vector<std::string> lines = store.problems.Lines();
  for (const char* mistake :
       {"must lie below the last of area_milestones", "rewardTimeIntervalSeconds: must be above 0",
        "There are not enough milestone battles", "must rise from one to the next", "has 2 keys",
        "there is no area area_09", "no area opens with 2 keys", "say which kind of quest"}) {
    EXPECT_THAT(lines, testing::Contains(HasSubstr(mistake)));
  }
  EXPECT_EQ(lines.size(), 8u) << testing::PrintToString(lines);
}

TEST(DungeonContent, TheGearShopFollowsDungeonsThatExist) {
  AssetStore store;
  AddClassesTo(store);
  store.AddFolder("tests/rules/dungeon/world");
  store.AddFile("odd_config.yaml", "{class: MainConfig, base: main_config, sections: [odd_shop]}");
  store.AddFile("odd_shop.yaml", "{class: GearShopConfig, dungeonDropList: {dungeon_01: Crude, dungeon_10: Epic}}");
  store.Read();
  Problems problems;
  CheckDungeons(*store.Find<MainConfig>("odd_config"), problems);
  EXPECT_THAT(problems.Lines(), testing::ElementsAre("odd_shop:0: there is no dungeon dungeon_10 in location_01"));
}

}  // namespace
}  // namespace morvane::rules
