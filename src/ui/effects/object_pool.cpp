#include "ui/effects/object_pool.h"

#include <stdexcept>

#include "engine/scene/world.h"
#include "engine/templates/templates.h"
#include "foundation/base/log.h"

namespace morvane::ui {

static const Logger kLog("PooledObjectManager");

void Poolable::Release() {
  if (auto* manager = PooledObjectManager::Instance()) manager->ReleaseObject(*this);
}

void Poolable::Update() {
  untilRelease_ -= FrameTime();
  if (untilRelease_ < 0) Release();
}

SceneObject& PooledObjectManager::Container(World& world) {
  if (!container_) {
    container_ = &world.ActiveScene().AddChild("pool");
    container_->SetActive(false);
  }
  return *container_;
}

Poolable& PooledObjectManager::GetObject(const Template& which, SceneObject& parent) {
  std::vector<Ref<Poolable>>& idle = idle_[&which];
  while (!idle.empty() && !idle.back()) idle.pop_back();  // gone with their scene
  Poolable* copy = nullptr;
  if (idle.empty()) {
    copy = Templates::Instance()->Copy(which, Container(parent.GetWorld())).Get<Poolable>();
    if (!copy) throw std::logic_error(which.name + " cannot be pooled");
    copy->pool_ = &which;
  } else {
    copy = idle.back().Get();
    idle.pop_back();
  }
  copy->isIdle_ = false;
  copy->untilRelease_ = INFINITY;
  copy->OnPooledInit();
  copy->Object().place = {};
  copy->Object().SetParent(parent);
  return *copy;
}

void PooledObjectManager::ReleaseObject(Poolable& copy) {
  if (copy.Object().IsGone() || copy.isIdle_) return;
  if (!copy.pool_) return kLog.Warn("Object has no pool: " + copy.Object().name);
  copy.OnPooledRelease();
  copy.isIdle_ = true;
  copy.Object().SetParent(Container(copy.GetWorld()));
  idle_[copy.pool_].emplace_back(&copy);
}

size_t PooledObjectManager::IdleCount(const Template& which) const {
  const auto idle = idle_.find(&which);
  return idle == idle_.end() ? 0 : idle->second.size();
}

}  // namespace morvane::ui
