// What the interface costs while nothing changes: 50 lines, each with a number that glides, a timer that runs and
// conditions that are asked. Such a frame must not allocate.
#include <benchmark/benchmark.h>

#include "allocations.h"
#include "engine/classes.h"
#include "engine/engine.h"
#include "foundation/base/event_bus.h"
#include "foundation/base/log.h"
#include "foundation/classes.h"
#include "foundation/flow/condition.h"
#include "foundation/storage/memory_files.h"
#include "foundation/text/time_format.h"
#include "foundation/time/manual_clock.h"
#include "foundation/time/timer.h"
#include "ui/classes.h"
#include "ui/controls/localizable_text.h"
#include "ui/screens/screen_controller.h"
#include "ui/user_interface.h"

namespace morvane::ui {
namespace {

struct Lines {
  Lines() {
    SetLogSink([](LogSeverity, std::string_view) {});
    for (const AssetClasses table : {FoundationAssets(), EngineAssets(), UiAssets()}) content.AddClasses(table);
    engine.templates.AddClasses(EngineComponents());
    engine.templates.AddClasses(UiComponents());
    std::string page = "base: page\ncontent:\n";
    for (int i = 0; i < 50; ++i) page += "- row: [value: {class: DoubleLocalizableText, text: '##1##'}, space, text]\n";
    content.AddFolder("content");
    content.AddFile("ui/lines.yaml", page);
    content.AddFile("scenes/stage.yaml", "class: Canvas\nparts: [menu_layer, tutorial_layer, effect_layer]");
    content.Read();
    ui.emplace(engine, content, files, clock);
    engine.scenes.Load("stage");
    Frame();
    ScreenController::MenuInstance()->PushScreen(TemplateRef<IScreen>(content.FindTemplate("lines")));
    for (int i = 0; i < 60; ++i) Frame();
    SceneObject& screen = ScreenController::MenuInstance()->GetCurrentScreen()->Object();
    numbers = screen.AllBelow<DoubleLocalizableText>();
    for (LocalizableText* text : screen.AllBelow<LocalizableText>()) {
      if (!text->Object().Get<DoubleLocalizableText>()) timers.push_back(text);
    }
    PlatformCondition here;
    here.platform = kPlatform;
    for (int i = 0; i < 5; ++i) conditions.Add(here);
  }

  void Frame() {
    clock.Advance(1 / 60.);
    const TimeSpan left = TimeSpan::FromMinutes(180);
    for (LocalizableText* timer : timers) timer->SetText(TimespanToShortFormattedString(left, 2));
    for (DoubleLocalizableText* number : numbers) {
      if (conditions.Evaluate()) number->SetValue(1234567, true);
    }
    engine.Frame(1 / 60.f, false);
  }

  ManualClock clock;
  Timer timer{clock};
  GlobalEventBus bus;
  MemoryFiles files;
  ScriptClasses scripts;
  AssetStore content;
  Engine engine{{.offScreen = true}, content};
  std::optional<UserInterface> ui;
  std::vector<DoubleLocalizableText*> numbers;
  std::vector<LocalizableText*> timers;
  ConditionList conditions;
};

void QuietInterface(benchmark::State& state) {
  Lines lines;
  for (int i = 0; i < 60; ++i) lines.Frame();
  const long before = allocations;
  for (auto _ : state) lines.Frame();
  if (allocations > before) state.SkipWithError("a quiet frame allocates");
}
BENCHMARK(QuietInterface)->Unit(benchmark::kMicrosecond);

}  // namespace
}  // namespace morvane::ui
