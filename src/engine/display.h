#pragma once
// Everything that is seen in a frame: pictures for the interface, the world, and the interface above it.
#include <memory>
#include <vector>

#include "engine/graphics/painter.h"
#include "engine/scene/ref.h"
#include "engine/stage/stage.h"

namespace morvane::engine {

class Camera;
class Canvas;
class World;

class Display {
 public:
  explicit Display(Renderer& renderer) : painter(renderer), stage_(painter) {}

  // Finds places for everything in the interface, as it is now.
  void LayOut(const World& world);
  // These see what was laid out in the same frame.
  SceneObject* At(glm::vec2 position) const;        // the topmost part that takes fingers there, or null
  void Draw(const World& world, int repaints = 2);  // of pictures that have grown

  Painter painter;
  // What hangs beside the stage in a wide window: the left half of a pair of curtains.
  const Picture* wings = nullptr;
  // Below 1 the world has fewer pixels than the screen and is stretched: less sharp, and much faster to draw.
  float worldScale = 1;

 private:
  void DrawWorld(const World& world, const Camera& camera);
  void DrawStretched();
  void DrawWings();

  Stage stage_;
  Backdrop backdrop_;
  std::unique_ptr<Texture> smallWorld_;
  std::vector<Ref<Canvas>> canvases_;  // from the lowest to the topmost. Any may go before the next frame
};

}  // namespace morvane::engine
