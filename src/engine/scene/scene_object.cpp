#include "engine/scene/scene_object.h"

#include <algorithm>
#include <stdexcept>

#include "engine/scene/world.h"

namespace morvane::engine {

SceneObject::SceneObject(World& world, SceneObject* parent, std::string objectName)
    : name(std::move(objectName)),
      world_(world),
      parent_(parent),
      life_(std::make_shared<char>()),
      building_(parent && parent->building_) {}
SceneObject::~SceneObject() = default;

SceneObject* SceneObject::FindBelow(std::string_view objectName) const {
  for (const auto& child : children_) {
    if (child->name == objectName) return child.get();
    if (SceneObject* found = child->FindBelow(objectName)) return found;
  }
  return nullptr;
}

SceneObject& SceneObject::AddChild(std::string childName) { return world_.Create(*this, std::move(childName)); }

bool SceneObject::IsInside(const SceneObject& other) const {
  for (const SceneObject* o = this; o; o = o->parent_) {
    if (o == &other) return true;
  }
  return false;
}

void SceneObject::SetParent(SceneObject& parent, KeepPlace keep) {
  if (IsGone() || parent_ == &parent) return;
  if (parent.IsInside(*this)) throw std::logic_error(name + " cannot stand inside itself");
  const Place before = WorldPlace();

  auto& siblings = parent_->children_;
  const auto at =
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
  auto self = std::move(*at);
  siblings.erase(at);
  parent_ = &parent;
  parent.children_.push_back(std::move(self));

  if (keep == KeepPlace::World) SetWorldPlace(before);
  if (parent.IsGone()) return Destroy();
  world_.SyncAll(*this);
}

void SceneObject::SetSiblingIndex(int index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  const auto at =
      std::find_if(siblings.begin(), siblings.end(), [this](const auto& child) { return child.get() == this; });
  const auto to = siblings.begin() + std::clamp(index, 0, static_cast<int>(siblings.size()) - 1);
  if (at < to) {
    std::rotate(at, at + 1, to + 1);
  } else {
    std::rotate(to, at, at + 1);
  }
}

void SceneObject::Destroy() {
  if (IsGone() || !parent_) return;
  MarkGone();
  world_.gone_.push_back(this);
}

void SceneObject::MarkGone() {
  life_.reset();
  for (const auto& component : components_) component->StopListening();
  for (const auto& child : children_) child->MarkGone();
}

void SceneObject::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  world_.SyncAll(*this);
}

bool SceneObject::IsActiveInTree() const {
  for (const SceneObject* o = this; o; o = o->parent_) {
    if (!o->active_ || !o->life_) return false;
  }
  return true;
}

Place SceneObject::WorldPlace() const { return parent_ ? parent_->WorldPlace().ToOutside(place) : place; }
void SceneObject::SetWorldPlace(const Place& world) { place = parent_ ? parent_->WorldPlace().ToInside(world) : world; }

void SceneObject::Attach(std::unique_ptr<Component> component) {
  Component& added = *component;
  added.object_ = this;
  components_.push_back(std::move(component));
  if (!building_) world_.WakeAll({&added});
}

}  // namespace morvane::engine
