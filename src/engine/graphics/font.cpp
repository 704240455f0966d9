#include "engine/graphics/font.h"

#include <SDL_ttf.h>
#include <fcntl.h>
#include <sys/mman.h>
#include <unistd.h>

#include <algorithm>
#include <stdexcept>

#include "engine/graphics/utf8.h"
#include "foundation/base/log.h"

namespace morvane::engine {

static constexpr int kLargeSize = 256;

// The library counts its users, and each face is one.
class Font::Face {
 public:
  explicit Face(TTF_Font* font) : font_(font) {}
  ~Face() {
    TTF_CloseFont(font_);
    TTF_Quit();
  }
  Face(const Face&) = delete;
  Face& operator=(const Face&) = delete;
  operator TTF_Font*() const { return font_; }

 private:
  TTF_Font* font_;
};

// A font may have tens of thousands of letters. Mapped, it only takes memory for those that are shown.
class Font::MappedFile {
 public:
  explicit MappedFile(const std::string& path) {
    const int file = open(path.c_str(), O_RDONLY | O_CLOEXEC);
    if (file < 0) return;
    const auto size = static_cast<size_t>(lseek(file, 0, SEEK_END));
    void* const start = mmap(nullptr, size, PROT_READ, MAP_PRIVATE, file, 0);
    if (start != MAP_FAILED) bytes = {static_cast<char*>(start), size};
    close(file);
  }
  ~MappedFile() {
    if (!bytes.empty()) munmap(bytes.data(), bytes.size());
  }
  MappedFile(const MappedFile&) = delete;
  MappedFile& operator=(const MappedFile&) = delete;

  std::span<char> bytes;
};

Font::Font(Atlas& atlas, const std::string& path, std::string pathBehind)
    : atlas_(atlas), file_(std::make_unique<MappedFile>(path)), pathBehind_(std::move(pathBehind)) {
  large_ = Open(kLargeSize);
  if (!large_) throw std::runtime_error("Cannot read the font " + path + ": " + TTF_GetError());
  TTF_SetFontHinting(*large_, TTF_HINTING_NONE);

  int top = 0;
  TTF_GlyphMetrics32(*large_, 'H', nullptr, nullptr, nullptr, &top, nullptr);
  capitalHeight_ = static_cast<float>(top) / kLargeSize;
  for (char32_t digit = '0'; digit <= '9'; ++digit) digitWidth_ = std::max(digitWidth_, Width(digit));
}

Font::~Font() = default;

std::unique_ptr<Font::Face> Font::Open(int size, int stretch) const {
  constexpr int kPoint = 72;  // dots an inch: then a point is a pixel
  if (TTF_Init() != 0) return nullptr;
  SDL_RWops* const source = SDL_RWFromConstMem(file_->bytes.data(), static_cast<int>(file_->bytes.size()));
  TTF_Font* const font = source ? TTF_OpenFontDPIRW(source, 1, size, kPoint * stretch, kPoint) : nullptr;
  if (font) return std::make_unique<Face>(font);
  TTF_Quit();
  return nullptr;
}

Font* Font::Behind(char32_t letter) {
  if (letter < ' ' || TTF_GlyphIsProvided32(*large_, letter)) return nullptr;
  if (!pathBehind_.empty()) {
    try {
      behind_ = std::make_unique<Font>(atlas_, std::exchange(pathBehind_, {}));
    } catch (const std::runtime_error& error) { Logger("Font").Warn(error.what()); }
  }
  return behind_.get();
}

bool Font::Has(char32_t letter) {
  Font* const behind = Behind(letter);
  return behind ? behind->Has(letter) : TTF_GlyphIsProvided32(*large_, letter) != 0;
}

int Font::Measure(const std::u32string& text) const {
  int width = 0;
  TTF_SizeUTF8(*large_, ToUtf8(text).c_str(), &width, nullptr);
  return width;
}

// All digits are as wide as the widest, so that changing numbers stand still.
float Font::Width(char32_t letter) {
  if (IsDigit(letter) && digitWidth_ > 0) return digitWidth_;
  const auto [width, isNew] = widths_.try_emplace(letter);
  if (!isNew) return width->second;
  if (Font* behind = Behind(letter)) return width->second = behind->Width(letter);
  int advance = 0;
  TTF_GlyphMetrics32(*large_, letter, nullptr, nullptr, nullptr, nullptr, &advance);
  return width->second = static_cast<float>(advance) / kLargeSize;
}

// Measured between two letters, as TTF's own kerning call knows only an old table that modern fonts lack.
float Font::Kerning(char32_t left, char32_t right) {
  if (IsDigit(left) && IsDigit(right)) return 0;
  const auto [kerning, isNew] = kernings_.try_emplace(static_cast<uint64_t>(left) << 32 | right);
  if (isNew && !Behind(left) && !Behind(right)) {
    const int pair = Measure({U'H', left, right, U'H'}) - Measure({U'H', left, U'H'}) - Measure({U'H', right, U'H'}) +
                     Measure({U'H', U'H'});
    kerning->second = static_cast<float>(pair) / kLargeSize;
  }
  return kerning->second;
}

Font::Letter Font::Get(char32_t letter, int size, int outline, int quarters) {
  const uint64_t key =
      static_cast<uint64_t>(letter) << 32 | static_cast<uint64_t>(size) << 12 | outline << 2 | quarters;
  Kept& kept = letters_[key];
  if (!atlas_.Use(kept.spot)) Paint(kept, letter, size, outline, quarters);
  return {kept.spot.Whole(), kept.corner};
}

// Adds the empty columns at the left, then makes one column of every four.
static Pixels Narrowed(const Pixels& wide, int emptyColumns) {
  Pixels moved({(emptyColumns + wide.size.x + 3) / 4 * 4, wide.size.y});
  for (int y = 0; y < wide.size.y; ++y) {
    for (int x = 0; x < wide.size.x; ++x) moved.At(emptyColumns + x, y) = wide.At(x, y);
  }
  return Shrunk(moved, {moved.size.x / 4, moved.size.y});
}

void Font::Paint(Kept& kept, char32_t letter, int size, int outline, int quarters) {
  if (Font* behind = Behind(letter)) return behind->Paint(kept, letter, size, outline, quarters);
  const bool isFine = outline == 0 && size <= kFineSize;
  const int stretch = isFine ? 4 : 1;
  const auto [at, isNew] = sizes_.try_emplace({size, stretch});
  if (isNew) {
    at->second = Open(size, stretch);
    if (at->second) TTF_SetFontHinting(*at->second, TTF_HINTING_LIGHT);
  }
  TTF_Font* const font = at->second ? *at->second : static_cast<TTF_Font*>(nullptr);
  Pixels picture;
  int left = 0;
  if (font) {
    TTF_GlyphMetrics32(font, letter, &left, nullptr, nullptr, nullptr, nullptr);
    TTF_SetFontOutline(font, outline);
    picture = FromSurface(TTF_RenderGlyph32_Blended(font, letter, {255, 255, 255, 255}));
    TTF_SetFontOutline(font, 0);
  }
  // The surface begins at the pen, or at the letter when that reaches further to the left; at the top of the line.
  const int before = outline - std::min(left, 0);
  glm::ivec2 pen(before, font ? TTF_FontAscent(font) + outline : 0);
  if (isFine) {
    pen.x = (before + 3) / 4;
    picture = Narrowed(picture, pen.x * 4 - before + quarters);
  }
  const PixelBounds part = VisiblePart(picture);
  kept.corner = part.from - 1 - pen;
  atlas_.Put(kept.spot, Cropped(picture, part));
}

}  // namespace morvane::engine
