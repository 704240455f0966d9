// What a frame costs, drawn without a display: a crowded one, which must not allocate, and the dungeon.
#include <benchmark/benchmark.h>

#include "../tests/engine/dungeon_scene.h"
#include "allocations.h"
#include "engine/display.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/label.h"

namespace morvane::engine {
namespace {

struct Scene {
  explicit Scene(glm::ivec2 size) : renderer({.size = size, .offScreen = true}), display(renderer) {}

  void Frame() {
    world.Step(1 / 60.f);
    display.LayOut(world);
    display.Draw(world);
    benchmark::DoNotOptimize(renderer.Read());
    renderer.EndFrame();
    world.EndFrame();
  }

  Renderer renderer;
  Display display;
  World world;
};

// 300 figures in the fog and 200 panels with a text on each.
void AddCrowd(Scene& scene, DungeonScene& dungeon) {
  static const char* const names[] = {"heroes/mage", "heroes/archer", "enemies/rat", "enemies/bat"};
  scene.world.Create(dungeon.root, "crowd", [&](SceneObject& crowd) {
    for (int i = 0; i < 300; ++i) {
      SceneObject& figure = crowd.AddChild("figure");
      figure.place.position = {i % 20 - 10, 0, i / 20 * 2 - 15};
      figure.Add<Sprite>().sprite = &dungeon.Get(names[i % 4]);
    }
  });
  scene.world.Create(scene.world.ActiveScene(), "interface", [&](SceneObject& screen) {
    Canvas& canvas = screen.Add<Canvas>();
    canvas.layout.kind = Layout::Kind::Grid;
    canvas.layout.columns = 4;
    for (int i = 0; i < 200; ++i) {
      Image& panel = screen.AddChild("panel").Add<Image>();
      panel.sprite = &dungeon.Get("ui/card");
      Label& label = panel.Object().AddChild("text").Add<Label>();
      label.SetText("Upgrade " + std::to_string(i * 137));
    }
  });
}

void CrowdedFrame(benchmark::State& state) {
  Scene scene({540, 960});
  DungeonScene dungeon(scene.world);
  AddCrowd(scene, dungeon);
  for (int i = 0; i < 20; ++i) scene.Frame();  // the driver compiles its shaders
  long allocated = 0;
  for (auto _ : state) {
    const long before = allocations;
    scene.world.Step(1 / 60.f);
    scene.display.LayOut(scene.world);
    scene.display.Draw(scene.world);
    scene.world.EndFrame();
    allocated += allocations - before;
    benchmark::DoNotOptimize(scene.renderer.Read());  // the driver draws only what somebody looks at
    scene.renderer.EndFrame();
  }
  if (allocated > 0) state.SkipWithError("a quiet frame allocates");
}
BENCHMARK(CrowdedFrame)->Unit(benchmark::kMillisecond)->UseRealTime();

// The size of the picture, and how much of it the world gets, in percent.
void DungeonFrame(benchmark::State& state) {
  Scene scene({static_cast<int>(state.range(0)), static_cast<int>(state.range(1))});
  scene.display.worldScale = static_cast<float>(state.range(2)) / 100;
  DungeonScene dungeon(scene.world);
  scene.Frame();
  for (auto _ : state) scene.Frame();
}
BENCHMARK(DungeonFrame)
    ->Args({540, 960, 100})
    ->Args({1080, 1920, 100})
    ->Args({1080, 1920, 60})
    ->Unit(benchmark::kMillisecond)
    ->UseRealTime();

}  // namespace
}  // namespace morvane::engine
