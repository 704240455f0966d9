#include "engine/templates/scenes.h"

#include <stdexcept>
#include <utility>

#include "engine/scene/guarded.h"
#include "engine/scene/world.h"
#include "engine/templates/templates.h"

namespace morvane::engine {

const Template* Scenes::Find(std::string_view name) const {
  for (const Template* scene : store_.Templates()) {
    if (!scene->content->file.starts_with("scenes/")) continue;
    const ContentNode* id = scene->content->Find("id");
    if (name == (id ? std::string_view(id->word) : scene->name)) return scene;
  }
  return nullptr;
}

void Scenes::Load(std::string_view name) {
  const Template* scene = Find(name);
  if (!scene) throw std::logic_error("there is no scene " + std::string(name));
  world_.ReplaceScenes(std::string(name), [this, scene](SceneObject& object) { templates_.Fill(*scene, object); });
}

void Scenes::Add(const Template* which, Component& owner, Added added) {
  requests_.push_back({which, &owner, std::move(added)});
}

void Scenes::EndFrame() {
  for (const Request& request : std::exchange(requests_, {})) {
    if (!request.owner) continue;
    Guarded(request.owner->Object().name, "Add", [&] {
      SceneObject* scene = nullptr;
      if (request.which) {
        scene = &world_.AddScene(request.which->name,
                                 [&](SceneObject& object) { templates_.Fill(*request.which, object); });
      }
      if (request.owner) request.added(scene);
    });
  }
}

}  // namespace morvane::engine
