#include "engine/graphics/pictures.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <future>
#include <glm/common.hpp>
#include <iterator>

#include "engine/graphics/painting_in_turns.h"
#include "foundation/base/log.h"
#include "foundation/content/asset_store.h"

namespace morvane::engine {

static const Logger kLog("Pictures");

// How far limbs may reach over the edges of their picture.
static constexpr float kReach = 40;
static constexpr float kStep = 1.25f;
static constexpr int kBand = 1 << 17;           // pixels
static constexpr float kLargestInSteps = 1020;  // pixels: four share a page. A still picture may fill one

static std::string ReadAll(const std::string& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), std::istreambuf_iterator<char>()};
}

void CheckPictures(AssetStore& content) {
  for (const auto& [name, picture] : content.Pictures()) {
    if (!picture.path.ends_with(".svg")) continue;
    for (std::string& mistake : MistakesInDrawing(ReadAll(picture.path))) {
      content.problems.AddAt(picture.path, 0, {}, std::move(mistake));
    }
  }
}

Pictures::Loaded& Pictures::Load(const Picture& picture) {
  const auto [at, isNew] = loaded_.try_emplace(&picture);
  Loaded& loaded = at->second;
  if (!isNew) return loaded;

  const std::string content = ReadAll(picture.path);
  if (content.find("<svg") != std::string::npos) {
    loaded.drawing = ReadDrawing(content);
  } else {
    loaded.photo = ReadPicture(content);
    loaded.drawing.size = loaded.photo.size;
    loaded.drawing.pieces.resize(1);
  }
  if (loaded.drawing.size.x <= 0 || loaded.drawing.size.y <= 0) {
    kLog.Error("Cannot read the picture " + picture.path);
    loaded.drawing = {};
  }
  loaded.pieceAreas.resize(loaded.drawing.pieces.size());
  return loaded;
}

// The whole picture, or what a piece covers, which is mostly far less.
Rect Pictures::AreaOf(Loaded& loaded, int piece) {
  const Drawing& drawing = loaded.drawing;
  if (piece == Drawing::kAllPieces || !loaded.photo.IsEmpty()) return {0, 0, drawing.size.x, drawing.size.y};
  Rect& area = loaded.pieceAreas[piece];
  if (!area.IsEmpty()) return area;

  const Rect all{-kReach, -kReach, drawing.size.x + 2 * kReach, drawing.size.y + 2 * kReach};
  const glm::ivec2 pixels = glm::ceil(all.Size());
  const PixelBounds part = VisiblePart(ReadPicture(drawing.Show(piece, all, pixels)));
  const glm::vec2 unit = all.Size() / glm::vec2(pixels);
  const glm::vec2 from = all.Corner() + unit * glm::vec2(part.from - 1),
                  to = all.Corner() + unit * glm::vec2(part.to + 1);
  area = {from.x, from.y, to.x - from.x, to.y - from.y};
  return area;
}

// What fills the view takes longer than two frames. So it is painted in upright bands, by as many threads. In lying
// ones slanted edges would have steps: the painter adds up small errors from the top of an edge to its end.
static Pixels PaintInBands(const Drawing& drawing, int piece, const Rect& area, glm::ivec2 pixels) {
  const int columns = kBand / pixels.y + 1;
  if (pixels.x <= columns) return ReadPicture(drawing.Show(piece, area, pixels));
  std::vector<std::future<Pixels>> bands;
  for (int x = 0; x < pixels.x; x += columns) {
    const int width = std::min(columns, pixels.x - x);
    const float unit = area.width / pixels.x;
    const Rect part{area.x + x * unit, area.y, width * unit, area.height};
    bands.push_back(std::async([&drawing, piece, part, size = glm::ivec2(width, pixels.y)] {
      return ReadPicture(drawing.Show(piece, part, size));
    }));
  }
  Pixels all(pixels);
  int x = 0;
  for (auto& band : bands) {
    const Pixels part = band.get();
    for (int y = 0; y < part.size.y; ++y) std::copy_n(&part.argb[y * part.size.x], part.size.x, &all.At(x, y));
    x += part.size.x;
  }
  return all;
}

static Pixels PaintPlain(const Drawing& drawing, int piece, const Rect& area, glm::ivec2 pixels) {
  // Lines stay equally thick when a drawing is stretched, so what lies aslant is made larger and then shrunk.
  const glm::vec2 scale = glm::vec2(pixels) / area.Size();
  const float stretch = std::max(scale.x, scale.y) / std::min(scale.x, scale.y);
  const glm::ivec2 large = stretch < 1.05f ? pixels : glm::ivec2(glm::round(area.Size() * std::max(scale.x, scale.y)));
  return Shrunk(PaintInBands(drawing, piece, area, large), pixels);
}

Pixels Pictures::Paint(const Loaded& loaded, const Kept& kept, const Rect& area, glm::ivec2 pixels) {
  if (last_.loaded != &loaded || last_.piece != kept.piece || last_.pixels != kept.pixels) {
    last_ = {
        &loaded, kept.piece, kept.pixels,
        loaded.photo.IsEmpty() ? PaintPlain(loaded.drawing, kept.piece, area, pixels) : Shrunk(loaded.photo, pixels)};
  }
  Pixels painted = last_.painted;
  if (kept.copy == Copy::Grey) MakeGrey(painted);
  if (kept.copy == Copy::White) MakeWhite(painted);
  return painted;
}

