// What plays for a moment and goes by itself, and what comes back to be used again.
#include "ui/effects/effect.h"

#include "foundation/ports.h"
#include "player.h"
#include "ui/camera/simple_camera.h"
#include "ui/camera/ui_camera.h"
#include "ui/controls/progress_bar.h"
#include "ui/effects/charging_timer_ui.h"
#include "ui/effects/effect_layer.h"
#include "ui/effects/floating_ui.h"
#include "ui/effects/reward_flight.h"
#include "ui/effects/world_fx.h"
#include "ui/screens/loading_screen.h"

namespace morvane::ui {
namespace {

using testing::ElementsAre;

struct EffectTest : PlayerTest {
  EffectTest() {
    content.AddFile("ui/cellar_sign.yaml", "class: FloatingUI\noffset: [0, 2, 0]\nparts: [text: Cellar]");
    Begin(R"(class: Place
parts:
- floating_layer
- effect_layer
- SimpleCamera pivot:
    radius: 40
    parts: [Camera camera]
- Place area: {at: [1, 3]})");
    SimpleCamera::Instance()->intendInfo.targetPosition = {0, 0, 0};
    SimpleCamera::Instance()->InstantApplyIntend();
    Play(0.1f);
  }
  SceneObject& Layer() { return FXLayerManager::Instance()->Object(); }
};

TEST_F(EffectTest, CopiesAreUsedAgain) {
  const TemplateRef<ButtonFX> which = Which<ButtonFX>("button_burst");
  ButtonFX& first = ui->pools.GetTypedObject(which, Layer());
  ButtonFX& second = ui->pools.GetTypedObject(which, Layer());
  first.Release();
  first.Release();
  second.Release();
  EXPECT_EQ(&ui->pools.GetTypedObject(which, Layer()), &second);  // the last one first
  EXPECT_EQ(&ui->pools.GetTypedObject(which, Layer()), &first);
  EXPECT_NE(&ui->pools.GetTypedObject(which, Layer()), &first);

  first.Release();
  first.Object().Destroy();
  Play(0.02f);
  EXPECT_NE(&ui->pools.GetTypedObject(which, Layer()), &first);
}

TEST_F(EffectTest, NoticesDoNotPileUp) {
  const auto notices = [this] { return FindParts(Layer(), "notice").size(); };
  Play(1);
  FXLayerManager::Instance()->ShowPopup("One", "");
  Play(0.9f);
  FXLayerManager::Instance()->ShowPopup("Two", "");
  EXPECT_EQ(notices(), 1u);
  Play(0.2f);
  clock.SetUtc(clock.UtcNow().AddDays(-1));
  FXLayerManager::Instance()->ShowPopup("Three", "");
  EXPECT_EQ(notices(), 2u);
  Play(2.1f);
  EXPECT_EQ(notices(), 0u);
  EXPECT_EQ(ui->pools.IdleCount(*content.FindTemplate("notice")), 2u);
}

TEST_F(EffectTest, AFlightTellsWhenItArrives) {
  int arrived = 0;
  const auto fly = [&] {
    FXLayerManager::Instance()->PlayBezierFx(Which<BezierRewardFx>("reward_flight"), {500, 900}, {40, 30},
                                             [&] { ++arrived; });
  };
  fly();
  fly();
  Play(0.7f);
  EXPECT_EQ(arrived, 0);
  Play(0.2f);
  EXPECT_EQ(arrived, 2);
  Play(2);
  EXPECT_EQ(ui->pools.IdleCount(*content.FindTemplate("reward_flight")), 2u);
}

TEST_F(EffectTest, WorldEffectsDependOnTheirSceneAndTheLevelOfGraphics) {
  content.AddFile("effects/flash.yaml",
                  "class: WorldFxInstance\ncleanupTime: 1.5\ndisabledAtGraphicsLevel: [Low]\n"
                  "parts: [WorldBurst: spark]");
  content.Read();
  const TemplateRef<WorldFxInstance> flash = Which<WorldFxInstance>("flash");
  ui->performance.SetGraphicsLevel(GraphicsLevel::High);
  WorldFxInstance& shown = *SpawnFx(flash, Part("stage.area"));
  EXPECT_EQ(shown.Object().WorldPlace().position, glm::vec3(1, 0, 3));
  Play(1.4f);
  EXPECT_TRUE(shown.IsRunning());
  Play(0.2f);
  EXPECT_FALSE(shown.IsRunning());

  SceneObject& dungeon = engine.world.AddScene("dungeon");
  WorldFxInstance& hidden = *SpawnFx(flash, dungeon.AddChild("fountain"));
  Play(0.1f);
  EXPECT_TRUE(hidden.IsRunning());
  dungeon.SetActive(false);
  EXPECT_FALSE(hidden.IsRunning()) << "it goes with the scene in which it plays";

  ui->performance.SetGraphicsLevel(GraphicsLevel::Low);
  EXPECT_FALSE(SpawnFx(flash, Part("stage.area")));
}

TEST_F(EffectTest, ASpinnerFillsWithItsTimerAndGoesWithIt) {
  content.AddFile("ui/spinner.yaml", "class: ChargingTimerUi\nparts: [Image spinner: {fill: radial}, Image filler]");
  content.Read();
  ChargingTimer timer(2);
  auto& spinner = FloatingUiManager::Instance()->AddFloatingUI(Which<ChargingTimerUi>("spinner"), Part("stage.area"));
  spinner.SetTimer(timer);
  timer.Update(0.5f);
  Play(0.1f);
  EXPECT_EQ(Part("spinner.spinner").Get<Image>()->fillAmount, 0.25f);
  timer.Update(2);
  timer.Update(2);
  EXPECT_FALSE(spinner.IsRunning());
}

TEST_F(EffectTest, LabelsHangOverTheWorld) {
  const View view = SimpleCamera::Instance()->GetCamera().GetView();
  const auto middle = [](const FloatingUI& label) { return label.Object().Get<Widget>()->ScreenPosition(); };
  FloatingUiManager& layer = *FloatingUiManager::Instance();
  FloatingUI& follows = layer.AddFloatingUI(Which<FloatingUI>("cellar_sign"), Part("stage.area"));
  FloatingUI& stays = layer.AddFloatingUI(Which<FloatingUI>("cellar_sign"), glm::vec3(1, 0, 3));
  FloatingUI& behind = layer.AddFloatingUI(Which<FloatingUI>("cellar_sign"), glm::vec3(0, 0, -100));
  Play(0.04f);
  EXPECT_LT(glm::distance(middle(follows), view.See({1, 2, 3}).at), 0.5f);
  EXPECT_LT(glm::distance(middle(stays), view.See({1, 4, 3}).at), 0.5f);
  EXPECT_LT(middle(behind).x, -1000);
  Part("stage.area").Destroy();
  Play(0.04f);
  EXPECT_FALSE(follows.IsRunning());
  EXPECT_TRUE(stays.IsRunning());
}

TEST_F(EffectTest, TheCurtainFallsBeforeTheSceneChanges) {
  std::vector<int> called;
  LoadingScreenContext::TriggerLoading([&] { called.push_back(1); });
  Play(0.4f);
  EXPECT_THAT(called, ElementsAre());
  LoadingScreenContext::TriggerLoading([&] { called.push_back(2); });
  Play(0.2f);
  EXPECT_THAT(called, ElementsAre(1));
  LoadingScreenContext::StopLoading();  // takes back the later one
  Play(0.1f);
  EXPECT_TRUE(LoadingScreenContext::BlocksInput());
  LoadingScreenContext::TriggerLoading([this] { ui->lifecycle.SwitchState(SceneMapping::Battle); });
  Play(0.3f);
  EXPECT_TRUE(LoadingScreenContext::BlocksInput());
  LoadingScreenContext::StopLoading();
  Play(0.2f);  // it is open, and a finger may still be on its way to what was there before
  EXPECT_TRUE(LoadingScreenContext::BlocksInput());
  Play(0.1f);
  EXPECT_THAT(called, ElementsAre(1));
  EXPECT_FALSE(LoadingScreenContext::BlocksInput());
}

TEST_F(EffectTest, AFigureStandsOnAScreen) {
  content.AddFile("ui/guardian_page.yaml", "base: popup\nheaderText: Guardian\ncontent: [model_view]");
  content.AddFile("heroes/guardian_alone.yaml", "class: Sprite\nsprite: guardian");
  content.AddFile("scenes/second_stage.yaml", "class: Canvas\nparts: [menu_layer]");
  content.Read();
  engine.scenes.Load("second_stage");
  Play(0.04f);
  Menu().PushScreen(Which<IScreen>("guardian_page"));
  const UiCamera& view = *Menu().GetCurrentScreen()->Object().GetBelow<UiCamera>();
  ShowInUiLayer(engine.templates.Copy(*content.FindTemplate("guardian_alone"), view.CameraFocusPoint()));
  Play(0.4f);
  ASSERT_TRUE(view.GetCamera().target);
  EXPECT_EQ(view.GetCamera().target->Size(), glm::ivec2(436, 280));
  Shot("model_view");
  engine.renderer.Resize({1080, 1920});
  engine.TakePicture();
  Play(0.04f);
  EXPECT_EQ(view.GetCamera().target->Size(), glm::ivec2(872, 560));
  Menu().PopTopScreen();
  Play(0.3f);
}

TEST_F(EffectTest, OneLongFrameIsNoSlowDevice) {
  struct Server final : Telemetry {
    std::vector<std::string> told;
    void SyncUserProperties(const UserProperties& now) override { told.push_back(now.at("performance_mode")); }
  } server;
  for (int i = 0; i < 300; ++i) ui->performance.Step(1 / 60.f);
  ui->performance.Step(4);
  for (int i = 0; i < 300; ++i) ui->performance.Step(1 / 60.f);
  EXPECT_GT(ui->performance.GetAverageFPS(), 45);
  ui->performance.SetGraphicsLevel(GraphicsLevel::High);
  ui->performance.ResetFrameSamples();
  ui->performance.ApplyGraphicsLevelByFrameRate();
  EXPECT_EQ(ui->performance.CurrentGraphicsLevel(), GraphicsLevel::High);
  for (int i = 0; i < 300; ++i) ui->performance.Step(1 / 30.f);
  ui->performance.ApplyGraphicsLevelByFrameRate();
  EXPECT_EQ(ui->performance.CurrentGraphicsLevel(), GraphicsLevel::Low);
  EXPECT_THAT(server.told, ElementsAre("v1_high", "v1_low"));
}

TEST_F(EffectTest, ASceneThatAsksTooMuchIsSimplerForAWhile) {
  PerformanceManager& performance = ui->performance;
  const auto play = [&](float seconds, float workload) {
    engine.workload = workload;
    for (float left = seconds; left > 0; left -= 1 / 30.f) performance.Step(1 / 30.f);
  };
  const auto isSharp = [&] { return engine.display.worldScale == 1; };
  performance.SetGraphicsLevel(GraphicsLevel::Medium);
  performance.EnterScene(SceneMapping::Dungeon);
  play(60, 1.1f);
  play(1 / 30.f, 20);  // something is loaded
  EXPECT_TRUE(isSharp());
  performance.EnterScene(SceneMapping::Battle);
  play(3, 2);
  EXPECT_FALSE(isSharp());
  EXPECT_TRUE(performance.IsAnySceneSimpler());
  EXPECT_EQ(performance.RenderScale(), 1) << "heroes on their pages stay sharp";
  EXPECT_EQ(settings.GetGraphicsLevel(), GraphicsLevel::Medium) << "the player's choice stays his";
  performance.EnterScene(SceneMapping::Dungeon);
  EXPECT_TRUE(isSharp());
  play(60, 1.1f);
  performance.EnterScene(SceneMapping::Battle);
  EXPECT_FALSE(isSharp()) << "the next fight begins so";
  play(10 * 60, 0.5f);
  EXPECT_TRUE(isSharp()) << "tried again";
  EXPECT_FALSE(performance.IsAnySceneSimpler());
}

TEST_F(EffectTest, JinglesPushTheMusicBack) {
  const auto sound = [this](const char* name) { return AudioClipWithVolumeConfig{content.FindSound(name)}; };
  ui->audio.PlayMusic(sound("music_dungeon"));
  Play(0.5f);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicA), 1, 0.01);
  ui->audio.PlayMusic(sound("music_battle"));
  Play(0.5f);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicA), 0, 0.01);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicB), 1, 0.01);
  ui->audio.PlayMusicOneShot(sound("jingle_reward"));
  Play(0.3f);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicB), 0.1, 0.01);
  Play(engine.mixer.Length(*content.FindSound("jingle_reward")) + 1);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicB), 1, 0.01);
  ui->audio.SetMusic(false);
  EXPECT_NEAR(engine.mixer.Heard(Bus::MusicB), 0, 0.01);
}

