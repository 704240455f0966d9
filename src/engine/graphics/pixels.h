#pragma once
// A picture in memory. Its colours are multiplied by their alpha: so scaled and turned edges stay clean.
#include <cstdint>
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "foundation/base/namespaces.h"

struct SDL_Surface;

namespace morvane::engine {

struct Pixels {
  glm::ivec2 size{0};
  std::vector<uint32_t> argb;

  Pixels() = default;
  explicit Pixels(glm::ivec2 s) : size(s), argb(static_cast<size_t>(s.x) * s.y) {}
  bool IsEmpty() const { return argb.empty(); }
  uint32_t& At(int x, int y) { return argb[static_cast<size_t>(y) * size.x + x]; }
  uint32_t At(int x, int y) const { return argb[static_cast<size_t>(y) * size.x + x]; }
};

Pixels FromSurface(SDL_Surface* surface);  // frees it; empty for none
// An SVG drawing or a PNG, as it is. Empty when it cannot be read.
Pixels ReadPicture(std::string_view file);
bool SavePng(const Pixels& pixels, const std::string& path);

// A smaller copy: each new pixel is the mean of the old ones below it.
Pixels Shrunk(const Pixels& from, glm::ivec2 size);
// Mixed over a picture, these take its colour away or lead it to another one.
void MakeGrey(Pixels& pixels);
void MakeWhite(Pixels& pixels);

struct PixelBounds {
  glm::ivec2 from{0}, to{0};
};
// What is not transparent.
PixelBounds VisiblePart(const Pixels& pixels);
Pixels Cropped(const Pixels& from, const PixelBounds& part);

}  // namespace morvane::engine
