#pragma once
// All scene objects, and the frame that steps them. See component.h for the hooks.
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "foundation/flow/routine.h"

namespace morvane::engine {

// Game time, which the time scale stretches and a pause stops, and real time.
struct WorldTime {
  float scale = 1;
  float frame = 0;
  float realFrame = 0;
  double now = 0;  // game time since the world began
  double realNow = 0;
};

class World {
 public:
  World();
  ~World();
  World(const World&) = delete;
  World& operator=(const World&) = delete;

  using Build = std::function<void(SceneObject&)>;

  // Makes an object. `build` adds what belongs to it; only then all of it awakes.
  SceneObject& Create(SceneObject& parent, std::string name, const Build& build = nullptr);

  // ---- scenes: the objects at the top
  // Replaces all scenes at the end of this frame: the old ones are destroyed before the new one is built.
  void ReplaceScenes(std::string name, Build build);
  // One scene more, which is destroyed like any object.
  SceneObject& AddScene(std::string name, const Build& build = nullptr);
  SceneObject& ActiveScene() const { return *activeScene_; }  // the main one, the home of new objects
  // Lets an object outlive its scene.
  void Keep(SceneObject& object);
  SceneObject& Root() const { return *root_; }

  // All running components of a class, in the order in which they awoke.
  template <class T, class Visit>
  void Each(const Visit& visit) const {
    for (Component* c : components_) {
      if (!c->running_ || c->object_->IsGone()) continue;
      if (auto* found = dynamic_cast<T*>(c)) visit(*found);
    }
  }

  // ---- the frame
  void Step(float realSeconds);  // everything up to LateUpdate
  void EndFrame();               // what waited for the end of the frame, destroyed objects, a change of scenes

  WorldTime time;
  RoutineLoop routines;  // also for what is no component, such as the database while it starts

 private:
  friend class SceneObject;
  friend class Component;
  using Hook = void (Component::*)();

  static void Call(Component& component, const char* name, Hook hook);
  void CallEach(const char* name, Hook hook);
  void WakeAll(const std::vector<Component*>& components);
  void Sync(Component& component);
  void SyncAll(SceneObject& object);
  void EndGone();
  void FreeGone();
  void OpenNextScene();

  std::unique_ptr<SceneObject> root_;
  SceneObject* kept_ = nullptr;
  SceneObject* activeScene_ = nullptr;
  std::vector<Component*> components_;  // in the order in which they awoke
  std::vector<Component*> toSync_;      // the work of the running `SyncAll`, after that of its callers
  std::vector<SceneObject*> gone_;      // destroyed, their last hooks are still to come
  std::vector<std::unique_ptr<SceneObject>> ended_;
  struct NextScene {
    std::string name;
    Build build;
  };
  std::optional<NextScene> nextScene_;
};

}  // namespace morvane::engine
