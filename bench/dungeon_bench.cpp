// What a dungeon costs in every frame. The aims: 20 microseconds for the income that the player reads, 1 millisecond
// for all that moves.
#include <benchmark/benchmark.h>

#include "foundation/base/log.h"
#include "foundation/classes.h"
#include "foundation/content/asset_store.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/classes.h"
#include "gamestate/transactions/adventure.h"
#include "rules/battle/classes.h"
#include "rules/dungeon/active_delvehold.h"
#include "rules/dungeon/classes.h"
#include "rules/heroes/classes.h"

using namespace morvane::rules;

namespace {

constexpr int kDungeons = 10;

// 12 areas, 11 keys and 30 quests.
std::string LargeDungeon(int number) {
  std::string text = "class: DungeonConfig\nbase: dungeon_01\nid: dungeon_" + std::to_string(number) +
                     "\nadventureConfig:\n  adventureMapReference: anything\n  dungeonAdventurePathConfig:\n" +
                     "  - pathId: path_01\n    battles: cellar_rats\n    battleConfig:\n";
  for (int i = 0; i < 11; ++i) text += "    - {hasKey: true}\n";
  text += "quests:\n  questList:\n";
  for (int i = 1; i <= 30; ++i) text += "  - WinAreaBattles: " + std::to_string(i) + "\n";
  text += "areaBalancingList:\n";
  for (int i = 1; i <= 12; ++i) text += "- large_area: {id: area_" + std::to_string(i) + "}\n";
  return text;
}

// A player who has opened everything.
struct Game {
  Game() {
    SetLogSink([](LogSeverity, std::string_view) {});
    for (const AssetClasses table :
         {FoundationAssets(), GamestateAssets(), BattleAssets(), HeroAssets(), DungeonAssets()}) {
      content.AddClasses(table);
    }
    content.AddFolder("tests/rules/dungeon/world");
    content.AddFile("large_area.yaml",
                    "class: DungeonAreaBalancing\nrewardTimeIntervalSeconds: 4\nmaxLevel: 75\n"
                    "milestoneAsset: area_milestones\nsequentialEncounterConfig: cellar_rats\n"
                    "costAndProductionBalancing:\n  Expo costFn: {baseValue: 10, exponent: 1.17}\n"
                    "  Linear incomeFn: {baseValue: 4, increment: 4, multipliers: {10: 1.5, 25: 1.5}}\n");
    std::string list = "class: LocationConfigList\nlocationConfigList:\n- id: large\n  dungeonConfigList: [";
    for (int i = 1; i <= kDungeons; ++i) {
      content.AddFile("large_" + std::to_string(i) + ".yaml", LargeDungeon(i));
      list += "large_" + std::to_string(i) + (i < kDungeons ? ", " : "]\n");
    }
    content.AddFile("large_locations.yaml", list);
    content.AddFile("large_config.yaml", "{class: MainConfig, base: main_config, sections: [large_locations]}");
    content.Read();

    const RoutineId start = db.Run(db.Initialize());
    while (start.Runs()) loop.StepEndOfFrame();
    rules.emplace(*content.Find<MainConfig>("large_config"), db, clock, random);
    for (Dungeon& dungeon : rules->locations[0].dungeons) {
      done = dungeon.TriggerUnlock() &&
             db.ApplyTransaction(DungeonAdventureBattleTransaction_v3{
                 .locationId = "large", .dungeonId = dungeon.Id(), .pathId = "path_01", .point = 11});
    }
  }
  Dungeon& Last() { return rules->locations[0].dungeons.back(); }

  AssetStore content;
  MemoryFiles files;
  SecretStore secrets;
  RoutineLoop loop;
  TransactionDBManager db{files, secrets, loop};
  ManualClock clock;
  Random random{1};
  std::optional<GameRules> rules;
  bool done = false;
};

}  // namespace

static void IncomeOfAQuietFrame(benchmark::State& state) {
  Game game;
  Dungeon& dungeon = game.Last();
  for (auto _ : state) benchmark::DoNotOptimize(dungeon.GetIdleRewardPerMinute());
}
BENCHMARK(IncomeOfAQuietFrame)->Unit(benchmark::kMicrosecond);

static void IncomeAfterAChange(benchmark::State& state) {
  Game game;
  Dungeon& dungeon = game.Last();
  for (auto _ : state) {
    game.rules->Touch();
    benchmark::DoNotOptimize(dungeon.GetIdleRewardPerMinute());
  }
}
BENCHMARK(IncomeAfterAChange)->Unit(benchmark::kMicrosecond);

// 12 idle battles, the wisps and the fountain. The argument: seconds of the frame, the longest one after a stall.
static void FrameOfALiveDungeon(benchmark::State& state) {
  Game game;
  LiveDungeon live(game.Last(), [&] { return game.content.Find<HeroConfig>("fighter"); });
  const float seconds = static_cast<float>(state.range(0)) / 1000;
  for (auto _ : state) live.Update(seconds);
}
BENCHMARK(FrameOfALiveDungeon)->Arg(16)->Arg(333)->Unit(benchmark::kMicrosecond);
