#include "engine/graphics/painter.h"

#include <algorithm>
#include <cmath>
#include <filesystem>
#include <glm/common.hpp>
#include <glm/geometric.hpp>
#include <string>

namespace morvane::engine {

// The game brings its font along where the system has none.
static std::string FontFile(const std::string& folder, const char* name) {
  const std::string own = std::string("content/fonts/") + name;
  return std::filesystem::exists(own) ? own : "/usr/share/fonts/" + folder + "/" + name;
}

Look Look::Mixed(glm::vec4 with) const {
  Look mixed = *this;
  mixed.mix.a = 1 - (1 - mix.a) * (1 - with.a);
  if (mixed.mix.a <= 0) return mixed;
  const float share = with.a / mixed.mix.a;  // of the new colour, which comes last
  for (int i = 0; i < 3; ++i) mixed.mix[i] = mix[i] * (1 - share) + with[i] * share;
  return mixed;
}

Painter::Painter(Renderer& r)
    : renderer(r),
      atlas(r),
      pictures(atlas),
      regular(atlas, FontFile("truetype/andika", "Andika-Regular.ttf"),
              FontFile("opentype/noto", "NotoSansCJK-Regular.ttc")),
      bold(atlas, FontFile("truetype/andika", "Andika-Bold.ttf"), FontFile("opentype/noto", "NotoSansCJK-Bold.ttc")) {}

bool Painter::Rests(const Affine& toPixels) const {
  return toPixels.IsUpright() && std::abs(toPixels.x.x - renderer.Scale()) < 0.001f &&
         std::abs(toPixels.y.y - renderer.Scale()) < 0.001f;
}

// The copies share the picture's place: the first one covers what lies below, the others add their colours.
void Painter::DrawCopies(const Piece& piece, const Affine& toPixels, const Look& look, const Outline& part) {
  bool covers = true;
  const auto draw = [&](Pictures::Copy copy, glm::vec3 color, float share) {
    if (share <= 0) return;
    const Pictures::Raster raster = pictures.Rasterise(piece.picture, piece.number, piece.scale, piece.sharpness, copy);
    Ink ink = Covering({color * share, look.tint.a});
    if (!covers) ink.a = 0;
    covers = false;
    const Outline& outline = part.count > 0 ? part : raster.outline;
    list.AddFan(raster.patch, {outline.points.data(), static_cast<size_t>(outline.count)}, ink,
                [&](glm::vec2 at) { return toPixels * (raster.area.Corner() + raster.area.Size() * at); });
  };
  const float own = 1 - look.mix.a;
  draw(Pictures::Copy::None, look.tint, own * (1 - look.grey));
  draw(Pictures::Copy::Grey, look.tint, own * look.grey);
  draw(Pictures::Copy::White, look.mix, look.mix.a);
  draw(Pictures::Copy::None, look.tint, look.glow);
}

void Painter::DrawPicture(const Picture& picture, const Affine& toPixels, const Look& look,
                          std::span<const Motion::Limb> limbs) {
  if (look.tint.a <= 0) return;
  const Drawing& drawing = pictures.Get(picture);
  // What turns or is squeezed for a moment is not painted anew for it.
  const float scale = std::max(glm::length(toPixels.x), glm::length(toPixels.y));
  Piece piece{picture, Drawing::kAllPieces, glm::vec2(scale), Pictures::Sharpness::Steps};
  if (limbs.empty() || drawing.joints.empty()) return DrawCopies(piece, toPixels, look, {});

  joints_.clear();
  for (const Drawing::Joint& joint : drawing.joints) {
    const auto limb = std::find_if(limbs.begin(), limbs.end(), [&](const auto& l) { return l.joint == joint.name; });
    const Affine outer = joint.outer < 0 ? toPixels : joints_[joint.outer];
    if (limb == limbs.end()) {
      joints_.push_back(outer);
    } else {
      const Affine moved = limb->isHidden ? Affine::Scale(glm::vec2(0)) : Affine::Turn(limb->turn);
      joints_.push_back(outer * moved.About(joint.place));
    }
  }
  for (piece.number = 0; piece.number < static_cast<int>(drawing.pieces.size()); ++piece.number) {
    const int joint = drawing.pieces[piece.number].joint;
    DrawCopies(piece, joint < 0 ? toPixels : joints_[joint], look, {});
  }
}

void Painter::DrawIcon(const Picture& picture, const Affine& toPixels, const Rect& place, const Look& look,
                       const Outline& outline) {
  const glm::vec2 size = pictures.Get(picture).size;
  if (look.tint.a <= 0 || size.x <= 0 || place.IsEmpty()) return;
  const glm::vec2 pixels = glm::max(glm::vec2(1), glm::round(place.Size() * renderer.Scale()));
  const Piece piece{picture, Drawing::kAllPieces, pixels / size, Pictures::Sharpness::Exact};
  Affine toPicture = toPixels * Affine::Move(place.Corner()) * Affine::Scale(place.Size() / size);
  if (Rests(toPixels)) toPicture = Affine::Move(glm::round(toPicture.origin)) * Affine::Scale(pixels / size);
  DrawCopies(piece, toPicture, look, outline);
}

void Painter::DrawPanel(const Picture& picture, const Affine& toPixels, const Rect& place, const Look& look) {
  const auto draw = [&](Pictures::Copy copy, Ink ink) {
    const glm::vec2 scale(renderer.Scale());
    const auto raster = pictures.Rasterise(picture, Drawing::kAllPieces, scale, Pictures::Sharpness::Exact, copy);
    if (raster.patch) DrawNineParts(raster.patch, toPixels, place, ink);
  };
  draw(Pictures::Copy::None, Covering({glm::vec3(look.tint) * (1 - look.mix.a), look.tint.a}));
  if (look.mix.a > 0) draw(Pictures::Copy::White, Adding({glm::vec3(look.mix) * look.mix.a, look.tint.a}));
  if (look.glow > 0) draw(Pictures::Copy::None, Adding({glm::vec3(look.tint) * look.glow, look.tint.a}));
}

void Painter::DrawNineParts(const Patch& patch, const Affine& toPixels, const Rect& place, Ink ink) {
  const float scale = renderer.Scale();
  const glm::vec2 size = patch.size - 2.f;  // without its empty edge
  const glm::vec2 third = glm::round(size / 3.f);
  const bool rests = Rests(toPixels);
  const auto pixel = [&](glm::vec2 point) {
    const glm::vec2 at = toPixels * point;
    return rests ? glm::round(at) : at;
  };
  const glm::vec2 from = place.Corner(), to = from + place.Size();
  const glm::vec2 edge = glm::min(third / scale, place.Size() / 2.f);
  const glm::vec2 cuts[] = {from, from + edge, to - edge, to};
  const glm::vec2 source[] = {glm::vec2(1), third + 1.f, size - third + 1.f, size + 1.f};

  for (int y = 0; y < 3; ++y) {
    for (int x = 0; x < 3; ++x) {
      const glm::vec2 a = pixel({cuts[x].x, cuts[y].y}), b = pixel({cuts[x + 1].x, cuts[y].y});
      const glm::vec2 c = pixel({cuts[x + 1].x, cuts[y + 1].y}), d = pixel({cuts[x].x, cuts[y + 1].y});
      if (a == c) continue;
      const glm::vec2 inner(x == 1 ? 0.5f : 0, y == 1 ? 0.5f : 0);  // what stretches takes nothing from the corners
      const Patch part =
          patch.Part(glm::vec2(source[x].x, source[y].y) + inner, glm::vec2(source[x + 1].x, source[y + 1].y) - inner);
      list.Add(part, {a, b, c, d}, ink);
    }
  }
}

void Painter::Fill(const Corners& corners, glm::vec4 color) { list.Add(atlas.White(), corners, Covering(color)); }

void Painter::Fade(const Corners& corners, const std::array<glm::vec4, 4>& colors) {
  list.Add(atlas.White(), corners,
           {Covering(colors[0]), Covering(colors[1]), Covering(colors[2]), Covering(colors[3])});
}

template <class Fade>
static Pixels Spot(Fade fade) {
  constexpr int kSize = 128;
  Pixels spot({kSize, kSize});
  for (int y = 0; y < kSize; ++y) {
    for (int x = 0; x < kSize; ++x) {
      const float distance = std::hypot(x + 0.5f - kSize / 2, y + 0.5f - kSize / 2) / (kSize / 2);
      spot.At(x, y) = static_cast<uint32_t>(fade(std::max(0.f, 1 - distance)) * 255) * 0x01010101u;
    }
  }
  return spot;
}

const Patch& Painter::SoftLight() {
  if (!atlas.Use(softLight_)) atlas.Put(softLight_, Spot([](float inside) { return inside * inside; }));
  return softLight_.Whole();
}

const Patch& Painter::SoftShadow() {
  if (!atlas.Use(softShadow_)) {
    atlas.Put(softShadow_, Spot([](float inside) { return std::min(1.f, inside * 1.7f) * 0.62f; }));
  }
  return softShadow_.Whole();
}

}  // namespace morvane::engine
