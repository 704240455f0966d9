#pragma once
// Hands records from one scene to the next: one of each type, for the whole process. They hold ids and values, never
// objects of a scene.
#include <map>
#include <memory>
#include <utility>

#include "foundation/base/one.h"
#include "foundation/base/type_id.h"

namespace morvane::foundation {

class ContextConfigStore : public One<ContextConfigStore> {
 public:
  // Replaces the last one of its type.
  template <class T>
  void StoreConfig(T record) {
    records_[TypeIdOf<T>()] = std::make_shared<T>(std::move(record));
  }
  // Null when there is none. It stays until it is replaced or cleared.
  template <class T>
  std::shared_ptr<T> GetConfig() const {
    const auto found = records_.find(TypeIdOf<T>());
    return found == records_.end() ? nullptr : std::static_pointer_cast<T>(found->second);
  }
  template <class T>
  void ClearConfig() {
    records_.erase(TypeIdOf<T>());
  }
  void Clear() { records_.clear(); }

 private:
  std::map<TypeId, std::shared_ptr<void>> records_;
};

}  // namespace morvane::foundation
