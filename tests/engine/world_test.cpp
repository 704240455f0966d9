// The life of scene objects: hooks in their order, destruction, changes of scene.
#include "engine/scene/world.h"

#include <gtest/gtest.h>

#include <functional>
#include <glm/geometric.hpp>
#include <string>
#include <vector>

namespace morvane::engine {
namespace {

using Lines = std::vector<std::string>;

// Writes down its hooks and does in them what a test asks for.
struct Witness : Component {
  Witness(Lines& to, std::string as) : lines(to), id(std::move(as)) {}
  void Awake() override { Note("Awake"); }
  void OnEnable() override { Note("OnEnable"); }
  void Start() override { Note("Start"); }
  void Update() override { Note("Update"); }
  void LateUpdate() override { Note("LateUpdate"); }
  void OnDisable() override { Note("OnDisable"); }
  void OnDestroy() override { Note("OnDestroy"); }
  void Note(const std::string& hook) {
    // The line is written before the callback runs, so a callback that destroys the object still
    // leaves its hook on record.
    lines.push_back(id + " " + hook);
    if (on) on(hook);
  }
  Lines& lines;
  std::string id;
  std::function<void(const std::string& hook)> on;
};

struct WorldTest : testing::Test {
  void Frame() {
    world.Step(0.1f);
    world.EndFrame();
  }
  Lines TakeLines() { return std::exchange(lines, {}); }
  Lines lines;
  World world;
};

// Hooks wait until the build function returns, so no component wakes in a half-built tree. An
// inactive child gets Awake but no OnEnable, and no Start until it is switched on.
TEST_F(WorldTest, ATreeAwakesWhenItIsWhole) {
  SceneObject& tree = world.Create(world.ActiveScene(), "a", [&](SceneObject& a) {
    a.Add<Witness>(lines, "a");
    SceneObject& b = a.AddChild("b");
    b.Add<Witness>(lines, "b");
    b.SetActive(false);
    EXPECT_TRUE(lines.empty());
  });
  EXPECT_EQ(TakeLines(), (Lines{"a Awake", "b Awake", "a OnEnable"}));
  Frame();
  EXPECT_EQ(TakeLines(), (Lines{"a Start", "a Update", "a LateUpdate"}));
  tree.FindBelow("b")->SetActive(true);
  Frame();
  // Hooks go through the tree one kind at a time: b starts before a's Update, and both Updates
  // come before the first LateUpdate.
  EXPECT_EQ(TakeLines(), (Lines{"b OnEnable", "b Start", "a Update", "b Update", "a LateUpdate", "b LateUpdate"}));
  const Ref<SceneObject> ref(&tree);
  tree.Destroy();
  // The reference turns empty at Destroy itself, without waiting for the end of the frame.
  EXPECT_FALSE(ref);
  EXPECT_THROW(ref->Parent(), std::logic_error);
  Frame();
  EXPECT_EQ(TakeLines(), (Lines{"a OnDisable", "b OnDisable", "a OnDestroy", "b OnDestroy"}));
}

TEST_F(WorldTest, AnOldSceneEndsBeforeTheNewOneBegins) {
  const auto build = [&](const std::string& id) {
    return [this, id](SceneObject& scene) { scene.Add<Witness>(lines, id); };
  };
  world.ReplaceScenes("one", build("one"));
  Frame();
  SceneObject& kept = world.Create(world.ActiveScene(), "overlay");
  kept.Add<Witness>(lines, "kept");
  world.Keep(kept);
  TakeLines();
  world.ReplaceScenes("two", build("two"));
  // ReplaceScenes only books the change; EndFrame carries it out. That kept is absent from the
  // lines below shows that it was not touched.
  EXPECT_TRUE(lines.empty());
  world.EndFrame();
  EXPECT_EQ(TakeLines(), (Lines{"one OnDisable", "one OnDestroy", "two Awake", "two OnEnable"}));
  EXPECT_EQ(world.ActiveScene().name, "two");
}

TEST_F(WorldTest, WhatIsDestroyedInItsAwakeGetsNoOtherHook) {
  world.Create(world.ActiveScene(), "second one", [&](SceneObject& o) {
    // The callback is set in time because Awake waits for the build function to return. Destroying
    // the object in a's Awake then leaves b without any hook and a without OnDisable and
    // OnDestroy.
    o.Add<Witness>(lines, "a").on = [&o](const std::string&) { o.Destroy(); };
    o.Add<Witness>(lines, "b");
  });
  Frame();
  EXPECT_EQ(TakeLines(), (Lines{"a Awake"}));
}

void ExpectNear(glm::vec3 a, glm::vec3 b) { EXPECT_LT(glm::distance(a, b), 1e-4f) << a.x << ' ' << a.y << ' ' << a.z; }

TEST_F(WorldTest, AMovedObjectKeepsItsPlaceIfAsked) {
  SceneObject& island = world.ActiveScene().AddChild("island");
  island.place = {{10, 0, 0}, Turned(0, 90), glm::vec3(2)};
  SceneObject& tree = island.AddChild("tree");
  tree.place.position = {0, 0, 3};
  // 3 along z is doubled by the island's scale to 6, turned by 90 degrees onto x, and added to 10:
  // 16.
  ExpectNear(tree.WorldPlace().position, {16, 0, 0});

  SceneObject& ship = world.ActiveScene().AddChild("ship");
  ship.place = {{0, 5, 0}, Turned(30, -45), glm::vec3(0.5f)};
  tree.SetParent(ship, SceneObject::KeepPlace::World);
  ExpectNear(tree.WorldPlace().position, {16, 0, 0});
  ExpectNear(tree.WorldPlace().Forward(), {1, 0, 0});
  // World scale 2 under a ship of scale 0.5 takes a scale of 4 in place, and the plain SetParent
  // below leaves that 4 as it is.
  ExpectNear(tree.WorldPlace().scale, {2, 2, 2});
  tree.SetParent(island);
  ExpectNear(tree.place.scale, {4, 4, 4});
  EXPECT_THROW(island.SetParent(tree), std::logic_error);
}

TEST(PlaceTest, LooksWhereItIsTurned) {
  ExpectNear(Place{.rotation = Turned(30, 90)}.Forward(), {0.8660254f, -0.5f, 0});  // down, and to the right
  ExpectNear(LookRotation({1, 2, 3}) * glm::vec3(0, 0, 1), glm::normalize(glm::vec3(1, 2, 3)));
}

}  // namespace
}  // namespace morvane::engine
