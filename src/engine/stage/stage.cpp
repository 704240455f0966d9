#include "engine/stage/stage.h"

#include <algorithm>
#include <glm/common.hpp>

#include "engine/scene/group.h"
#include "engine/scene/scene_object.h"

namespace morvane::engine {

static constexpr glm::vec3 kDark{0x10 / 255.f, 0x16 / 255.f, 0x2c / 255.f};

void Stage::Draw(const SceneObject& root, const Camera& camera, Backdrop* backdrop) {
  const Sight sight{painter_, camera, camera.GetView()};
  found_.clear();
  Gather(root, {}, sight);

  const auto drawBack = [this, &sight] {
    DrawSky(sight);
    DrawPass(Pass::Ground, sight);
    DrawPass(Pass::Floor, sight);
  };
  backdrop ? backdrop->Draw(painter_, drawBack) : drawBack();
  DrawPass(Pass::Light, sight);
  DrawPass(Pass::Shadow, sight);
  DrawPass(Pass::Standing, sight);
  DrawEdges(sight);
}

void Stage::Gather(const SceneObject& object, const Above& above, const Sight& sight) {
  if (!object.IsActive() || object.IsGone()) return;
  Above here{above.place.ToOutside(object.place), above.motion, above.look, above.limbs};

  const Motion& motion = object.motion;
  const View& view = sight.view;
  const glm::vec2 flat(glm::dot(here.place.position, view.Right()), -glm::dot(here.place.position, view.Up()));
  here.motion = above.motion * Affine::Move({motion.offset.x, -motion.offset.y}) *
                (Affine::Turn(motion.turn) * Affine::Scale(motion.scale)).About(flat);
  here.look.tint *= motion.tint * glm::vec4(1, 1, 1, motion.opacity);
  if (!motion.limbs.empty()) here.limbs = motion.limbs;

  if (const Group* group = object.Get<Group>()) here.look = group->Over(here.look);

  const float depth = view.See(here.place.position).depth;
  for (const auto& component : object.Components()) {
    const auto* const scenery = dynamic_cast<const Scenery*>(component.get());
    if (!scenery || !scenery->IsRunning() || scenery->layer != sight.camera.layer || depth <= 0) continue;
    Look look = here.look;
    look.tint *= ToVector(scenery->color);
    look = look.Mixed({glm::vec3(ToVector(sight.camera.fogColor)), sight.camera.FogAt(depth)});
    found_.push_back({scenery, {here.place, here.motion, look, here.limbs, depth}});
  }
  for (const auto& child : object.Children()) Gather(*child, here, sight);
}

// From the back to the front. Only the ground is drawn in the order in which it is written.
void Stage::DrawPass(Pass pass, const Sight& sight) {
  order_.clear();
  for (int i = 0; i < static_cast<int>(found_.size()); ++i) {
    if (found_[i].scenery->IsIn(pass)) order_.push_back(i);
  }
  if (pass != Pass::Ground) {
    std::sort(order_.begin(), order_.end(), [this](int a, int b) {
      const float first = found_[a].seen.depth, second = found_[b].seen.depth;
      return first != second ? first > second : a < b;
    });
  }
  for (const int i : order_) found_[i].scenery->Draw(sight, found_[i].seen, pass);
}

// Foggy light behind everything, where the ground ends.
void Stage::DrawSky(const Sight& sight) {
  if (sight.camera.haze <= 0) return;
  const glm::vec4 light = ToVector(sight.camera.fogColor), dusk(glm::vec3(light) * 0.6f, 1);
  painter_.Fade(CornersOf({0, 0, sight.view.size.x, sight.view.size.y * 0.45f}), {light, light, dusk, dusk});
}

// The fog above the far ground, and the dark around the picture.
void Stage::DrawEdges(const Sight& sight) {
  const glm::vec2 size = sight.view.size;
  const auto fade = [&](Rect rect, glm::vec4 color, glm::vec2 from, glm::vec2 to) {
    std::array<glm::vec4, 4> colors;
    const Corners corners = CornersOf(rect);
    for (int i = 0; i < 4; ++i) {
      const glm::vec2 way = to - from;
      const float along = glm::dot(corners[i] - from, way) / glm::dot(way, way);
      colors[i] = {glm::vec3(color), color.a * (1 - glm::clamp(along, 0.f, 1.f))};
    }
    sight.painter.Fade(corners, colors);
  };
  const glm::vec4 fog(glm::vec3(ToVector(sight.camera.fogColor)), sight.camera.haze);
  const float height = size.y * 0.21f, width = size.x * 0.15f, dark = sight.camera.vignette;
  if (fog.a > 0) fade({0, 0, size.x, height}, fog, {0, 0}, {0, height});
  if (dark <= 0) return;
  fade({0, 0, width, size.y}, {kDark, dark * 0.6f}, {0, 0}, {width, 0});
  fade({size.x - width, 0, width, size.y}, {kDark, dark * 0.6f}, {size.x, 0}, {size.x - width, 0});
  fade({0, size.y - height, size.x, height}, {kDark, dark}, {0, size.y}, {0, size.y - height});
}

}  // namespace morvane::engine