TEST_F(EffectTest, WhoOnlyLooksInHearsTheTuneOfHisPlace) {
  const auto sound = [this](const char* name) { return AudioClipWithVolumeConfig{content.FindSound(name)}; };
  const auto hears = [this](Bus bus) { return engine.mixer.Heard(bus) > 0.5f; };
  ui->audio.EnterPlace(sound("music_dungeon"));
  Play(20);
  ui->audio.EnterPlace(sound("music_village"));
  Play(5);
  ui->audio.EnterPlace(sound("music_dungeon"));
  Play(20);
  EXPECT_TRUE(hears(Bus::MusicA)) << "it never changed";
  ui->audio.EnterPlace(sound("music_village"));
  Play(11);
  EXPECT_TRUE(hears(Bus::MusicB)) << "he has stayed";
  ui->audio.PlayMusic(sound("music_battle"));
  Play(1);
  EXPECT_TRUE(hears(Bus::MusicA)) << "a battle begins at once";
  ui->audio.PlayMusicOfPlace();
  Play(1);
  EXPECT_TRUE(hears(Bus::MusicB));
  ui->audio.EnterPlace(sound("music_village"));
  Play(20);
  EXPECT_TRUE(hears(Bus::MusicB)) << "and he is back where he was";
}

TEST_F(EffectTest, MusicThatFoundNoVoiceIsAskedForAgain) {
  const AudioClipWithVolumeConfig tune{content.FindSound("music_dungeon")};
  const auto takeAllVoices = [this] {
    std::vector<Voice> voices;
    do voices.push_back(engine.mixer.Play(*content.FindSound("coin"), Bus::Effects, 1, true));
    while (engine.mixer.IsPlaying(voices.back()));
    return voices;
  };
  const std::vector<Voice> crowd = takeAllVoices();
  ui->audio.EnterPlace(tune);
  for (const Voice voice : crowd) engine.mixer.Stop(voice);
  ui->audio.PlayMusicOfPlace();
  EXPECT_EQ(takeAllVoices().size(), crowd.size() - 1);
}

TEST_F(EffectTest, EachStepChoosesAnotherSound) {
  std::set<size_t> chosen;
  for (int frame = 0; frame < 50; ++frame) {
    chosen.insert(ui->audio.Choose(3));
    Play(0.02f);
  }
  EXPECT_EQ(chosen.size(), 3);
}

}  // namespace
}  // namespace morvane::ui
