#pragma once
// Copies of templates that are used again and again: effects, floating labels, cards.
//
//   HeroCard& card = PooledObjectManager::Instance()->GetTypedObject(heroCard, container);
//   card.Release();
#include <cmath>
#include <unordered_map>
#include <vector>

#include "engine/scene/component.h"
#include "engine/scene/scene_object.h"
#include "foundation/base/one.h"
#include "foundation/content/asset.h"

namespace morvane::ui {

class Poolable : public Component {
 public:
  // Back to the pool. Once more does no harm.
  void Release();

 protected:
  virtual void OnPooledInit() {}     // taken out, but not active yet
  virtual void OnPooledRelease() {}  // put back, but still active

  // For copies that go back by themselves. Taking the copy out anew cancels it.
  void ReleaseAfter(float seconds) { untilRelease_ = seconds; }
  void Update() override;

 private:
  friend class PooledObjectManager;
  const Template* pool_ = nullptr;
  bool isIdle_ = false;
  float untilRelease_ = INFINITY;
};

class PooledObjectManager : public One<PooledObjectManager> {
 public:
  template <class T>
  T& GetTypedObject(TemplateRef<T> which, SceneObject& parent) {
    return dynamic_cast<T&>(GetObject(*which.Get(), parent));
  }
  Poolable& GetObject(const Template& which, SceneObject& parent);
  void ReleaseObject(Poolable& copy);

  size_t IdleCount(const Template& which) const;

 private:
  SceneObject& Container(World& world);

  std::unordered_map<const Template*, std::vector<Ref<Poolable>>> idle_;  // the last one is taken first
  Ref<SceneObject> container_;                                            // of this scene, never active
};

}  // namespace morvane::ui
