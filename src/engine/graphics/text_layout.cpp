#include "engine/graphics/text_layout.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <glm/common.hpp>
#include <glm/geometric.hpp>

#include "engine/graphics/painter.h"
#include "engine/graphics/utf8.h"

namespace morvane::engine {

static constexpr float kLineHeight = 1.3f;  // for letters of size 1
static constexpr float kSmallest = 0.5f;    // a long word makes its text at most this small
static constexpr float kNear = 0.4f;        // at most this share of a line stays free, to end it with a phrase
static constexpr float kLargest = 200;      // points that a mark can ask for
static constexpr glm::vec4 kOutlineColor{0x1b / 255.f, 0x20 / 255.f, 0x36 / 255.f, 1};

// ---- reading

// "#ffd36aff", the opacity may be missing.
static std::optional<glm::vec4> ReadColor(std::string_view text) {
  uint32_t rgba = 0;
  if (text.starts_with('#')) text.remove_prefix(1);
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), rgba, 16);
  if (error != std::errc() || end != text.data() + text.size()) return std::nullopt;
  if (text.size() == 6) {
    rgba = rgba << 8 | 255;
  } else if (text.size() != 8) {
    return std::nullopt;
  }
  return glm::vec4(rgba >> 24, rgba >> 16 & 255, rgba >> 8 & 255, rgba & 255) / 255.f;
}

// "-4" and "+4" change the size, "80%" is a part of it, "20" replaces it.
static float ReadSize(std::string_view text, float size) {
  const float number = std::strtof(std::string(text).c_str(), nullptr);
  if (text.ends_with('%')) {
    size *= number / 100;
  } else {
    size = text.starts_with('-') || text.starts_with('+') ? size + number : number;
  }
  return size >= 1 ? std::min(size, kLargest) : 1;
}

// "<name=value>" or "</name>".
struct TextLayout::Mark {
  explicit Mark(std::string_view mark) : name(mark.substr(0, mark.find('='))) {
    if (name.size() < mark.size()) value = mark.substr(name.size() + 1);
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);
  }
  std::string_view name, value;
};

// What is no mark stays in the text.
void TextLayout::Read(Painter& painter, std::string_view text, const Picture* icon) {
  signs_.clear();
  links_.clear();
  spans_.assign(1, {.size = style_.size, .bold = style_.bold});
  std::vector<OpenMark> open;
  int span = 0;
  while (!text.empty()) {
    const size_t end = text[0] == '<' ? text.find('>') : std::string_view::npos;
    const Mark mark(end == std::string_view::npos ? std::string_view() : text.substr(1, end - 1));
    if (mark.name == "sprite") {
      const Picture* picture = mark.value.empty() ? icon : painter.findPicture(mark.value);
      if (picture) signs_.push_back({0, picture, span});
    } else if (!Begin(mark, open, span) && !End(mark, open, span)) {
      signs_.push_back({NextLetter(text), nullptr, span});
      continue;
    }
    text.remove_prefix(end + 1);
  }
}

bool TextLayout::Begin(const Mark& mark, std::vector<OpenMark>& open, int& span) {
  Span inner = spans_[span];
  if (mark.name == "size") {
    inner.size = ReadSize(mark.value, inner.size);
  } else if (mark.name == "color") {
    if (const auto color = ReadColor(mark.value)) inner.color = color;
  } else if (mark.name == "b") {
    inner.bold = true;
  } else if (mark.name == "link") {
    inner.link = static_cast<int>(links_.size());
    links_.emplace_back(mark.value);
  } else {
    return false;
  }
  open.push_back({mark.name, span});
  span = static_cast<int>(spans_.size());
  spans_.push_back(inner);
  return true;
}

// Marks that were begun within it end with it.
bool TextLayout::End(const Mark& mark, std::vector<OpenMark>& open, int& span) {
  if (!mark.name.starts_with('/')) return false;
  const auto begun = std::find_if(open.rbegin(), open.rend(),
                                  [&](const OpenMark& other) { return other.name == mark.name.substr(1); });
  if (begun == open.rend()) return false;
  span = begun->spanAround;
  open.erase(begun.base() - 1, open.end());
  return true;
}

// ---- measuring

void TextLayout::Set(Painter& painter, std::string_view marked, const TextStyle& style, const Picture* icon) {
  if (marked == marked_ && style == style_ && icon == icon_) return;
  marked_ = marked;
  style_ = style;
  icon_ = icon;
  Read(painter, marked_, icon);
  FindWords();
  Measure(painter);
  wrappedFor_ = -1;
}

