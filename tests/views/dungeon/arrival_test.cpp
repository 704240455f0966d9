#include "views/dungeon/arrival.h"

#include <gtest/gtest.h>

namespace morvane::views {
namespace {

TEST(Arrival, GoesOnWhereThePlayerLeft) {
  using enum ScreenLink;
  using From = DungeonReturnConfig::ReturnType;
  const std::pair<ReturnRecords, std::vector<ArrivalStep>> cases[] = {
      {{}, {}},
      {{.shop = GearShop}, {}},
      {{.isFromSummoning = true}, {{Village, Summon}, {Summon}}},
      {{.isFromSummoning = true, .shop = LabyrinthShop}, {{Village, GearShop}, {LabyrinthShop}}},
      {{.from = {.returnType = From::AreaFight, .areaId = "a"}, .isFromSummoning = true}, {{UpgradeArea, None, "a"}}},
      {{.from = {.returnType = From::Adventure, .unlockedNewArea = true}}, {{.showsNewArea = true}}},
      {{.from = {.returnType = From::VillageHunt, .huntId = "h"}},
       {{Village, VillageHunt}, {VillageHunt}, {HuntSelection, None, "h"}}},
  };
  for (const auto& each : cases) EXPECT_TRUE(ArrivalSteps(each.first) == each.second) << "case " << &each - cases;
}

}  // namespace
}  // namespace morvane::views
