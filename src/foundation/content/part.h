#pragma once
// A component that the template brings along: the field `costText` is filled with the part called `costText` before
// `Awake`. It may be destroyed while its owner lives.
#include <memory>
#include <stdexcept>

#include "foundation/base/namespaces.h"

namespace morvane::foundation {

// What the engine hands over: exactly a `T*`, and the life of the object that carries it.
struct PartLink {
  void* component = nullptr;
  std::weak_ptr<const void> life;
};

template <class T>
class Part {
 public:
  Part() = default;
  explicit Part(PartLink link) : link_(std::move(link)) {}

  T* Get() const { return link_.life.expired() ? nullptr : static_cast<T*>(link_.component); }
  explicit operator bool() const { return !link_.life.expired(); }
  T& operator*() const {
    if (link_.life.expired()) throw std::logic_error("a part is missing or was destroyed");
    return *static_cast<T*>(link_.component);
  }
  T* operator->() const { return &**this; }

 private:
  friend class Archive;
  PartLink link_;
};

}  // namespace morvane::foundation
