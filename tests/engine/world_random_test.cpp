// Components that in every hook and routine destroy, move, disable, create, throw and change scenes. Whatever they do,
// their hooks come in pairs and in order, and the sanitizers find nothing.
#include <gtest/gtest.h>

#include <chrono>
#include <random>
#include <stdexcept>

#include "engine/scene/world.h"
#include "foundation/base/log.h"

namespace morvane::engine {
namespace {

// Sets random acts loose in a World and checks from inside the components that their hooks still
// come in order. Hooks and routines of Chaos call ChaosWorld::Act, which may set off further hooks
// before it returns, so calls nest. Each Chaos keeps its own record of its state and compares it
// with the hook that arrives. A frame is one act from outside, a Step and an EndFrame, and the
// test repeats this for a row of seeds.
struct Chaos;

class ChaosWorld {
 public:
  // The counter lives outside because routines still end while the world is being destroyed, and
  // it is read after that.
  ChaosWorld(uint32_t seed, int& runningRoutines) : routines(runningRoutines), random_(seed) {
    world.ReplaceScenes("first", [this](SceneObject& scene) { BuildScene(scene); });
  }
  // Members go in reverse order, so random_ and known_ are gone before world runs its last hooks.
  // With calm_ set, Act returns before it touches them.
  ~ChaosWorld() { calm_ = true; }

  void Frame() {
    try {
      Act(nullptr);
    } catch (const std::runtime_error&) {}
    depth_ = 0;
    world.Step(0.016f);
    world.EndFrame();
    // A Ref turns empty when its object is gone; such entries are dropped so that the size below
    // counts living objects.
    std::erase_if(known_, [](const Ref<SceneObject>& object) { return !object; });
    if (known_.size() < 30) world.Create(world.ActiveScene(), "fresh", [this](SceneObject& o) { Build(o, 3); });
  }

  // Does one thing at random, mostly none. `self` is the component in whose hook it happens.
  void Act(Chaos* self);
  // For destructors, where an exception that gets out would end the program.
  void ActQuietly() {
    try {
      Act(nullptr);
    } catch (const std::runtime_error&) {}
  }
  // Gives 0 to count - 1, so count must be above 0. Used as a condition, Below(3) holds two times
  // in three.
  int Below(int count) { return static_cast<int>(random_() % static_cast<uint32_t>(count)); }

  int& routines;
  World world;

 private:
  void Build(SceneObject& object, int children);
  void BuildScene(SceneObject& scene) {
    for (int i = 0; i < 20; ++i) Build(scene.AddChild("root"), 2);
    known_.emplace_back(&scene);
  }

  std::mt19937 random_;
  bool calm_ = false;
  int depth_ = 0;
  std::vector<Ref<SceneObject>> known_;
  RoutineId lastRoutine_;
};

struct Chaos : Component {
  explicit Chaos(ChaosWorld& c) : chaos(c) {}
  ~Chaos() override { EXPECT_FALSE(runs); }

  void Awake() override {
    EXPECT_TRUE(life == Life::Made && !runs);
    life = Life::Awake;
    Act();
  }
  void OnEnable() override {
    EXPECT_TRUE(life == Life::Awake && !runs && !Object().IsGone());
    // The record changes before Act, which may disable this very component and so call OnDisable,
    // where `runs` is expected to be true.
    runs = true;
    Act();
  }
  void Start() override {
    EXPECT_TRUE(runs && !started && !Object().IsGone());
    started = true;
    Act();
  }
  void Update() override { ActInFrame(); }
  void Animate() override { ActInFrame(); }
  void MoveCamera() override { ActInFrame(); }
  void LateUpdate() override { ActInFrame(); }
  void OnDisable() override {
    EXPECT_TRUE(life == Life::Awake && runs);
    runs = false;
    Act();
  }
  void OnDestroy() override {
    EXPECT_TRUE(life == Life::Awake && !runs && Object().IsGone());
    life = Life::Over;
    Act();
  }

  void ActInFrame() {
    EXPECT_TRUE(runs && started && !Object().IsGone());
    Act();
  }
  void Act() {
    EXPECT_EQ(text.size(), 60u);
    chaos.Act(this);
  }

