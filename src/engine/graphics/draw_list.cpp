#include "engine/graphics/draw_list.h"

#include <algorithm>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <glm/trigonometric.hpp>

namespace morvane::engine {

static uint8_t Byte(float part) { return static_cast<uint8_t>(std::clamp(part, 0.f, 1.f) * 255 + 0.5f); }

glm::vec4 ToVector(Color c) { return glm::vec4(c.r, c.g, c.b, c.a) / 255.f; }

Ink Covering(glm::vec4 c) {
  const float a = std::clamp(c.a, 0.f, 1.f);
  return {Byte(c.r * a), Byte(c.g * a), Byte(c.b * a), Byte(a)};
}

Ink Adding(glm::vec4 c) {
  Ink ink = Covering(c);
  ink.a = 0;
  return ink;
}

Patch Patch::Part(glm::vec2 fromPixel, glm::vec2 toPixel) const {
  const glm::vec2 pixel = (to - from) / size;
  return {texture, toPixel - fromPixel, from + pixel * fromPixel, from + pixel * toPixel};
}

Corners CornersOf(const Rect& r) {
  return {{{r.x, r.y}, {r.Right(), r.y}, {r.Right(), r.Bottom()}, {r.x, r.Bottom()}}};
}

float Hole::EdgeTowards(glm::vec2 way) const {
  if (radius <= 0) return 0;
  const float along = glm::dot(at, way);
  return std::max(0.f, along + std::sqrt(std::max(0.f, radius * radius - glm::dot(at, at) + along * along)));
}

glm::vec2 DrawList::WayOf(int side) {
  static const auto ways = [] {
    std::array<glm::vec2, kSides + 1> all;
    for (int i = 0; i <= kSides; ++i) {
      const float angle = (static_cast<float>(i) + 0.5f) * glm::radians(360.f) / kSides;
      all[static_cast<size_t>(i)] = {std::cos(angle), std::sin(angle)};
    }
    return all;
  }();
  return ways[static_cast<size_t>(side)];
}

int DrawList::Begin(const Patch& patch) {
  if (!patch || (clip_ && clip_->IsEmpty())) return -1;
  if (calls_.empty() || calls_.back().texture != patch.texture || calls_.back().clip != clip_) {
    const int vertex = static_cast<int>(vertices_.size()), index = static_cast<int>(indices_.size());
    calls_.push_back({patch.texture, clip_, vertex, vertex, index, index});
  }
  return static_cast<int>(vertices_.size()) - calls_.back().firstVertex;
}

void DrawList::End() {
  calls_.back().endVertex = static_cast<int>(vertices_.size());
  calls_.back().endIndex = static_cast<int>(indices_.size());
}

void DrawList::Add(const Patch& patch, const Corners& corners, const std::array<Ink, 4>& inks) {
  const int first = Begin(patch);
  if (first < 0) return;
  const glm::vec2 places[] = {patch.from, {patch.to.x, patch.from.y}, patch.to, {patch.from.x, patch.to.y}};
  for (int i = 0; i < 4; ++i) vertices_.push_back({corners[i], inks[i], places[i]});
  AddIndices(first, first + 1, first + 2, first + 3);
  End();
}

void DrawList::Clear() {
  vertices_.clear();
  indices_.clear();
  calls_.clear();
  clip_.reset();
}

}  // namespace morvane::engine
