#pragma once
// The root of all balancing: one section of each class, which the rules ask for by that class.
//
//   # game/main_config.yaml
//   class: MainConfig
//   sections: [global_config, wisps, characters, locations]
//
// A second root, which the server may choose for some players, begins with `base: main_config` and names only the
// sections that differ.
#include <stdexcept>
#include <string>
#include <typeinfo>
#include <vector>

#include "foundation/storage/archive.h"

namespace morvane::foundation {

class AssetStore;

class MainConfig final : public Asset {
 public:
  std::string id;

  // Null when there is none.
  template <class T>
  const T* Find() const {
    return static_cast<const T*>(Find(typeid(T)));
  }
  template <class T>
  const T& Get() const {
    const T* section = Find<T>();
    if (!section) throw std::logic_error(name + " lacks the section " + typeid(T).name());
    return *section;
  }
  void Add(const Asset& section) { sections_.emplace_back(&section); }  // for tests; it must outlive the root

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;

 private:
  const Asset* Find(const std::type_info& type) const;
  AssetRef<MainConfig> base_;
  std::vector<AssetRef<Asset>> sections_;
};

// The root that the server names, else `main_config`. Null when there is none at all.
const MainConfig* ChooseMainConfig(const AssetStore& content);

}  // namespace morvane::foundation