static bool IsGap(char32_t c) { return c == ' ' || c == 0x3000; }  // the second is Japanese
static bool IsBreak(char32_t c) { return IsGap(c) || c == '\n'; }

void TextLayout::FindWords() {
  static std::u32string letters;
  static std::vector<LineStart> starts;
  letters.clear();
  for (const Sign& sign : signs_) letters += sign.picture ? U'x' : sign.letter;
  FindLineStarts(letters, starts);
  for (size_t i = 0; i < signs_.size(); ++i) signs_[i].start = starts[i];
  hasPhrases_ = std::ranges::find(starts, LineStart::WithinPhrase) != starts.end();
}

void TextLayout::Measure(Painter& painter) {
  capitalHeight_ = painter.regular.CapitalHeight();
  naturalWidth_ = longestWord_ = 0;
  float line = 0, word = 0;
  const Sign* before = nullptr;
  for (Sign& sign : signs_) {
    const Span& span = spans_[sign.span];
    Font& font = span.bold ? painter.bold : painter.regular;
    sign.kerning = 0;
    if (sign.picture) {
      const glm::vec2 size = painter.pictures.Get(*sign.picture).size;
      sign.width = size.y > 0 ? HeightOf(sign) * size.x / size.y : 0;
    } else if (sign.letter == '\n') {
      sign.width = 0;
    } else {
      sign.width = font.Width(sign.letter) * span.size;
      if (before && !before->picture && before->span == sign.span && before->letter != '\n') {
        sign.kerning = font.Kerning(before->letter, sign.letter) * span.size;
      }
    }
    const float step = sign.kerning + sign.width;
    line = sign.letter == '\n' ? 0 : line + step;
    word = sign.BeginsWord() ? sign.width : word + step;
    naturalWidth_ = std::max(naturalWidth_, line);
    if (!IsBreak(sign.letter)) longestWord_ = std::max(longestWord_, word);
    before = &sign;
  }
}

float TextLayout::HeightOf(const Sign& sign) const { return spans_[sign.span].size * kLineHeight; }

float TextLayout::HeightFor(float width) {
  Wrap(width);
  return height_;
}

void TextLayout::Wrap(float width) {
  if (wrappedFor_ == width) return;
  wrappedFor_ = width;
  shrink_ = longestWord_ > width + 0.5f ? std::max(kSmallest, width / longestWord_) : 1;
  const float room = width / shrink_ + 0.5f;
  lines_.clear();
  height_ = 0;
  int linesLeft = hasPhrases_ ? CountLines(0, room) : 0;
  for (int next = 0; next < Letters(); next = After(lines_.back())) {
    Line line = TakeLine(next, room, hasPhrases_);
    // Lines end with a phrase, unless the text needs a further line for it.
    if (hasPhrases_ && CountLines(After(line), room) > --linesLeft) line = TakeLine(next, room, false);
    lines_.push_back(line);
    height_ += line.height * shrink_;
  }
  PlaceSigns(width / shrink_);
}

int TextLayout::After(const Line& line) const {
  return line.end < Letters() && IsBreak(signs_[line.end].letter) ? line.end + 1 : line.end;
}

int TextLayout::CountLines(int first, float room) const {
  int count = 0;
  for (; first < Letters(); first = After(TakeLine(first, room, false))) ++count;
  return count;
}

// As many words as fit, but at least one letter. A phrase may end it earlier, but not by much.
TextLayout::Line TextLayout::TakeLine(int first, float room, bool endsPhrase) const {
  int end = first, wordEnd = first, phraseEnd = first;
  float used = 0, usedByWords = 0, usedByPhrases = 0;
  bool isFull = false;
  while (end < Letters() && signs_[end].letter != '\n') {
    const Sign& sign = signs_[end];
    const float step = sign.width + (end > first ? sign.kerning : 0);
    const bool isGap = IsGap(sign.letter) && end + 1 < Letters() && signs_[end + 1].BeginsWord();
    if (isGap || (sign.BeginsWord() && end > first && !IsGap(signs_[end - 1].letter))) {
      wordEnd = end;
      usedByWords = used;
      if (isGap || sign.start == LineStart::Good) {
        phraseEnd = end;
        usedByPhrases = used;
      }
    }
    isFull = used + step > room && !IsGap(sign.letter) && end > first;
    if (isFull) break;
    used += step;
    ++end;
  }
  if (isFull && wordEnd > first) {
    endsPhrase &= phraseEnd > first && usedByWords - usedByPhrases < kNear * room;
    end = endsPhrase ? phraseEnd : wordEnd;
    used = endsPhrase ? usedByPhrases : usedByWords;
  }
  float height = 0;
  for (int i = first; i < std::max(end, first + 1); ++i) {  // an empty line is as high as its end
    height = std::max(height, HeightOf(signs_[i]));
  }
  return {first, end, used, height};
}

