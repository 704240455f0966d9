// What screens and markers ask of a large roster, right after the game has changed and then again and again.
#include <benchmark/benchmark.h>

#include "../tests/rules/heroes/hero_game.h"
#include "foundation/base/log.h"
#include "rules/heroes/gear/gear_equip.h"

using namespace morvane::rules;

namespace {

struct LargeGame : HeroGame {
  LargeGame() {
    for (const GearRarity rarity : {GearRarity::Crude, GearRarity::Common, GearRarity::Rare, GearRarity::Epic}) {
      for (int i = 0; i < 13; ++i) {
        const GearSlotType slot = kGearSlots[static_cast<size_t>(i) % 4];
        DefineGear(std::string(NameOf(rarity)) + "_item_" + std::to_string(i), slot, rarity, i);
      }
    }
    management.heroFusingConfig.fuseRecipes = {
        {Rarity::Common, {{FusingRequirement::ConstrainType::SameHero}}},
        {Rarity::Rare, {{FusingRequirement::ConstrainType::SameClass}, {FusingRequirement::ConstrainType::SameClass}}}};
    RewardsContainer gift;
    for (int i = 0; i < 600; ++i)
      gift.AddReward(items[static_cast<size_t>(i) % items.size()]->GenerateGearData(random));
    for (int i = 0; i < 300; ++i) {
      const HeroConfig& type = *characters.characterConfigList[static_cast<size_t>(i) % 4];
      HeroData hero(random.Guid(), type.heroId, 1 + i % 20, type.baseRarity);
      for (size_t slot = 0; slot < 4 && i < 140; ++slot) {
        hero.SetGear(kGearSlots[slot], gift.gearRewards[static_cast<size_t>(i) * 4 + slot].instanceId);
      }
      gift.AddReward(std::move(hero));
    }
    Give(std::move(gift));
  }
};

// Each turn begins with a change of the game when the argument is 1.
template <class Ask>
void Run(benchmark::State& state, Ask ask) {
  morvane::foundation::SetLogSink([](auto, auto) {});
  LargeGame game;
  ask(game);
  for (auto _ : state) {
    if (state.range(0)) {
      state.PauseTiming();
      game.GiveGems(1);
      state.ResumeTiming();
    }
    ask(game);
  }
}

void PickerOrder(benchmark::State& state) {
  Run(state, [](HeroGame& game) { benchmark::DoNotOptimize(game.heroes.GetOrderedHeroList()); });
}
void FusingOrder(benchmark::State& state) {
  Run(state, [](HeroGame& game) { benchmark::DoNotOptimize(game.heroes.GetFusingOrderHeroList()); });
}
void EquipmentMarker(benchmark::State& state) {
  Run(state, [](HeroGame& game) {
    int32_t count = 0;
    for (const HeroRef& hero : game.heroes.GetMainHeroes())
      count += HasAvailableItemForAnySlot(game.gearManager, *hero);
    benchmark::DoNotOptimize(count);
  });
}
BENCHMARK(PickerOrder)->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);
BENCHMARK(FusingOrder)->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);
BENCHMARK(EquipmentMarker)->Arg(1)->Arg(0)->Unit(benchmark::kMicrosecond);

}  // namespace
