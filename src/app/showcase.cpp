#include "app/showcase.h"

#include <algorithm>

#include "engine/camera.h"
#include "engine/canvas.h"

namespace morvane::app {

static void ShowInterface(Templates& templates, const Template& which, SceneObject& scene) {
  SceneObject& layer = scene.AddChild("layer");
  layer.Add<Canvas>();
  templates.Copy(which, layer);
}

// The camera stands so far away that everything is seen.
static void ShowInWorld(Templates& templates, const Template& which, SceneObject& scene) {
  const SceneObject& shown = templates.Copy(which, scene);
  if (shown.GetBelow<Camera>()) return;
  float farthest = 0;
  shown.Walk([&farthest](const SceneObject& o) {
    farthest = std::max(farthest, glm::length(o.WorldPlace().position));
  });
  SceneObject& eye = scene.AddChild("camera");
  eye.place.rotation = Turned(30, 0);
  eye.place.position = glm::vec3(0, 1, 0) - eye.place.Forward() * (8 + 3 * farthest);
  eye.Add<Camera>();
}

bool Show(Engine& engine, const AssetStore& content, std::string_view name) {
  const Template* const which = content.FindTemplate(name);
  if (!which) return false;
  engine.world.ReplaceScenes("showcase", [&templates = engine.templates, which](SceneObject& scene) {
    if (which->content->file.starts_with("scenes/")) {
      templates.Fill(*which, scene);
    } else if (templates.Carries(*which, TypeIdOf<Widget>())) {
      ShowInterface(templates, *which, scene);
    } else {
      ShowInWorld(templates, *which, scene);
    }
  });
  return true;
}

}  // namespace morvane::app
