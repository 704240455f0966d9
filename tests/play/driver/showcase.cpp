#include "showcase.h"

#include <algorithm>

#include "engine/stage/camera.h"
#include "engine/widgets/widget.h"
#include "ui/screens/loading_screen.h"
#include "ui/screens/screen_controller.h"

namespace morvane::app {

// Opens the template when the layers for it are there.
class Showcase final : public Component {
 public:
  explicit Showcase(const Template& which) : which_(which) {}

 private:
  void Start() override {
    const Templates& templates = *Templates::Instance();
    if (templates.Carries(which_, TypeIdOf<IScreen>())) {
      Menu().PushScreen(TemplateRef<IScreen>(&which_));
    } else if (templates.Carries(which_, TypeIdOf<Widget>())) {
      Templates::Instance()->Copy(which_, Menu().Object());
    } else {
      ShowInWorld();
    }
    LoadingScreenContext::StopLoading();
  }

  // The camera stands so far away that everything is seen.
  void ShowInWorld() {
    SceneObject& shown = Templates::Instance()->Copy(which_, Object());
    if (shown.GetBelow<Camera>()) return;
    float farthest = 0;
    shown.Walk(
        [&farthest](const SceneObject& o) { farthest = std::max(farthest, glm::length(o.WorldPlace().position)); });
    SceneObject& eye = Object().AddChild("camera");
    eye.place.rotation = Turned(30, 0);
    eye.place.position = glm::vec3(0, 1, 0) - eye.place.Forward() * (8 + 3 * farthest);
    eye.Add<Camera>();
  }

  const Template& which_;
};

void Show(const Template& which, Engine& engine, const AssetStore& content) {
  const bool isScene = which.content->file.starts_with("scenes/");
  engine.world.ReplaceScenes(which.name, [&, isScene](SceneObject& scene) {
    if (isScene) return engine.templates.Fill(which, scene);
    for (const char* layer : {"menu_layer", "tutorial_layer", "effect_layer"}) {
      if (const Template* found = content.FindTemplate(layer)) engine.templates.Copy(*found, scene);
    }
    scene.Add<Showcase>(which);
  });
}

}  // namespace morvane::app
