#include "engine/graphics/font.h"

#include <SDL_ttf.h>

#include <algorithm>
#include <fstream>
#include <iterator>
#include <stdexcept>

#include "engine/graphics/utf8.h"

namespace morvane::engine {

static constexpr int kLargeSize = 256;

void Font::Close::operator()(TTF_Font* font) const {
  TTF_CloseFont(font);
  TTF_Quit();
}

Font::Font(Atlas& atlas, const std::string& path) : atlas_(atlas) {
  std::ifstream file(path, std::ios::binary);
  file_.assign((std::istreambuf_iterator<char>(file)), std::istreambuf_iterator<char>());
  large_ = Open(kLargeSize);
  if (!large_) throw std::runtime_error("Cannot read the font " + path + ": " + TTF_GetError());
  TTF_SetFontHinting(large_.get(), TTF_HINTING_NONE);

  int top = 0;
  TTF_GlyphMetrics32(large_.get(), 'H', nullptr, nullptr, nullptr, &top, nullptr);
  capitalHeight_ = static_cast<float>(top) / kLargeSize;
  for (char32_t digit = '0'; digit <= '9'; ++digit) digitWidth_ = std::max(digitWidth_, Width(digit));
}

Font::~Font() = default;

// Every open font counts as one user of the library.
Font::Opened Font::Open(int size) const {
  if (TTF_Init() != 0) return nullptr;
  SDL_RWops* const source = SDL_RWFromConstMem(file_.data(), static_cast<int>(file_.size()));
  TTF_Font* const font = source ? TTF_OpenFontRW(source, 1, size) : nullptr;
  if (!font) TTF_Quit();
  return Opened(font);
}

bool Font::Has(char32_t letter) const { return TTF_GlyphIsProvided32(large_.get(), letter) != 0; }

int Font::Measure(const std::u32string& text) const {
  int width = 0;
  TTF_SizeUTF8(large_.get(), ToUtf8(text).c_str(), &width, nullptr);
  return width;
}

static bool IsDigit(char32_t c) { return c >= '0' && c <= '9'; }

// All digits are as wide as the widest, so that changing numbers stand still.
float Font::Width(char32_t letter) {
  if (IsDigit(letter) && digitWidth_ > 0) return digitWidth_;
  const auto [width, isNew] = widths_.try_emplace(letter);
  if (isNew) {
    int advance = 0;
    TTF_GlyphMetrics32(large_.get(), letter, nullptr, nullptr, nullptr, nullptr, &advance);
    width->second = static_cast<float>(advance) / kLargeSize;
  }
  return width->second;
}

// Measured between two letters, as TTF's own kerning call knows only an old table that modern fonts lack.
float Font::Kerning(char32_t left, char32_t right) {
  if (IsDigit(left) && IsDigit(right)) return 0;
  const auto [kerning, isNew] = kernings_.try_emplace(static_cast<uint64_t>(left) << 32 | right);
  if (isNew) {
    const int pair = Measure({U'H', left, right, U'H'}) - Measure({U'H', left, U'H'}) - Measure({U'H', right, U'H'}) +
                     Measure({U'H', U'H'});
    kerning->second = static_cast<float>(pair) / kLargeSize;
  }
  return kerning->second;
}

Font::Letter Font::Get(char32_t letter, int size, int outline) {
  const uint64_t key = static_cast<uint64_t>(letter) << 32 | static_cast<uint64_t>(size) << 8 | outline;
  Kept& kept = letters_[key];
  if (!atlas_.Use(kept.spot)) Paint(kept, letter, size, outline);
  return {kept.spot.Whole(), kept.corner};
}

void Font::Paint(Kept& kept, char32_t letter, int size, int outline) {
  const auto [at, isNew] = sizes_.try_emplace(size);
  if (isNew) {
    at->second = Open(size);
    if (at->second) TTF_SetFontHinting(at->second.get(), TTF_HINTING_LIGHT);
  }
  TTF_Font* const font = at->second.get();
  Pixels picture;
  int left = 0;
  if (font) {
    TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    TTF_SetFontOutline(font, outline);
    picture = FromSurface(TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}));
    TTF_SetFontOutline(font, 0);
  }
  const PixelBounds part = VisiblePart(picture);
  // The surface begins at the pen, or at the letter when that reaches further to the left; at the top of the line.
  const glm::vec2 pen(-std::min(left, 0) + outline, font ? TTF_FontAscent(font) + outline : 0);
  kept.corner = glm::vec2(part.from - 1) - pen;
  atlas_.Put(kept.spot, Cropped(picture, part));
}

}  // namespace morvane::engine