void TextLayout::PlaceSigns(float width) {
  float top = 0;
  for (const Line& line : lines_) {
    // Letters of all sizes stand on one line, which leaves capitals in the middle.
    const float baseLine = top + line.height * (1 + capitalHeight_ / kLineHeight) / 2;
    float x = Indent(style_.align, width - line.width);
    for (int i = line.first; i < line.end; ++i) {
      Sign& sign = signs_[i];
      if (i > line.first) x += sign.kerning;
      sign.place = {x, sign.picture ? top + (line.height - HeightOf(sign)) / 2 : baseLine};
      x += sign.width;
    }
    top += line.height;
  }
}

// ---- drawing

void TextLayout::Draw(Painter& painter, const Affine& toPixels, float width, glm::vec4 color, int letters) {
  Wrap(width);
  const int shown = letters < 0 ? Letters() : std::min(letters, Letters());
  const int outline = static_cast<int>(std::lround(style_.outline * shrink_ * painter.renderer.Scale()));
  for (int i = 0; outline > 0 && i < shown; ++i) DrawLetter(painter, toPixels, signs_[i], color, outline);
  for (int i = 0; i < shown; ++i) {
    const Sign& sign = signs_[i];
    sign.picture ? DrawPicture(painter, toPixels, sign, color) : DrawLetter(painter, toPixels, sign, color, 0);
  }
}

glm::vec4 TextLayout::InkOf(const Sign& sign, glm::vec4 color) const {
  const std::optional<glm::vec4>& own = spans_[sign.span].color;
  return own ? glm::vec4(glm::vec3(*own), own->a * color.a) : color;
}

void TextLayout::DrawPicture(Painter& painter, const Affine& toPixels, const Sign& sign, glm::vec4 color) const {
  const glm::vec2 corner = sign.place * shrink_, size = glm::vec2(sign.width, HeightOf(sign)) * shrink_;
  const Look look{.tint = {1, 1, 1, InkOf(sign, color).a}};
  painter.DrawIcon(*sign.picture, toPixels, {corner.x, corner.y, size.x, size.y}, look);
}

// Letters are made for a text that rests, and stretched while it moves.
void TextLayout::DrawLetter(Painter& painter, const Affine& toPixels, const Sign& sign, glm::vec4 color,
                            int outline) const {
  if (sign.picture || IsBreak(sign.letter)) return;
  const Span& span = spans_[sign.span];
  const float scale = painter.renderer.Scale();
  const int size = std::max(1, static_cast<int>(std::lround(span.size * shrink_ * scale)));
  glm::vec2 pen = toPixels * (sign.place * shrink_);
  int quarters = 0;
  if (painter.Rests(toPixels)) {
    // On whole pixels the gaps between small letters would differ.
    const float step = outline == 0 && size <= Font::kFineSize ? 0.25f : 1;
    const float x = std::round(pen.x / step) * step;
    pen = {std::floor(x), std::round(pen.y)};
    quarters = static_cast<int>((x - pen.x) * 4);
  }
  const Font::Letter letter = (span.bold ? painter.bold : painter.regular).Get(sign.letter, size, outline, quarters);
  const glm::vec2 pixelX = toPixels.x / scale, pixelY = toPixels.y / scale;
  const glm::vec2 corner = pen + pixelX * letter.corner.x + pixelY * letter.corner.y;
  const glm::vec2 right = pixelX * letter.patch.size.x, down = pixelY * letter.patch.size.y;
  const glm::vec4 ink = InkOf(sign, color);
  painter.list.Add(letter.patch, {corner, corner + right, corner + right + down, corner + down},
                   Covering(outline > 0 ? glm::vec4(glm::vec3(kOutlineColor), ink.a) : ink));
}

std::string_view TextLayout::LinkAt(glm::vec2 point) const {
  float top = 0;
  for (const Line& line : lines_) {
    const float bottom = top + line.height * shrink_;
    for (int i = line.first; i < line.end && point.y >= top && point.y < bottom; ++i) {
      const Sign& sign = signs_[i];
      const int link = spans_[sign.span].link;
      const float left = sign.place.x * shrink_;
      if (link >= 0 && point.x >= left && point.x < left + sign.width * shrink_) return links_[link];
    }
    top = bottom;
  }
  return {};
}

}  // namespace morvane::engine
