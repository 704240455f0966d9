#pragma once
// A named thing in the tree of the scene. What it does is up to its components.
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/geometry/motion.h"
#include "engine/geometry/place.h"
#include "engine/scene/component.h"
#include "engine/scene/ref.h"

namespace morvane::foundation {
struct Template;
}

namespace morvane::engine {

class World;

class SceneObject {
 public:
  SceneObject(World& world, SceneObject* parent, std::string name);  // made by `World::Create` and `AddChild`
  ~SceneObject();
  SceneObject(const SceneObject&) = delete;
  SceneObject& operator=(const SceneObject&) = delete;

  std::string name;
  Place place;                       // seen from the parent
  Motion motion;                     // what animators add to it
  const Template* origin = nullptr;  // the template that was opened here; none for a part inside it

  World& GetWorld() const { return world_; }

  // ---- the tree
  SceneObject* Parent() const { return parent_; }
  const std::vector<std::unique_ptr<SceneObject>>& Children() const { return children_; }
  SceneObject* FindBelow(std::string_view objectName) const;  // the first one in the order of the tree
  SceneObject& AddChild(std::string childName);
  bool IsInside(const SceneObject& other) const;  // also when it is the other

  enum class KeepPlace { Local, World };
  // As the last child. Under something gone it is gone too.
  void SetParent(SceneObject& parent, KeepPlace keep = KeepPlace::Local);
  void SetSiblingIndex(int index);  // its place among its parent's children; the last one is drawn on top

  // ---- life
  // It is gone at once, together with all below it. Its last hooks run at the end of the frame, then it is freed.
  void Destroy();
  bool IsGone() const { return !life_; }
  std::weak_ptr<const void> Life() const { return life_; }

  void SetActive(bool active);
  bool IsActive() const { return active_; }  // its own switch
  bool IsActiveInTree() const;               // also all above it

  // ---- place in the world
  Place WorldPlace() const;
  void SetWorldPlace(const Place& world);

  // ---- components. `T` is a class, a base of it or an interface. They are found in the order of the tree.
  template <class T, class... Args>
  T& Add(Args&&... args) {
    auto component = std::make_unique<T>(std::forward<Args>(args)...);
    T& added = *component;
    Attach(std::move(component));
    return added;
  }
  void Attach(std::unique_ptr<Component> component);
  const std::vector<std::unique_ptr<Component>>& Components() const { return components_; }

  template <class T>
  T* Get() const {
    for (const auto& c : components_) {
      if (auto* found = dynamic_cast<T*>(c.get())) return found;
    }
    return nullptr;
  }
  // On this object or the nearest one above.
  template <class T>
  T* GetAbove() const {
    for (const SceneObject* o = this; o; o = o->parent_) {
      if (T* found = o->Get<T>()) return found;
    }
    return nullptr;
  }
  // On this object or the first one below.
  template <class T>
  T* GetBelow() const {
    if (T* found = Get<T>()) return found;
    for (const auto& child : children_) {
      if (T* found = child->GetBelow<T>()) return found;
    }
    return nullptr;
  }
  template <class T>
  std::vector<T*> AllBelow() const {
    std::vector<T*> all;
    AddAll(all);
    return all;
  }
  // This object and all below it.
  template <class Visit>
  void Walk(const Visit& visit) {
    visit(*this);
    for (const auto& child : children_) child->Walk(visit);
  }

 private:
  friend class World;
  template <class T>
  void AddAll(std::vector<T*>& all) const {
    for (const auto& c : components_) {
      if (auto* found = dynamic_cast<T*>(c.get())) all.push_back(found);
    }
    for (const auto& child : children_) child->AddAll(all);
  }
  void MarkGone();

  World& world_;
  SceneObject* parent_;
  std::shared_ptr<const void> life_;
  bool active_ = true;
  bool building_;  // its tree is not complete yet: its components wait for Awake
  std::vector<std::unique_ptr<Component>> components_;
  std::vector<std::unique_ptr<SceneObject>> children_;
};

}  // namespace morvane::engine
