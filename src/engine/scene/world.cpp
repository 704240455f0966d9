#include "engine/scene/world.h"

#include <algorithm>
#include <utility>

#include "engine/scene/guarded.h"

namespace morvane::engine {

static void AddComponents(SceneObject& object, std::vector<Component*>& to) {
  object.Walk([&to](SceneObject& o) {
    for (const auto& component : o.Components()) to.push_back(component.get());
  });
}

World::World() : root_(std::make_unique<SceneObject>(*this, nullptr, "world")) {
  kept_ = &Create(*root_, "kept");
  activeScene_ = &Create(*root_, "scene");
}

World::~World() {
  for (const auto& scene : root_->children_) scene->Destroy();
  EndGone();
  FreeGone();
}

// ---- making objects

SceneObject& World::Create(SceneObject& parent, std::string name, const Build& build) {
  SceneObject& object = *parent.children_.emplace_back(std::make_unique<SceneObject>(*this, &parent, std::move(name)));
  if (parent.IsGone()) object.Destroy();  // born gone: no hook runs, or a scene that closes would never end
  if (!build) return object;

  object.building_ = true;
  try {
    build(object);
  } catch (...) {
    object.Destroy();
    object.Walk([](SceneObject& o) { o.building_ = false; });
    throw;
  }
  if (parent.building_) return object;  // it awakes with the tree that it belongs to
  std::vector<Component*> components;
  AddComponents(object, components);
  object.Walk([](SceneObject& o) { o.building_ = false; });
  WakeAll(components);
  return object;
}

void World::WakeAll(const std::vector<Component*>& components) {
  components_.insert(components_.end(), components.begin(), components.end());
  for (Component* c : components) {
    if (c->object_->IsGone()) continue;
    Call(*c, "Awake", &Component::Awake);
    c->awake_ = !c->object_->IsGone();  // destroyed in its own Awake: no other hook follows
  }
  for (Component* c : components) Sync(*c);
}

// ---- on and off

// The only place that decides whether a component runs.
void World::Sync(Component& c) {
  const bool isOn = c.enabled_ && c.object_->IsActiveInTree();
  if (!isOn) c.StopRoutines();
  const bool runs = isOn && c.awake_;
  if (runs == c.running_) return;
  c.running_ = runs;
  if (runs) {
    Call(c, "OnEnable", &Component::OnEnable);
  } else {
    Call(c, "OnDisable", &Component::OnDisable);
  }
}

void World::SyncAll(SceneObject& object) {
  // By index: a hook may call this again, which adds to the same list. `Sync` sees what hooks have changed.
  const size_t first = toSync_.size();
  AddComponents(object, toSync_);
  const size_t end = toSync_.size();
  for (size_t i = first; i < end; ++i) Sync(*toSync_[i]);
  toSync_.resize(first);
}

// ---- the frame

void World::Call(Component& component, const char* name, Hook hook) {
  Guarded(component.Object().name, name, [&] { (component.*hook)(); });
}

void World::CallEach(const char* name, Hook hook) {
  const size_t count = components_.size();
  for (size_t i = 0; i < count; ++i) {
    Component& c = *components_[i];
    if (c.running_ && c.started_ && !c.object_->IsGone()) Call(c, name, hook);
  }
}

void World::Step(float realSeconds) {
  time.realFrame = realSeconds;
  time.frame = realSeconds * time.scale;
  time.realNow += time.realFrame;
  time.now += time.frame;

  for (size_t i = 0; i < components_.size(); ++i) {  // also those that come to life meanwhile
    Component& c = *components_[i];
    if (!c.running_ || c.started_ || c.object_->IsGone()) continue;
    c.started_ = true;
    Call(c, "Start", &Component::Start);
  }
  CallEach("Update", &Component::Update);
  routines.Step(time.frame);
  CallEach("Animate", &Component::Animate);
  CallEach("MoveCamera", &Component::MoveCamera);
  CallEach("LateUpdate", &Component::LateUpdate);
}

void World::EndFrame() {
  routines.StepEndOfFrame();
  EndGone();
  const bool changesScenes = nextScene_ || activeScene_->IsGone();
  if (changesScenes) {
    for (const auto& scene : root_->children_) {
      if (scene.get() != kept_) scene->Destroy();
    }
    EndGone();
  }
  FreeGone();
  if (changesScenes) Guarded("scenes", "Load", [this] { OpenNextScene(); });
}

// The last hooks of what was destroyed, and of what these hooks and ending routines destroy.
void World::EndGone() {
  do {
    const std::vector<SceneObject*> batch = std::exchange(gone_, {});
    std::vector<Component*> components;
    for (SceneObject* object : batch) AddComponents(*object, components);
    for (Component* c : components) Sync(*c);
    for (Component* c : components) {
      if (std::exchange(c->awake_, false)) Call(*c, "OnDestroy", &Component::OnDestroy);
    }
    for (const SceneObject* object : batch) {
      auto& siblings = object->parent_->children_;
      const auto at =
          std::find_if(siblings.begin(), siblings.end(), [object](const auto& child) { return child.get() == object; });
      ended_.push_back(std::move(*at));
      siblings.erase(at);
    }
    routines.Sweep();
  } while (!gone_.empty());
}

// The only place that frees objects. No hook runs here, so every pointer that a hook holds stays valid while it runs.
void World::FreeGone() {
  if (ended_.empty()) return;
  std::erase_if(components_, [](const Component* c) { return c->object_->IsGone(); });
  ended_.clear();
}

// ---- scenes

void World::ReplaceScenes(std::string name, Build build) { nextScene_ = {std::move(name), std::move(build)}; }

SceneObject& World::AddScene(std::string name, const Build& build) { return Create(*root_, std::move(name), build); }

void World::Keep(SceneObject& object) { object.SetParent(*kept_, SceneObject::KeepPlace::World); }

void World::OpenNextScene() {
  const NextScene next = std::exchange(nextScene_, std::nullopt).value_or(NextScene{"scene", nullptr});
  AddScene(next.name, [&](SceneObject& scene) {
    activeScene_ = &scene;
    if (next.build) next.build(scene);
  });
}

}  // namespace morvane::engine
