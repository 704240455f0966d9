#pragma once
// Compares types without knowing them: works for classes that are only declared.
#include "foundation/base/namespaces.h"

namespace morvane::foundation {

using TypeId = const void*;

// Not const: equal constants may be merged, and then two types would be one.
template <class T>
inline char typeTag;

template <class T>
constexpr TypeId TypeIdOf() {
  return &typeTag<T>;
}

}  // namespace morvane::foundation
