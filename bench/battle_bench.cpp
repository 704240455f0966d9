// Fights: one with everything in it, and the small ones that run in every area of a dungeon for days. Run in the
// project's folder.
#include <benchmark/benchmark.h>

#include <memory>

#include "foundation/classes.h"
#include "foundation/content/asset_store.h"
#include "gamestate/classes.h"
#include "rules/battle/check/battle_test_config.h"
#include "rules/battle/classes.h"

using namespace morvane::foundation;
using namespace morvane::gamestate;
using namespace morvane::rules;

namespace {

const AssetStore& Content() {
  static const std::unique_ptr<AssetStore> store = [] {
    auto content = std::make_unique<AssetStore>();
    for (const AssetClasses classes : {FoundationAssets(), GamestateAssets(), BattleAssets()})
      content->AddClasses(classes);
    content->AddFolder("content");
    content->Read();
    return content;
  }();
  return *store;
}
const BattleTables& Tables() {
  static const BattleTables tables(*Content().Find<HeroTables>("hero_tables"));
  return tables;
}

// Attacks and specials a second, of five heroes against five enemies.
void FiveAgainstFive(benchmark::State& state) {
  const auto& config = *Content().Find<BattleTestConfig>("mages_test");
  int64_t actions = 0;
  for (auto _ : state) {
    const auto battle = config.CreateSimulation(Tables());
    battle->OnPlay();
    battle->Notify(BattleStartedMessage{});
    double clock = 0;
    for (bool isOver = false; !isOver;) {
      const auto report = battle->Simulate(clock += 1.0 / 60);
      for (const BattleMessage& message : report.messages)
        actions += std::holds_alternative<CastAnimationMessage>(message);
      isOver = report.remainingTeam.has_value() || clock > 120;
    }
  }
  state.counters["actions/s"] = benchmark::Counter(static_cast<double>(actions), benchmark::Counter::kIsRate);
}
BENCHMARK(FiveAgainstFive)->Unit(benchmark::kMicrosecond);

// One area: a hero at the centre, two enemies with health for 5 seconds each, and new ones when both are dead.
struct Area {
  std::unique_ptr<BattleSimulation> battle =
      std::make_unique<BattleSimulation>(Tables(), std::make_unique<NotRandomManager>());
  double clock = 0;

  Area() {
    battle->OnPlay();
    battle->AddEntity(std::make_shared<BattleEntity>(*Content().Find<HeroConfig>("idle_hero"), 100, 0, 0, 1, Tables()));
  }
  void Frame() {
    const auto report = battle->Simulate(clock += 1.0 / 60);
    for (const BattleMessage& message : report.messages) {
      if (const auto* death = std::get_if<DeathMessage>(&message)) battle->RemoveEntity(death->entityId);
    }
    if (!report.remainingTeam) return;
    for (const float x : {-4.5f, 4.5f}) {
      const auto enemy =
          std::make_shared<BattleEntity>(*Content().Find<HeroConfig>("idle_enemy"), 5, 0, 0, 0, Tables());
      enemy->teamId = kEnemyTeam;
      enemy->position = {x, 0};
      battle->BringIn(enemy);
    }
  }
};

// A frame of twelve areas.
void TwelveAreas(benchmark::State& state) {
  std::vector<Area> areas(12);
  for (auto _ : state) {
    for (Area& area : areas) area.Frame();
  }
}
BENCHMARK(TwelveAreas)->Iterations(10 * 60 * 60)->Unit(benchmark::kMicrosecond);

}  // namespace
