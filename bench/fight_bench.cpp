// What a frame of a battle on the screen costs: five heroes against five enemies, drawn without a display. The aim is
// 16 milliseconds, and 50 for the longest one while the player's heroes appear to be chosen from. The processor time is
// that of all threads, since nothing but they draws here.
#include <benchmark/benchmark.h>

#include <algorithm>
#include <chrono>

#include "app/game.h"
#include "engine/scene/part_names.h"
#include "engine/widgets/widget.h"
#include "foundation/base/log.h"
#include "foundation/storage/memory_files.h"
#include "foundation/time/manual_clock.h"
#include "gamestate/transactions/progress.h"
#include "views/battle/battle_context.h"
#include "views/battle/launcher.h"

namespace morvane::app {
namespace {

struct Fight {
  explicit Fight(glm::ivec2 size, int moreHeroes = 0) : game(clock, files, secrets, {.size = size, .offScreen = true}) {
    SetLogSink([](LogSeverity, std::string_view) {});
    while (!game.HasStarted()) Frame(false);
    for (int i = 0; i < 30; ++i) Frame(true);  // the player has seen the dungeon before
    (void)game.database.ApplyTransaction(TutorialSetIdTransaction{"formation"});
    Waves waves(1);
    for (const char* kind : {"cup_crab", "rat", "bat", "candle_imp", "ink_octopus"}) {
      waves.front().push_back({.config = game.content.Find<HeroConfig>(kind), .level = 60, .rarity = Rarity::Common});
    }
    BattleContextConfig battle = MakeBattle(&BattleContextScreenConfigs::dungeonBattles,
                                            TemplateRef<PlaceMark>(game.content.FindTemplate("cellar_battlefield")),
                                            std::make_shared<PreparedBattle>(std::move(waves)));
    for (const char* kind : {"guardian", "warrior", "mage", "archer", "support"}) {
      battle.availableHeroes.push_back(std::make_shared<HeroData>(kind, kind, 60, Rarity::Common));
      battle.formation.push_back(kind);
    }
    for (int i = 0; i < moreHeroes; ++i) {
      battle.availableHeroes.push_back(std::make_shared<HeroData>(std::to_string(i), "thief", 1, Rarity::Common));
    }
    battle.randomSeed = 1;
    StartBattle(std::move(battle));
  }
  void Begin() {
    Play(3);
    const glm::vec2 at =
        FindPart(game.engine.world.Root(), "battle_selection.fightBtn")->Get<Widget>()->ScreenPosition();
    game.engine.input.Press(0, at);
    game.engine.input.Lift(0, at);
    Play(2);  // until they have met
  }
  void Frame(bool draws) {
    clock.Advance(1 / 60.0);
    game.engine.Frame(1 / 60.f, draws);
    if (draws) benchmark::DoNotOptimize(game.engine.renderer.Read());  // the driver draws only what somebody looks at
  }
  void Play(float seconds) {
    for (float left = seconds; left > 0; left -= 1 / 60.f) Frame(false);
  }

  ManualClock clock;
  MemoryFiles files;
  SecretStore secrets;
  Game game;
};

// The width of the picture, and the level of graphics, of which 1 is the lowest.
void FightOnTheScreen(benchmark::State& state) {
  Fight fight({state.range(0), state.range(0) * 16 / 9});
  fight.game.ui.performance.SetGraphicsLevel(static_cast<GraphicsLevel>(state.range(1)));
  fight.Begin();
  for (auto _ : state) fight.Frame(true);
  if (!BattleContext::Instance()->Director().IsTimeRunning()) state.SkipWithError("the fight was over too soon");
}
BENCHMARK(FightOnTheScreen)
    ->ArgsProduct({{540, 1080}, {1, 2, 3}})
    ->Iterations(600)
    ->MeasureProcessCPUTime()
    ->UseRealTime()
    ->Unit(benchmark::kMillisecond);

void LongestFrameOfTheChoice(benchmark::State& state) {
  using Clock = std::chrono::steady_clock;
  for (auto _ : state) {
    Fight fight({540, 960}, static_cast<int>(state.range(0)));
    std::chrono::duration<double> longest{0};
    for (int i = 0; i < 180; ++i) {
      const auto before = Clock::now();
      fight.Frame(true);
      longest = std::max<std::chrono::duration<double>>(longest, Clock::now() - before);
    }
    state.SetIterationTime(longest.count());
  }
}
BENCHMARK(LongestFrameOfTheChoice)->Arg(0)->Arg(300)->Iterations(3)->UseManualTime()->Unit(benchmark::kMillisecond);

}  // namespace
}  // namespace morvane::app
