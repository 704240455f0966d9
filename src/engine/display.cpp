#include "engine/display.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>

#include "engine/scene/world.h"
#include "engine/widgets/canvas.h"

namespace morvane::engine {

void Display::LayOut(const World& world) {
  canvases_.clear();
  world.Each<Canvas>([this](Canvas& canvas) {
    const auto above =
        std::ranges::upper_bound(canvases_, canvas.order, {}, [](const auto& each) { return each->order; });
    canvases_.insert(above, &canvas);
  });
  const glm::vec2 points = glm::vec2(painter.renderer.Size()) / painter.renderer.Scale();
  for (const Ref<Canvas>& canvas : canvases_) canvas->LayOut(points);
}

SceneObject* Display::At(glm::vec2 position) const {
  for (auto canvas = canvases_.rbegin(); canvas != canvases_.rend(); ++canvas) {
    const Widget* widget = *canvas ? (*canvas)->At(position, painter.renderer.Scale()) : nullptr;
    if (widget) return &widget->Object();
  }
  return nullptr;
}

void Display::Draw(const World& world, int repaints) {
  painter.pictures.turns = repaints;
  painter.renderer.BeginFrame();
  DrawWings();
  world.Each<Camera>([&](const Camera& camera) {
    if (camera.target) DrawWorld(world, camera);
  });
  world.Each<Camera>([&](const Camera& camera) {
    if (!camera.target) DrawWorld(world, camera);
  });
  painter.list.Clear();
  for (const Ref<Canvas>& canvas : canvases_) {
    if (canvas) canvas->DrawAll(painter);
  }
  painter.renderer.Draw(painter.list);
  painter.atlas.NextFrame();
}

// Lengths of cloth, the farther from the stage, the darker. Each hangs before its neighbour: only the edge to the stage
// has an outline.
void Display::DrawWings() {
  const glm::vec2 stage = painter.renderer.Size(), corner = painter.renderer.Corner();
  if (!wings || corner.x < 1) return;
  constexpr float kNearest = 0.6f, kFarther = 0.7f;  // of their own light
  constexpr float kHidden = 0.03f;                   // of its width, behind its neighbour
  const float scale = painter.renderer.Scale();
  const glm::vec2 size = painter.pictures.Get(*wings).size;
  const float width = std::round(stage.y * size.x / size.y), step = std::max(1.f, std::round(width * (1 - kHidden)));
  const Rect cloth{0, 0, width / scale, stage.y / scale};
  painter.list.Clear();
  for (int i = 0; step * static_cast<float>(i) < corner.x; ++i) {
    const Look look{.tint = {glm::vec3(kNearest * std::pow(kFarther, static_cast<float>(i))), 1}};
    const float away = step * static_cast<float>(i + 1);
    painter.DrawIcon(*wings, {{scale, 0}, {0, scale}, {corner.x - away, 0}}, cloth, look);
    painter.DrawIcon(*wings, {{-scale, 0}, {0, scale}, {corner.x + stage.x + away, 0}}, cloth, look);
  }
  painter.renderer.DrawBeside(painter.list);
}

void Display::DrawWorld(const World& world, const Camera& camera) {
  painter.list.Clear();
  const bool isStretched = !camera.target && worldScale < 1;
  stage_.Draw(world.Root(), camera, camera.target || isStretched ? nullptr : &backdrop_);
  if (isStretched) return DrawStretched();
  painter.renderer.Draw(painter.list, camera.target.get());
}

void Display::DrawStretched() {
  Renderer& renderer = painter.renderer;
  const glm::vec2 stage = renderer.Size();
  const glm::ivec2 size = glm::max(stage * worldScale, glm::vec2(1));
  if (!smallWorld_ || smallWorld_->Size() != size) smallWorld_ = renderer.MakeTexture(size, true);
  if (!smallWorld_) return renderer.Draw(painter.list);
  renderer.Draw(painter.list, smallWorld_.get(), worldScale);
  painter.list.Clear();
  painter.list.Add(smallWorld_->Whole(), CornersOf({0, 0, stage.x, stage.y}), Ink());
  renderer.Draw(painter.list);
}

}  // namespace morvane::engine
