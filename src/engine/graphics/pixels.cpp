#include "engine/graphics/pixels.h"

#include <SDL.h>
#include <SDL_image.h>

#include <algorithm>
#include <cmath>
#include <memory>

namespace morvane::engine {

using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;

static uint32_t Multiplied(uint32_t p) {
  const uint32_t a = p >> 24;
  const auto part = [&](int shift) { return ((p >> shift & 255) * a + 127) / 255 << shift; };
  return a << 24 | part(16) | part(8) | part(0);
}

Pixels FromSurface(SDL_Surface* from) {
  const Surface read(from, SDL_FreeSurface);
  const Surface surface(read ? SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_ARGB8888, 0) : nullptr,
                        SDL_FreeSurface);
  if (!surface) return {};

  Pixels pixels({surface->w, surface->h});
  for (int y = 0; y < surface->h; ++y) {
    const auto* row = reinterpret_cast<const uint32_t*>(static_cast<const char*>(surface->pixels) + y * surface->pitch);
    std::transform(row, row + surface->w, &pixels.At(0, y), Multiplied);
  }
  return pixels;
}

Pixels ReadPicture(std::string_view file) {
  SDL_RWops* const source = SDL_RWFromConstMem(file.data(), static_cast<int>(file.size()));
  return FromSurface(source ? IMG_Load_RW(source, 1) : nullptr);
}

// The same picture with colours that are not multiplied, as files hold it.
static Pixels Divided(Pixels pixels) {
  for (uint32_t& p : pixels.argb) {
    const uint32_t a = p >> 24;
    if (a == 0 || a == 255) continue;
    const auto part = [&](int shift) { return std::min(255u, ((p >> shift & 255) * 255 + a / 2) / a) << shift; };
    p = a << 24 | part(16) | part(8) | part(0);
  }
  return pixels;
}

bool SavePng(const Pixels& pixels, const std::string& path) {
  Pixels plain = Divided(pixels);
  const Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(plain.argb.data(), plain.size.x, plain.size.y, 32,
                                                           plain.size.x * 4, SDL_PIXELFORMAT_ARGB8888),
                        SDL_FreeSurface);
  return surface && IMG_SavePNG(surface.get(), path.c_str()) == 0;
}

// One side at a time: the weights of a row hold for all columns.
static Pixels ShrunkDown(const Pixels& from, int height) {
  Pixels to({from.size.x, height});
  const float step = static_cast<float>(from.size.y) / height;
  std::vector<float> sum(from.size.x * 4);
  for (int y = 0; y < height; ++y) {
    std::fill(sum.begin(), sum.end(), 0.f);
    const float top = y * step, bottom = std::min<float>(top + step, from.size.y);
    for (int row = static_cast<int>(top); row < bottom; ++row) {
      const float weight = (std::min(bottom, row + 1.f) - std::max(top, static_cast<float>(row))) / step;
      for (int x = 0; x < from.size.x; ++x) {
        const uint32_t p = from.At(x, row);
        for (int part = 0; part < 4; ++part) sum[x * 4 + part] += weight * (p >> part * 8 & 255);
      }
    }
    for (int x = 0; x < from.size.x; ++x) {
      uint32_t p = 0;
      for (int part = 0; part < 4; ++part) p |= static_cast<uint32_t>(sum[x * 4 + part] + 0.5f) << part * 8;
      to.At(x, y) = p;
    }
  }
  return to;
}

static Pixels Flipped(const Pixels& from) {  // rows become columns
  Pixels to({from.size.y, from.size.x});
  for (int y = 0; y < from.size.y; ++y) {
    for (int x = 0; x < from.size.x; ++x) to.At(y, x) = from.At(x, y);
  }
  return to;
}

Pixels Shrunk(const Pixels& from, glm::ivec2 size) {
  Pixels to = size.y < from.size.y ? ShrunkDown(from, size.y) : from;
  if (size.x < to.size.x) to = Flipped(ShrunkDown(Flipped(to), size.x));
  return to;
}

void MakeGrey(Pixels& pixels) {
  for (uint32_t& p : pixels.argb) {
    const uint32_t light = ((p >> 16 & 255) * 54 + (p >> 8 & 255) * 183 + (p & 255) * 19) >> 8;
    p = (p & 0xff000000u) | light << 16 | light << 8 | light;
  }
}

void MakeWhite(Pixels& pixels) {
  for (uint32_t& p : pixels.argb) p = (p >> 24) * 0x01010101u;
}

PixelBounds VisiblePart(const Pixels& pixels) {
  PixelBounds part{pixels.size, {0, 0}};
  for (int y = 0; y < pixels.size.y; ++y) {
    for (int x = 0; x < pixels.size.x; ++x) {
      if (pixels.At(x, y) == 0) continue;
      part = {{std::min(part.from.x, x), std::min(part.from.y, y)}, {std::max(part.to.x, x + 1), y + 1}};
    }
  }
  return part.to.x > 0 ? part : PixelBounds();
}

Pixels Cropped(const Pixels& from, const PixelBounds& part) {
  Pixels to(part.to - part.from);
  for (int y = 0; y < to.size.y; ++y) {
    std::copy_n(&from.argb[static_cast<size_t>(y + part.from.y) * from.size.x + part.from.x], to.size.x, &to.At(0, y));
  }
  return to;
}

}  // namespace morvane::engine
