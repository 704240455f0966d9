#include "engine/stage/backdrop.h"

#include <SDL.h>

#include <algorithm>
#include <glm/common.hpp>
#include <tuple>

namespace morvane::engine {

static constexpr Color kNight{0x14, 0x1a, 0x2e};  // as the empty window
static constexpr int kPatience = 3;               // frames: a camera that only hesitates is not worth a picture

// A camera that has eased to its place still trembles in the last digits.
static bool LooksTheSame(const Vertex& a, const Vertex& b) {
  const glm::vec2 apart = glm::abs(a.place - b.place);
  return std::max(apart.x, apart.y) < 0.05f && a.onTexture == b.onTexture &&
         std::tie(a.ink.r, a.ink.g, a.ink.b, a.ink.a) == std::tie(b.ink.r, b.ink.g, b.ink.b, b.ink.a);
}

static Corners Whole(const Painter& painter) {
  const glm::vec2 size = painter.renderer.Size();
  return CornersOf({0, 0, size.x, size.y});
}

void Backdrop::Draw(Painter& painter, const std::function<void()>& drawAll) {
  drawAll();
  if (picture_ && picture_->Size() != painter.renderer.Size()) {
    picture_.reset();
    last_.clear();
  }
  if (!std::ranges::equal(painter.list.Vertices(), last_, LooksTheSame) || last_.empty()) {
    last_ = painter.list.Vertices();
    stillFrames_ = 0;
    return;
  }
  if (stillFrames_ < kPatience && ++stillFrames_ == kPatience) Paint(painter, drawAll);
  if (stillFrames_ < kPatience || !picture_) return;
  painter.list.Clear();
  painter.list.Add(picture_->Whole(), Whole(painter), Ink());
}

// Copied pixel for pixel over everything, the cheapest thing a driver can do. Only a new texture is set up so:
// after a later change SDL forgets which one it has bound.
static std::unique_ptr<Texture> MakePlainTexture(Renderer& renderer) {
  std::unique_ptr<Texture> texture = renderer.MakeTexture(renderer.Size(), true);
  if (!texture) return nullptr;
  SDL_SetTextureBlendMode(texture->Whole().texture, SDL_BLENDMODE_NONE);
  SDL_SetTextureScaleMode(texture->Whole().texture, SDL_ScaleModeNearest);
  return texture;
}

void Backdrop::Paint(Painter& painter, const std::function<void()>& drawAll) {
  if (!picture_) picture_ = MakePlainTexture(painter.renderer);
  if (!picture_) return;
  painter.list.Clear();
  painter.Fill(Whole(painter), ToVector(kNight));
  drawAll();
  painter.renderer.Draw(painter.list, picture_.get());
}

}  // namespace morvane::engine
