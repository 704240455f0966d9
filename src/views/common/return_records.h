#pragma once
// What one scene leaves for the next in the `ContextConfigStore`: where the player comes from, and what he is to see.
#include <string>

#include "foundation/base/context_store.h"
#include "rules/heroes/summon/summoning_config.h"
#include "ui/lifecycle.h"
#include "views/common/screen_links.h"

namespace morvane::views {

// Takes a record out of the store, so that it counts once. Null when there is none.
template <class T>
std::shared_ptr<T> TakeRecord() {
  ContextConfigStore& store = *ContextConfigStore::Instance();
  std::shared_ptr<T> record = store.GetConfig<T>();
  store.ClearConfig<T>();
  return record;
}

// From battles and the labyrinth to the main scene.
struct DungeonReturnConfig {
  enum class ReturnType { None, Village, VillageLabyrinth, VillageSiege, VillageHunt, AreaFight, Adventure };

  ReturnType returnType = ReturnType::None;
  std::string locationId;  // without ids: the last dungeon that is open
  std::string dungeonId;
  std::string areaId;  // AreaFight
  std::string huntId;  // VillageHunt
  bool unlockedNewArea = false;
};

// To the summoning scene: who steps out of the portal.
struct SummonContextConfig {
  SceneMapping returnScene = SceneMapping::Dungeon;
  SummonType type = SummonType::Scroll;
  AssetRef<SummoningPoolConfig> poolConfig;  // none for the heroes of the labyrinth's shop
  HeroList heroes;
  bool allowSkip = true;
};

// From there: the summon screen opens again.
struct SummonReturnConfig {};

// From there as well, when the hero was bought in a shop: that shop opens again.
struct ShopReturnConfig {
  ScreenLink shop = ScreenLink::None;
};

}  // namespace morvane::views
