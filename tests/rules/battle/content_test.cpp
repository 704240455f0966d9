#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "foundation/classes.h"
#include "foundation/content/asset_store.h"
#include "gamestate/classes.h"
#include "rules/battle/classes.h"
#include "rules/battle/config/encounter.h"

namespace morvane::rules {

TEST(BattleContent, HasNoMistakes) {
  Random random;
  AssetStore store;
  store.AddClasses(FoundationAssets());
  store.AddClasses(GamestateAssets());
  store.AddClasses(BattleAssets());
  store.AddFolder("content");
  store.Read();
  store.Check();
  EXPECT_THAT(store.problems.Lines(), testing::IsEmpty());
}

}  // namespace morvane::rules
