// The orbit camera: where it stands, and what fingers do to it.
#include <glm/geometric.hpp>

#include "player.h"
#include "ui/camera/camera_states.h"
#include "ui/camera/clickable_info.h"
#include "ui/camera/simple_camera.h"
#include "ui/guidance/tutorial_camera_anchor.h"
#include "ui/guidance/tutorials.h"

namespace morvane::ui {
namespace {

struct CameraTest : PlayerTest {
  CameraTest() {
    content.AddFile("ui/view.yaml", R"(class: SimpleCameraConfig
xRot: 40
minXRot: 10
maxXRot: 80
minYRot: -20
maxYRot: 90
minRadius: 20
maxRadius: 60
radius: 40
fogStart: 50
fogEnd: 90)");
    Begin(R"(class: Place
parts:
- SimpleCamera pivot: {autoInit: true, autoConfig: view, parts: [Camera camera]}
- Bounds cellar: {size: [20, 2, 20], farSize: [4, 2, 4]}
- ClickableInfo rat: {at: [2, 0], size: [2, 2, 2]}
- ClickableInfo king: {at: [2, -4], size: [2, 2, 2]}
- TutorialCameraAnchor anchor: {id: area_1, at: [5, 5]}
)");
  }
  SimpleCamera& Camera() { return *SimpleCamera::Instance(); }
  glm::vec2 See(glm::vec3 place) { return Camera().GetCamera().GetView().See(place).at; }
  void Drag(glm::vec2 from, glm::vec2 to, int frames) {
    engine.input.Press(0, from);
    Play(0.02f);
    for (int i = 1; i <= frames; ++i) {
      engine.input.Move(0, from + (to - from) * (static_cast<float>(i) / static_cast<float>(frames)));
      Play(0.02f);
    }
    engine.input.Lift(0, to);
    Play(0.02f);
  }
};

TEST_F(CameraTest, LooksAtItsPivot) {
  EXPECT_LT(glm::distance(See({0, 0, 0}), glm::vec2(270, 480)), 1);
  EXPECT_NEAR(glm::length(Camera().GetCamera().Object().WorldPlace().position), 40, 0.01);
  EXPECT_NEAR(Camera().GetCamera().fogStart, 30, 0.1);  // 20 nearer than at the largest radius
  Camera().SetTargetPosition({5, 0, 0});
  Play(1);
  EXPECT_LT(glm::distance(See({5, 0, 0}), glm::vec2(270, 480)), 1);
}

TEST_F(CameraTest, KeepsItsLimits) {
  Camera().SetRadius(10);
  EXPECT_EQ(Camera().radius, 60);
  Camera().SetRadiusValue(75);
  EXPECT_EQ(Camera().intendInfo.radius, 75);
  for (int drag = 0; drag < 2; ++drag) {
    Camera().AddXRot(-35);
    EXPECT_NEAR(Camera().GetRotation().x, 9, 0.01);  // a little too far
  }
  Camera().AddYRot(-15);
  EXPECT_NEAR(Camera().GetRotation().y, -15, 0.01);  // past 0, without a jump
  Camera().AddYRot(-15);
  EXPECT_NEAR(Camera().GetRotation().y, -22, 0.01);
  Camera().LockRotation();
  Play(1);
  EXPECT_NEAR(Camera().GetRotation().x, 10, 0.01);
  Camera().UnlockRotation();
  Camera().AddXRot(340);
  Camera().AddXRot(30);
  EXPECT_NEAR(Camera().GetRotation().x, 20, 0.01);
}

TEST_F(CameraTest, TheGroundFollowsTheFinger) {
  const glm::vec2 finger(300, 500);
  const Ray ray = Camera().GetCamera().GetView().RayThrough(finger);
  const glm::vec3 touched = ray.At(*HitGround(ray));
  engine.input.Press(0, finger);
  Play(0.02f);
  for (int i = 1; i <= 10; ++i) {
    engine.input.Move(0, finger + glm::vec2(0, 6.f * i));
    Play(0.02f);
  }
  Play(1);
  EXPECT_LT(glm::distance(See(touched), finger + glm::vec2(0, 60)), 4);
  engine.input.Lift(0, finger + glm::vec2(0, 60));
  Play(0.5f);
  EXPECT_LT(glm::distance(See(touched), finger + glm::vec2(0, 60)), 8);
}

TEST_F(CameraTest, ComesBackIntoItsBounds) {
  Camera().SetRadiusValue(20);
  Play(0.1f);
  for (int i = 0; i < 6; ++i) Drag({270, 200}, {270, 900}, 4);
  Play(2);
  EXPECT_NEAR(Camera().PivotPosition().z, 10, 0.3);
  Camera().SaveIntention("dungeon");
  Camera().SetPivotPosition({100, 0, 0});
  Camera().LoadIntention("dungeon");
  EXPECT_NEAR(Camera().PivotPosition().z, 10, 0.3);
  Camera().LoadIntention("never saved");
  EXPECT_NEAR(Camera().PivotPosition().z, 10, 0.3);
}

TEST_F(CameraTest, FromFarAwayThereIsLessToDrag) {
  Camera().SetRadiusValue(20);
  Camera().SetTargetPosition({8, 0, 0});
  Play(1);
  EXPECT_NEAR(Camera().PivotPosition().x, 8, 0.1);
  Camera().SetRadiusValue(60);
  Play(2);
  EXPECT_NEAR(Camera().PivotPosition().x, 2, 0.3);
}

TEST_F(CameraTest, ATapHitsWhatStandsInFront) {
  std::vector<std::string> tapped;
  std::vector<Connection> connections;
  for (const char* name : {"rat", "king"}) {
    connections.push_back(Part(std::string("stage.") + name).Get<ClickableInfo>()->Clicked.Connect([&, name] {
      tapped.push_back(name);
    }));
  }
  const auto tap = [&](glm::vec3 place) {
    engine.input.Press(0, See(place));
    Play(0.04f);
    engine.input.Lift(0, See(place));
    Play(0.04f);
  };
  tap({2, 1, 0});
  tap({2, 1, -4});
  tap({-5, 0, 0});
  EXPECT_THAT(tapped, testing::ElementsAre("rat", "king"));
  const glm::vec2 rat = See({2, 1, 0});
  engine.input.Press(0, rat + glm::vec2(0, 40));
  engine.input.Move(0, rat);
  engine.input.Lift(0, rat);
  Play(0.04f);  // no tap, however quick the flick is
  Drag(rat + glm::vec2(0, 40), rat, 3);
  engine.input.Press(0, rat);
  engine.input.Press(1, rat + glm::vec2(60, 0));
  Play(0.04f);
  engine.input.Lift(1, rat + glm::vec2(60, 0));
  Play(0.04f);
  engine.input.Lift(0, rat);
  Play(0.04f);
  EXPECT_EQ(tapped.size(), 2u);
}

TEST_F(CameraTest, FingersComeTogether) {
  engine.input.Press(0, {200, 500});
  engine.input.Press(1, {400, 500});
  Play(0.02f);
  engine.input.Move(1, {300, 500});
  Play(0.02f);
  EXPECT_EQ(Camera().radius, 60);  // twice as far, and no farther than that
  engine.input.Move(1, {500, 500});
  Play(0.02f);
  EXPECT_EQ(Camera().radius, 20);
}

TEST_F(CameraTest, WhatIsPinchedStaysBetweenTheFingers) {
  const glm::vec3 place{4, 0, 3};
  const glm::vec2 middle = See(place);
  engine.input.Press(0, middle - glm::vec2(40, 0));
  engine.input.Press(1, middle + glm::vec2(40, 0));
  Play(0.02f);
  for (float reach = 40; reach < 60; reach += 2) {
    engine.input.Move(0, middle - glm::vec2(reach, 0));
    engine.input.Move(1, middle + glm::vec2(reach, 0));
    Play(0.02f);
  }
  Play(1);
  EXPECT_LT(Camera().radius, 30);
  EXPECT_LT(glm::distance(See(place), middle), 12);
}

TEST_F(CameraTest, WhileATutorialIsInChargeNothingIsDragged) {
  struct Busy final : Tutorials {
    bool CanStartTutorial() const override { return true; }
  } tutorials;
  Drag({270, 200}, {270, 600}, 4);
  Play(0.5f);
  EXPECT_EQ(Camera().PivotPosition(), glm::vec3(0));
}

TEST_F(CameraTest, AnchorsAreFoundByName) {
  EXPECT_EQ(TutorialCameraAnchor::Get("area_1"), &Part("stage.anchor"));
  auto& other = Part("stage.rat").Add<TutorialCameraAnchor>();
  other.SetId("area_1");
  EXPECT_EQ(TutorialCameraAnchor::Get("area_1"), &Part("stage.rat"));
  other.SetId("");
  EXPECT_EQ(TutorialCameraAnchor::Get("area_1"), nullptr);
}

}  // namespace
}  // namespace morvane::ui
