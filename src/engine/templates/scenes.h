#pragma once
// Changes scenes. A main scene is a file in `scenes/`, known by its `id` or its own name.
#include <functional>
#include <string_view>
#include <vector>

#include "engine/scene/component.h"
#include "foundation/base/one.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {

class Templates;

class Scenes : public One<Scenes> {
 public:
  Scenes(World& world, Templates& templates, const AssetStore& store)
      : world_(world), templates_(templates), store_(store) {}

  // Replaces what there is at the end of this frame, while the caller goes on.
  void Load(std::string_view name);

  // Adds one more scene at the end of this frame, then tells the owner, if it still lives: with null when there is no
  // such scene. It goes when it is destroyed, or with the main scene.
  using Added = std::function<void(SceneObject* scene)>;
  void Add(const Template* which, Component& owner, Added added);

  void EndFrame();

 private:
  struct Request {
    const Template* which;
    Ref<Component> owner;
    Added added;
  };
  const Template* Find(std::string_view name) const;

  World& world_;
  Templates& templates_;
  const AssetStore& store_;
  std::vector<Request> requests_;
};

}  // namespace morvane::engine
