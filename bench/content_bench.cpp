// What the player waits for at start-up, and what screens ask in every frame: content and conditions.
#include <benchmark/benchmark.h>

#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"
#include "foundation/content/content_reader.h"
#include "foundation/content/curve.h"
#include "foundation/flow/condition.h"
#include "foundation/text/text.h"

using namespace morvane::foundation;

namespace {

struct Hero final : Asset {
  std::string heroId;
  LocalizableTextProperty title;
  int32_t range = 1;
  std::vector<std::string> tags;
  BalancingBaseFn health, strength;
  AssetRef<Hero> better;
  void Serialize(Archive& ar) override {
    ar.Id("heroId", heroId);
    ar("title", title);
    ar("range", range);
    ar("tags", tags);
    ar("health", health);
    ar("strength", strength);
    ar.Optional("better", better);
  }
};

constexpr std::string_view kHero = R"(class: Hero
title: Drummer
range: 6
tags: [PlayerHero, Support]
Expo health: {baseValue: 90, exponent: 1.4, multipliers: {10: 1.5, 25: 2}}
Linear strength: {baseValue: 9, increment: 1.4}
better: hero_1
)";

void Read2000Files(benchmark::State& state) {
  static const AssetClass classes[] = {AssetClassOf<Hero>("Hero")};
  for (auto _ : state) {
    AssetStore store;
    store.AddClasses(classes);
    for (int i = 0; i < 2000; ++i) store.AddFile("heroes/hero_" + std::to_string(i) + ".yaml", kHero);
    store.Read();
    if (!store.problems.Empty()) state.SkipWithError(store.problems.Lines()[0].c_str());
  }
}
BENCHMARK(Read2000Files)->Unit(benchmark::kMillisecond);

// As for each object of a template that is copied into the scene.
void ReadFieldsAgain(benchmark::State& state) {
  AssetStore store;
  const ContentNode& fields = store.Keep(*ParseContent("hero.yaml", kHero, store.problems));
  Hero hero;
  for (auto _ : state) {
    ContentReader reader(store, fields, "hero");
    reader.Read(hero);
  }
}
BENCHMARK(ReadFieldsAgain);

void EvaluateFiveConditions(benchmark::State& state) {
  SetLogSink({});
  const ScriptClasses classes;
  ConditionList list;
  PlatformCondition condition;
  condition.platform = kPlatform;
  for (int i = 0; i < 5; ++i) list.Add(condition);
  for (auto _ : state) benchmark::DoNotOptimize(list.Evaluate());
}
BENCHMARK(EvaluateFiveConditions);

}  // namespace
