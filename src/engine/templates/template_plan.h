#pragma once
// A template as it is put together from its files, once. Copies are made after it.
//
// Each file has names of its own: a class finds its parts among the names of the file that put it there. What a file
// starts from shares its names; a template that stands inside another does not.
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/component_class.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {

class Templates;

struct PlannedPart {
  // A component, and the number of the set of names among which it looks for its parts.
  struct Role {
    const ComponentClass* type;
    int names;
  };

  std::string name;
  bool isNamed = true;  // else it is called after its kind
  int names = 0;        // the set in which it is known
  int inner = 0;        // the set of the template that it starts from
  std::string main;     // the field or part that takes a value which stands alone
  std::vector<Role> roles;
  const ContentNode* fields = nullptr;  // from all files that say something about it; the store keeps them
  PlannedPart* parent = nullptr;
  std::vector<std::unique_ptr<PlannedPart>> parts;
  size_t index = 0;  // in the order of the tree

  std::string Classes() const;  // for messages
};

class TemplatePlan {
 public:
  // Mistakes go to the store's problems.
  TemplatePlan(const Template& which, AssetStore& store, const Templates& templates);

  PlannedPart& Root() const { return *root_; }
  size_t Size() const { return size_; }

  // Those below a part that are known by a name. Those that only are called after their kind count if no other is.
  static std::vector<PlannedPart*> Find(const PlannedPart& below, std::string_view name, int names);
  // The set of names of the file in which something about a part is written.
  int NamesOf(std::string_view file, const PlannedPart& about) const;
  const PlannedPart& RootOf(int names) const;

 private:
  class Planner;
  std::unique_ptr<PlannedPart> root_;
  size_t size_ = 0;
  std::vector<std::vector<std::string_view>> files_;  // for each set of names, the files that share it
};

}  // namespace morvane::engine
