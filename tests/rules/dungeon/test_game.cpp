#include "test_game.h"

#include "foundation/classes.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/adventure.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"

namespace morvane::rules {

void AddClassesTo(AssetStore& store) {
  for (const AssetClasses table :
       {FoundationAssets(), GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets()}) {
    store.AddClasses(table);
  }
}

AssetStore& TestWorld() {
  static AssetStore& world = *[] {
    static AssetStore store;
    AddClassesTo(store);
    store.AddFolder("tests/rules/dungeon/world");
    store.Read();
    return &store;
  }();
  return world;
}

void TestGame::SetProgress(Dungeon& dungeon, size_t path, int32_t progress) {
  db().ApplyTransaction(DungeonAdventureBattleTransaction_v3{.locationId = dungeon.location.Id(),
                                                             .dungeonId = dungeon.Id(),
                                                             .pathId = dungeon.adventure.paths.at(path).config.pathId,
                                                             .point = progress}) ||
      Fail();
}

}  // namespace morvane::rules
