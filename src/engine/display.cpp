#include "engine/display.h"

#include <algorithm>

#include "engine/canvas.h"
#include "engine/world.h"

namespace morvane::engine {

void Display::LayOut(const World& world) {
  canvases_.clear();
  world.Each<Canvas>([this](Canvas& canvas) {
    const auto above = std::upper_bound(canvases_.begin(), canvases_.end(), &canvas,
                                        [](const Canvas* a, const Canvas* b) { return a->order < b->order; });
    canvases_.insert(above, &canvas);
  });
  const glm::vec2 points = glm::vec2(painter.renderer.Size()) / painter.renderer.Scale();
  for (Canvas* canvas : canvases_) canvas->LayOut(points);
}

SceneObject* Display::At(glm::vec2 position) const {
  for (auto canvas = canvases_.rbegin(); canvas != canvases_.rend(); ++canvas) {
    if (const Widget* widget = (*canvas)->At(position, painter.renderer.Scale())) return &widget->Object();
  }
  return nullptr;
}

void Display::Draw(const World& world) {
  Renderer& renderer = painter.renderer;
  const auto draw = [&](const Camera& camera) {
    painter.list.Clear();
    stage_.Draw(world.Root(), camera);
    renderer.Draw(painter.list, camera.target.get());
  };
  renderer.BeginFrame();
  world.Each<Camera>([&](const Camera& camera) {
    if (camera.target) draw(camera);
  });
  world.Each<Camera>([&](const Camera& camera) {
    if (!camera.target) draw(camera);
  });
  painter.list.Clear();
  for (Canvas* canvas : canvases_) canvas->Draw(painter);
  renderer.Draw(painter.list);
  painter.atlas.NextFrame();
}

}  // namespace morvane::engine