  // What a routine holds may do anything as well when it ends.
  struct Counted {
    explicit Counted(ChaosWorld& c) : chaos(c) { ++chaos.routines; }
    ~Counted() {
      --chaos.routines;
      chaos.ActQuietly();
    }
    ChaosWorld& chaos;
  };
  // The string is taken by value, so the routine has its own copy across its waits.
  Routine Inner(int deeper, std::string onHeap) {
    const Counted counted(chaos);
    if (deeper > 0) co_await Inner(deeper - 1, onHeap);
    Act();
    co_await NextFrame();
    EXPECT_EQ(onHeap.size(), 40u);
    Act();
    if (chaos.Below(9) == 0) throw std::runtime_error("inner routine");
  }
  // A Ref and not a pointer, because the object may be destroyed during a wait; it is tested anew
  // in each round.
  Routine Work(Ref<SceneObject> other) {
    const Counted counted(chaos);
    for (int i = 0; i < 4; ++i) {
      Act();
      const int next = chaos.Below(5);
      if (next == 0) co_await NextFrame();
      if (next == 1) co_await Seconds(0.05f);
      if (next == 2) co_await EndOfFrame();
      if (next == 3) co_await Until([this] { return chaos.Below(4) == 0; });
      if (next == 4) {
        const std::string onHeap(40, 'x');
        try {
          co_await Inner(chaos.Below(3), onHeap);
        } catch (const std::runtime_error&) {
          EXPECT_FALSE(Object().IsGone());
          Act();
          co_return;
        }
      }
      // Act may have switched the component off before the wait. A routine that goes on proves
      // that it is enabled and active now.
      EXPECT_TRUE(IsEnabled() && Object().IsActiveInTree());
      if (other) { EXPECT_FALSE(other->name.empty()); }
    }
  }

  ChaosWorld& chaos;
  // Goes from Made to Awake to Over and never back. `runs` may change many times while Awake, but
  // `started` stays set, so a second Start would be noticed.
  enum class Life { Made, Awake, Over } life = Life::Made;
  bool runs = false;
  bool started = false;
  std::string text = std::string(60, 'x');  // on the heap, so that the sanitizer sees misuse
};

void ChaosWorld::Build(SceneObject& object, int children) {
  object.Add<Chaos>(*this);
  if (Below(2)) object.Add<Chaos>(*this);
  // Each child gets none or one of its own, so branches soon come to an end.
  for (int i = 0; i < children; ++i) Build(object.AddChild("child"), Below(2));
  known_.emplace_back(&object);
}

void ChaosWorld::Act(Chaos* self) {
  // One call in three goes on. Hooks set off by an act come back here, and the depth stops them
  // after seven nested acts. calm_ must be asked first, before random_ is used.
  if (calm_ || depth_ > 6 || Below(3)) return;
  struct Depth {
    explicit Depth(int& d) : depth(d) { ++depth; }
    ~Depth() { --depth; }
    int& depth;
  } const deeper(depth_);

  // Copied out of known_, since an act may add to the vector and move its entries.
  const Ref<SceneObject> other = known_.empty() ? nullptr : known_[Below(static_cast<int>(known_.size()))];
  SceneObject* object = Below(3) ? other.Get() : self ? &self->Object() : nullptr;
  if (!object) return;
  switch (Below(14)) {
    case 0: return object->Destroy();
    case 1:
    case 2: return object->SetActive(Below(2));
    case 3:
      // An object must not be put into its own branch, which would close a ring.
      if (other && !other->IsInside(*object)) object->SetParent(*other);
      return;
    case 4:
      if (!world.ActiveScene().IsInside(*object)) {
        object->SetParent(world.ActiveScene(), SceneObject::KeepPlace::World);
      }
      return;
    case 5:
    case 6:
      // Keeps the world from growing without end. The size is asked before a whole branch is
      // built, so it can end up a little above 400.
      if (known_.size() < 400) world.Create(*object, "new", [this](SceneObject& o) { Build(o, Below(3)); });
      return;
    case 7:
      if (self) self->SetEnabled(Below(2));
      return;
    case 8:
      if (Below(40) == 0) world.ReplaceScenes("next", [this](SceneObject& scene) { BuildScene(scene); });
      return;
    case 9:
      if (self) lastRoutine_ = self->Run(self->Work(other));
      return;
    // This may be a routine that is long over, one of another component, or the one that is
    // running now.
    case 10: return lastRoutine_.Stop();
    case 11:
      if (Below(10) == 0) throw std::runtime_error("a hook fails");
      return;
    case 12:
      if (Below(20) == 0) world.Keep(*object);
      return;
    case 13:
      if (Below(20) == 0) world.AddScene("added", [this](SceneObject& o) { Build(o, 1); });
      return object->SetSiblingIndex(Below(4));
  }
}

TEST(WorldRandomTest, HooksComeInOrderWhateverTheyDo) {
  const LogSink before = SetLogSink([](LogSeverity, std::string_view) {});  // its failures are meant
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(3);
  // Stops at the first failure or after three seconds, so a slow build gets through fewer seeds.
  for (uint32_t seed = 0; seed < 60 && !HasFailure() && std::chrono::steady_clock::now() < end; ++seed) {
    SCOPED_TRACE(seed);
    int routines = 0;
    {
      ChaosWorld chaos(seed, routines);
      for (int frame = 0; frame < 200; ++frame) chaos.Frame();
    }
    // The world has been destroyed by now, so a count above 0 would mean that what a routine held
    // was never released.
    EXPECT_EQ(routines, 0);
  }
  SetLogSink(before);
}

}  // namespace
}  // namespace morvane::engine
