#pragma once
// The living object of a class that exists once: `class AudioManager : public One<AudioManager>`.
// Its constructor enters it, its destructor clears it, `Instance()` answers it or null. The first one stays.
#include "foundation/base/namespaces.h"

namespace morvane::foundation {

template <class T>
class One {
 public:
  static T* Instance() { return static_cast<T*>(instance_); }
  One(const One&) = delete;
  One& operator=(const One&) = delete;

 protected:
  One() {
    if (!instance_) instance_ = this;
  }
  ~One() {
    if (instance_ == this) instance_ = nullptr;
  }

 private:
  static inline One* instance_ = nullptr;
};

}  // namespace morvane::foundation
