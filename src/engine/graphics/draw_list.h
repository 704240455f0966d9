#pragma once
// Gathers what is to be drawn, in order. Everything ends up as triangles on a few textures, so that a frame takes few
// calls. Places are pixels from the upper left.
#include <algorithm>
#include <array>
#include <cstdint>
#include <glm/common.hpp>
#include <glm/vec2.hpp>
#include <glm/vec3.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <span>
#include <vector>

#include "engine/geometry/rect.h"
#include "foundation/base/color.h"

struct SDL_Texture;

namespace morvane::engine {

// A colour as it is drawn: multiplied by its opacity. With alpha 0 it adds light to what lies below.
struct Ink {
  uint8_t r = 255, g = 255, b = 255, a = 255;
};
glm::vec4 ToVector(Color color);
Ink Covering(glm::vec4 color);  // parts from 0 to 1, the last is the opacity
Ink Adding(glm::vec4 color);

// A piece of a texture.
struct Patch {
  SDL_Texture* texture = nullptr;  // none: there is nothing to draw
  glm::vec2 size{0};               // in pixels
  glm::vec2 from{0}, to{0};        // its corners on the texture, from 0 to 1

  explicit operator bool() const { return texture; }
  Patch Part(glm::vec2 fromPixel, glm::vec2 toPixel) const;
};

// A round hole in a round patch: how far from the middle, and its radius, in shares of the patch.
struct Hole {
  glm::vec2 at{0};
  float radius = 0;
  float EdgeTowards(glm::vec2 way) const;  // from the middle of the patch
};

// Upper left, upper right, lower right, lower left.
using Corners = std::array<glm::vec2, 4>;
Corners CornersOf(const Rect& rect);

struct Vertex {
  glm::vec2 place;
  Ink ink;
  glm::vec2 onTexture;
};

class DrawList {
 public:
  void Add(const Patch& patch, const Corners& corners, Ink ink) { Add(patch, corners, {ink, ink, ink, ink}); }
  void Add(const Patch& patch, const Corners& corners, const std::array<Ink, 4>& inks);
  // The inside of an outline, all of which must be in sight of its first point. `place` is that of `AddNet`.
  template <class Place>
  void AddFan(const Patch& patch, std::span<const glm::vec2> outline, Ink ink, const Place& place) {
    const int first = Begin(patch);
    if (first < 0) return;
    for (const glm::vec2 at : outline) vertices_.push_back({place(at), ink, patch.from + (patch.to - patch.from) * at});
    for (int i = 2; i < static_cast<int>(outline.size()); ++i) {
      indices_.insert(indices_.end(), {first, first + i - 1, first + i});
    }
    End();
  }
  // A net of `columns` × `rows` fields over the patch, for what is seen aslant. `place` turns a point of the patch,
  // from 0 to 1, into pixels.
  template <class Place>
  void AddNet(const Patch& patch, int columns, int rows, Ink ink, const Place& place) {
    const int first = Begin(patch);
    if (first < 0) return;
    for (int y = 0; y <= rows; ++y) {
      for (int x = 0; x <= columns; ++x) {
        const glm::vec2 at(static_cast<float>(x) / columns, static_cast<float>(y) / rows);
        vertices_.push_back({place(at), ink, patch.from + (patch.to - patch.from) * at});
      }
    }
    for (int y = 0; y < rows; ++y) {
      for (int x = 0; x < columns; ++x) {
        const int i = first + y * (columns + 1) + x;
        AddIndices(i, i + 1, i + columns + 2, i + columns + 1);
      }
    }
    End();
  }

  // A round patch, without its empty corners and the hole. `place` is that of `AddNet`.
  template <class Place>
  void AddDisc(const Patch& patch, const Hole& hole, Ink ink, const Place& place) {
    const int first = Begin(patch);
    if (first < 0) return;
    for (int side = 0; side <= kSides; ++side) {
      const glm::vec2 way = WayOf(side);
      const float inner = std::min(kOuter, hole.EdgeTowards(way));
      for (int ring = 0; ring <= kRings; ++ring) {
        const glm::vec2 reached = 0.5f + way * (inner + (kOuter - inner) * static_cast<float>(ring) / kRings);
        const glm::vec2 at = glm::clamp(reached, 0.f, 1.f);  // a hair beyond the texture, and SDL draws nothing at all
        vertices_.push_back({place(at), ink, patch.from + (patch.to - patch.from) * at});
      }
    }
    for (int i = first; i < first + kSides * (kRings + 1); ++i) {
      if ((i - first) % (kRings + 1) < kRings) AddIndices(i, i + 1, i + kRings + 2, i + kRings + 1);
    }
    End();
  }

  // From now on nothing is drawn outside of these pixels, if any are given.
  void SetClip(const std::optional<Rect>& pixels) { clip_ = pixels; }
  const std::optional<Rect>& Clip() const { return clip_; }

  struct Call {
    SDL_Texture* texture;
    std::optional<Rect> clip;
    int firstVertex, endVertex;
    int firstIndex, endIndex;  // these count from the first vertex
  };
  const std::vector<Call>& Calls() const { return calls_; }
  const std::vector<Vertex>& Vertices() const { return vertices_; }
  const std::vector<int>& Indices() const { return indices_; }
  void Clear();

 private:
  static constexpr int kSides = 16, kRings = 2;
  static constexpr float kOuter = 0.5098f;  // so the corners of a disc lie outside the round, and within its patch
  static glm::vec2 WayOf(int side);
  int Begin(const Patch& patch);  // the number of the first vertex in its call, or -1 when there is nothing to draw
  void AddIndices(int a, int b, int c, int d) { indices_.insert(indices_.end(), {a, b, c, a, c, d}); }
  void End();

  std::vector<Vertex> vertices_;
  std::vector<int> indices_;
  std::vector<Call> calls_;
  std::optional<Rect> clip_;
};

}  // namespace morvane::engine
