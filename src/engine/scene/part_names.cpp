#include "engine/scene/part_names.h"

#include "foundation/content/asset.h"
#include "foundation/content/content_node.h"

namespace morvane::engine {

std::string PartName(const SceneObject& part) {
  const SceneObject* opened = &part;
  while (opened->Parent() && !opened->origin) opened = opened->Parent();
  if (!opened->origin) return part.name;
  return opened == &part ? opened->origin->name : opened->origin->name + "." + part.name;
}

static void Look(SceneObject& object, bool isInFile, std::string_view file, std::string_view part,
                 std::vector<SceneObject*>& found) {
  if (object.IsGone()) return;
  if (object.origin) isInFile = object.origin->name == file;
  const bool isIt = object.origin ? isInFile && part.empty() : isInFile && object.name == part;
  if (isIt) found.push_back(&object);
  for (const auto& child : object.Children()) Look(*child, isInFile, file, part, found);
}

std::vector<SceneObject*> FindParts(SceneObject& within, std::string_view name) {
  const size_t dot = name.find('.');
  const std::string_view part = dot == std::string_view::npos ? std::string_view() : name.substr(dot + 1);
  std::vector<SceneObject*> found;
  Look(within, false, name.substr(0, dot), part, found);
  return found;
}

SceneObject* FindPart(SceneObject& within, std::string_view name) {
  const size_t hash = name.find('#');
  const size_t number = hash == std::string_view::npos ? 1 : ParseNumber<uint64_t>(name.substr(hash + 1)).value_or(0);
  const std::vector<SceneObject*> found = FindParts(within, name.substr(0, hash));
  return number > 0 && number <= found.size() ? found[number - 1] : nullptr;
}

}  // namespace morvane::engine