// Cuts off as much of each corner as is empty, up to half of the edge.
static Outline OutlineOf(const Pixels& pixels) {
  const glm::vec2 size = glm::vec2(pixels.size) + 2.f;  // the patch has an empty edge
  std::array<float, 4> empty{0.5f, 0.5f, 0.5f, 0.5f};   // from the upper left on to the right
  const auto see = [&](int x, int y) {
    const glm::vec2 from = glm::vec2(x, y) / size, to = (size - glm::vec2(x + 3, y + 3)) / size;  // with its neighbours
    empty[0] = std::min(empty[0], from.x + from.y);
    empty[1] = std::min(empty[1], to.x + from.y);
    empty[2] = std::min(empty[2], to.x + to.y);
    empty[3] = std::min(empty[3], from.x + to.y);
  };
  for (int y = 0; y < pixels.size.y; ++y) {
    int first = 0, last = pixels.size.x - 1;
    while (first <= last && pixels.At(first, y) == 0) ++first;
    while (last > first && pixels.At(last, y) == 0) --last;
    if (first > last) continue;
    see(first, y);
    see(last, y);
  }
  const auto [a, b, c, d] = empty;
  return {{{{a, 0}, {1 - b, 0}, {1, b}, {1, 1 - c}, {1 - c, 1}, {d, 1}, {0, 1 - d}, {0, a}}}, 8};
}

static float NextStep(float scale) { return std::pow(kStep, std::ceil(std::log(scale) / std::log(kStep) - 0.01f)); }

const Pictures::Kept* Pictures::FindOtherSize(Loaded& loaded, const Kept& wanted) {
  const Kept* largest = nullptr;
  for (Kept& kept : loaded.kept) {
    if (kept.piece != wanted.piece || kept.copy != wanted.copy || !atlas_.Use(kept.spot)) continue;
    if (!largest || kept.pixels.x > largest->pixels.x) largest = &kept;
  }
  return largest;
}

Pictures::Raster Pictures::Rasterise(const Picture& picture, int piece, glm::vec2 scale, Sharpness sharpness,
                                     Copy copy) {
  Loaded& loaded = Load(picture);
  const glm::vec2 size = loaded.drawing.size;
  if (loaded.drawing.pieces.empty() || !(scale.x > 0) || !(scale.y > 0)) return {};

  if (sharpness == Sharpness::Steps) {
    scale = {NextStep(scale.x), NextStep(scale.y)};
    // What fills the view, such as the ground, is painted once: it would take longest when the camera moves.
    const bool fillsTheView = std::max(size.x * scale.x, size.y * scale.y) > 0.7f * kLargestInSteps;
    if (fillsTheView) scale = glm::vec2(kLargestInSteps / std::max(size.x, size.y));
  }
  const glm::ivec2 pixels = glm::clamp(glm::round(size * scale), glm::vec2(1), glm::vec2(Atlas::kLargest));
  auto kept = std::find_if(loaded.kept.begin(), loaded.kept.end(),
                           [&](const Kept& k) { return k.piece == piece && k.copy == copy && k.pixels == pixels; });
  if (kept == loaded.kept.end()) kept = loaded.kept.insert(kept, {piece, copy, pixels, {}, {}, {}});

  if (!atlas_.Use(kept->spot)) {
    if (const Kept* other = sharpness == Sharpness::Steps ? FindOtherSize(loaded, *kept) : nullptr) {
      const float timesLarger = static_cast<float>(other->pixels.x) / static_cast<float>(pixels.x);
      const bool isSharp = timesLarger >= 1 && timesLarger < 1.7f;
      if (isSharp || --turns < 0) return {other->spot.Whole(), other->area, other->outline};
    }
    // A new scene may push its own curtain off the atlas: what the interface has shown before is painted again at once.
    const bool wasShown = sharpness == Sharpness::Exact && !kept->area.IsEmpty();
    if (PaintingInTurns* painting = PaintingInTurns::Instance(); painting && !wasShown && !painting->MayPaint())
      return {};
    const Rect area = AreaOf(loaded, piece);
    const glm::vec2 unit = size / glm::vec2(pixels);  // of one pixel
    // Whole pixels of the whole picture, so that pieces meet without a seam.
    const glm::vec2 from = glm::floor(area.Corner() / unit),
                    to = glm::ceil((area.Corner() + area.Size()) / unit - 0.01f);
    const glm::ivec2 count = glm::min(to - from, glm::vec2(Atlas::kLargest));
    const glm::vec2 corner = from * unit, extent = glm::vec2(count) * unit;
    const Pixels painted = Paint(loaded, *kept, {corner.x, corner.y, extent.x, extent.y}, count);
    kept->outline = OutlineOf(painted);
    atlas_.Put(kept->spot, painted);
    kept->area = {corner.x - unit.x, corner.y - unit.y, extent.x + 2 * unit.x, extent.y + 2 * unit.y};
  }
  return {kept->spot.Whole(), kept->area, kept->outline};
}

}  // namespace morvane::engine
