#pragma once
// What gives a scene object its behaviour. The hooks come in this order, and never overlap or repeat out of turn:
//
//   Awake       once, when the tree that it belongs to is complete, also on an inactive object
//   OnEnable    whenever it begins to run: awake, enabled, and its object active up to the root
//   Start       once, before its first Update
//   Update      in each frame, then routines run
//   Animate     in each frame, after all of that: for animators
//   MoveCamera  in each frame, when everything has moved: for cameras
//   LateUpdate  in each frame, for what follows the camera or others
//   OnDisable   whenever it ceases to run
//   OnDestroy   once, if it was awake, at the end of the frame in which it was destroyed
//
// Every hook may destroy, move, disable and create whatever it likes. An exception is logged and the others go on.
// A constructor does not know its object yet: begin in Awake.
#include <memory>
#include <vector>

#include "engine/scene/ref.h"
#include "foundation/base/signal.h"
#include "foundation/flow/routine.h"

namespace morvane::foundation {
class Archive;
}

namespace morvane::engine {

class SceneObject;
class World;

class Component : public RoutineOwner {
 public:
  SceneObject& Object() const { return *object_; }
  World& GetWorld() const;

  void SetEnabled(bool enabled);
  bool IsEnabled() const { return enabled_; }  // its own switch
  bool IsRunning() const { return running_; }  // between OnEnable and OnDisable

  // The authored fields, parts among them.
  virtual void Serialize(Archive&) {}

  std::weak_ptr<const void> Life() const;

 protected:
  virtual void Awake() {}
  virtual void OnEnable() {}
  virtual void Start() {}
  virtual void Update() {}
  virtual void Animate() {}
  virtual void MoveCamera() {}
  virtual void LateUpdate() {}
  virtual void OnDisable() {}
  virtual void OnDestroy() {}

  float FrameTime() const;  // game time since the last frame, in seconds

  // Listens until it is destroyed. `Keep` is for what connects by itself, such as the event bus.
  template <class... Args, class Call>
  void Listen(Signal<Args...>& signal, Call call) {
    Keep(signal.Connect(std::move(call)));
  }
  void Keep(Connection connection) { connections_.push_back(std::move(connection)); }
  void StopListening() { connections_.clear(); }

  bool CanRunRoutines() const override;
  RoutineLoop* GetRoutineLoop() const override;

 private:
  friend class World;
  friend class SceneObject;
  SceneObject* object_ = nullptr;
  bool enabled_ = true;
  bool awake_ = false;
  bool running_ = false;
  bool started_ = false;
  std::vector<Connection> connections_;
};

}  // namespace morvane::engine
