// The game as an app: scenes, absences, and a device that runs out of memory.
#include "ui/lifecycle.h"

#include "foundation/ports.h"
#include "player.h"

namespace morvane::ui {
namespace {

using testing::ElementsAre;

struct LifecycleTest : PlayerTest {
  LifecycleTest() {
    content.AddFile("scenes/empty_scene.yaml", "class: Place\nid: syncDown");
    Begin();
  }
  struct Diary final : Telemetry {
    std::vector<std::string> lines;
    void TrackEvent(std::string_view name, float) override { lines.emplace_back(name); }
  } diary;
};

TEST_F(LifecycleTest, TellsThatASceneEndsWhileItIsStillThere) {
  std::vector<SceneMapping> told;
  const Connection c = ui->lifecycle.LifecycleStateSwitch.Connect([&](SceneMapping next) {
    EXPECT_NE(ScreenController::MenuInstance(), nullptr);
    told.push_back(next);
  });
  ui->lifecycle.SwitchState(SceneMapping::SyncDown);
  EXPECT_EQ(ui->lifecycle.State(), SceneMapping::SyncDown);
  Play(0.04f);
  EXPECT_EQ(engine.world.ActiveScene().name, "syncDown");
  EXPECT_EQ(ScreenController::MenuInstance(), nullptr);
  EXPECT_THAT(told, ElementsAre(SceneMapping::SyncDown));
  EXPECT_THROW(ui->lifecycle.SwitchState(static_cast<SceneMapping>(4)), std::logic_error);
}

TEST_F(LifecycleTest, AShortAbsenceIsNoNewSession) {
  EXPECT_THAT(diary.lines, ElementsAre("sessionStart"));
  for (const float minutes : {3.f, 5.f}) {
    engine.Paused(true);
    clock.Advance(minutes * 60);
    engine.Paused(false);
  }
  EXPECT_THAT(diary.lines, ElementsAre("sessionStart", "sessionStart"));
}

TEST_F(LifecycleTest, LowMemoryIsReportedNowAndThen) {
  diary.lines.clear();
  for (const float minutes : {0.f, 9.f, 2.f}) {
    clock.Advance(minutes * 60);
    engine.LowMemory();
  }
  EXPECT_THAT(diary.lines, ElementsAre("lowMemory", "lowMemory"));
}

}  // namespace
}  // namespace morvane::ui
