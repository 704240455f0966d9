// Animations as designers write them, and how objects move by them.
#include "engine/animation/animator.h"

#include <gmock/gmock.h>

#include "engine/scene/world.h"
#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {
namespace {

constexpr const char* kMoves = R"(class: Animator
states:
  FightIdle: {seconds: 2, loop: true, easing: Linear, scaleY: [1, 1.2, 1]}
  walk:      {seconds: 1, loop: true, easing: Linear, while: isWalking, y: [0, 1, 0], events: {0.5: step}}
  attack0:   {seconds: 1, easing: Linear, lasts: castPointTime, x: [0, 1], arm.turn: [0, -40], then: swingBack}
  swingBack: {seconds: 1, easing: Linear, x: [1, 0], arm.turn: [-40, 0]}
  Death:     {seconds: 1, easing: Linear, turn: [0, -90], opacity: {0: 1, 0.5: 1, 1: 0}, events: {1: thud}}
)";

struct AnimatorTest : testing::Test {
  AnimatorTest() : object(world.ActiveScene().AddChild("figure")) {
    static const AssetClass classes[] = {AssetClassOf<Animation>("Animator")};
    store.AddClasses(classes);
    store.AddFile("moves.yaml", kMoves);
    store.Read();
    store.Check();
    EXPECT_THAT(store.problems.Lines(), testing::IsEmpty());
    animator = &object.Add<Animator>();
    animator->SetAnimation(store.Find<Animation>("moves"));
    listening = animator->Event.Connect([this](const std::string& event) { events.push_back(event); });
    Frame(0);
  }
  void Frame(float seconds) {
    world.Step(seconds);
    world.EndFrame();
  }

  AssetStore store;
  World world;
  SceneObject& object;
  Animator* animator = nullptr;
  std::vector<std::string> events;
  Connection listening;
};

TEST_F(AnimatorTest, RestsWalksAndRestsAgain) {
  Frame(0.5f);
  EXPECT_NEAR(object.motion.scale.y, 1.1f, 1e-4);
  animator->SetBool("isWalking", true);
  Frame(0.1f);
  Frame(0.5f);
  EXPECT_EQ(animator->State(), "walk");
  EXPECT_NEAR(object.motion.offset.y, 1, 1e-4);
  Frame(2);
  EXPECT_THAT(events, testing::ElementsAre("step", "step"));
  animator->SetBool("isWalking", false);
  Frame(0.1f);
  Frame(0.1f);
  EXPECT_EQ(animator->State(), "FightIdle");
  EXPECT_EQ(object.motion.offset.y, 0);
}

TEST_F(AnimatorTest, ABlowTakesAsLongAsTheGameSays) {
  animator->SetFloat("castPointTime", 0.5f);
  animator->SetTrigger("attack0");
  EXPECT_EQ(animator->Length(), 0.5f);
  Frame(0);
  Frame(0.25f);
  EXPECT_NEAR(object.motion.offset.x, 0.5f, 1e-4);
  EXPECT_NEAR(object.motion.limbs.at(0).turn, -20, 1e-4);
  Frame(0.25f);
  EXPECT_EQ(animator->State(), "swingBack");
  Frame(1);
  EXPECT_EQ(animator->State(), "FightIdle");
}

TEST_F(AnimatorTest, TheDeadDoNotGetUp) {
  animator->CrossFadeByShare("Death", 0.25f);
  Frame(0);
  for (int i = 0; i < 20; ++i) {
    animator->SetBool("isWalking", i % 2);
    Frame(0.1f);
  }
  EXPECT_EQ(animator->State(), "Death");
  EXPECT_FALSE(animator->IsPlaying());
  EXPECT_EQ(object.motion.turn, -90);
  EXPECT_EQ(object.motion.opacity, 0);
  EXPECT_THAT(events, testing::ElementsAre("thud"));
}

TEST_F(AnimatorTest, AnUnknownNameWarnsOnceAndDoesNothing) {
  std::vector<std::string> log;
  const LogSink before = SetLogSink([&log](LogSeverity, std::string_view line) { log.emplace_back(line); });
  EXPECT_FALSE(animator->Play("Dance"));
  EXPECT_FALSE(animator->CrossFade("Dance", 1));
  animator->SetBool("isDancing", true);
  SetLogSink(before);
  EXPECT_EQ(animator->State(), "FightIdle");
  EXPECT_THAT(log,
              testing::ElementsAre("[WRN] [Animator] moves has no Dance", "[WRN] [Animator] moves has no isDancing"));
}

TEST_F(AnimatorTest, AnEventMayDestroyTheObject) {
  listening = animator->Event.Connect([this](const std::string&) { object.Destroy(); });
  animator->Play("Death");
  Frame(0);
  Frame(5);
}

}  // namespace
}  // namespace morvane::engine
