#pragma once
// Refers to a scene object or a component and can say that it is gone.
#include <memory>
#include <stdexcept>
#include <type_traits>

#include "foundation/base/namespaces.h"

namespace morvane::engine {

// The object holds the only shared pointer to its life and drops it the moment it is destroyed.
template <class T>
class Ref {
 public:
  Ref() = default;
  Ref(T* object) : object_(object) {
    if (object) life_ = object->Life();
  }
  template <class U>
  requires std::is_convertible_v<U*, T*> Ref(const Ref<U>& other) : object_(other.object_), life_(other.life_) {}

  T* Get() const { return life_.expired() ? nullptr : object_; }
  explicit operator bool() const { return !life_.expired(); }
  T& operator*() const {
    if (life_.expired()) throw std::logic_error("used after it was destroyed");
    return *object_;
  }
  T* operator->() const { return &**this; }
  bool operator==(const Ref& other) const { return Get() == other.Get(); }

 private:
  template <class U>
  friend class Ref;
  T* object_ = nullptr;
  std::weak_ptr<const void> life_;
};

}  // namespace morvane::engine
