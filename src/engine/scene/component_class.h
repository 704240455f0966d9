#pragma once
// The classes that templates may name. Each library lists its own in one table:
//
//   ComponentClasses ShopComponents() {
//     static const ComponentClass classes[] = {
//         ComponentClassOf<OfferCard>("OfferCard"),
//         ComponentClassOf<OfferScreen, CloseableScreen, AnimatorScreen>("OfferScreen"),  // then what it may stand for
//     };
//     return classes;
//   }
#include <memory>
#include <span>
#include <type_traits>

#include "engine/scene/component.h"
#include "foundation/base/type_id.h"

namespace morvane::engine {

// What has a look of its own says `static constexpr bool kIsDrawn = true`. All else may be put on any part.
template <class T>
concept Drawn = requires {
  requires T::kIsDrawn;
};

struct ComponentClass {
  struct Form {
    TypeId type;
    void* (*cast)(Component&);  // exactly a pointer to that type
  };

  const char* name;
  std::unique_ptr<Component> (*make)();  // null for an abstract class
  std::span<const Form> forms;           // its own first, then its bases
  bool isDrawn;

  // How to reach it as one of its bases, null when it is none.
  const Form* As(TypeId type) const {
    for (const Form& form : forms) {
      if (form.type == type) return &form;
    }
    return nullptr;
  }
};
using ComponentClasses = std::span<const ComponentClass>;

template <class T, class As>
constexpr ComponentClass::Form FormOf() {
  return {TypeIdOf<As>(), [](Component& c) -> void* { return static_cast<As*>(static_cast<T*>(&c)); }};
}
template <class T, class... Bases>
inline const ComponentClass::Form kForms[] = {FormOf<T, T>(), FormOf<T, Bases>()...};

template <class T, class... Bases>
ComponentClass ComponentClassOf(const char* name) {
  std::unique_ptr<Component> (*make)() = nullptr;
  if constexpr (!std::is_abstract_v<T>) make = []() -> std::unique_ptr<Component> { return std::make_unique<T>(); };
  return {name, make, kForms<T, Bases...>, Drawn<T>};
}

}  // namespace morvane::engine
