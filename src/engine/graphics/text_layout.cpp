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
static constexpr float kNear = 0.4f;        // of a line stays free for a better end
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

void TextLayout::Read(Painter& painter, std::string_view text, const Picture* icon) {
  signs_.clear();
  links_.clear();
  spans_.assign(1, {.size = style_.size, .bold = style_.bold});
  std::vector<std::pair<std::string_view, int>> open;  // marks, and the span that goes on after them
  int span = 0;

  const auto readMark = [&](std::string_view mark) {
    const size_t equals = mark.find('=');
    const std::string_view name = mark.substr(0, equals);
    std::string_view value = equals == std::string_view::npos ? std::string_view() : mark.substr(equals + 1);
    if (value.size() > 1 && value.front() == '"' && value.back() == '"') value = value.substr(1, value.size() - 2);

    if (name == "sprite") {
      if (const Picture* picture = value.empty() ? icon : painter.findPicture(value))
        signs_.push_back({0, picture, span});
      return true;
    }
    if (name.starts_with('/')) {
      const auto begun = std::find_if(open.rbegin(), open.rend(), [&](auto& o) { return o.first == name.substr(1); });
      if (begun == open.rend()) return false;
      span = begun->second;
      open.erase(begun.base() - 1, open.end());
      return true;
    }
    Span inner = spans_[span];
    if (name == "size") {
      inner.size = ReadSize(value, inner.size);
    } else if (name == "color") {
      if (const auto color = ReadColor(value)) inner.color = color;
    } else if (name == "b") {
      inner.bold = true;
    } else if (name == "link") {
      inner.link = static_cast<int>(links_.size());
      links_.emplace_back(value);
    } else {
      return false;
    }
    open.emplace_back(name, span);
    span = static_cast<int>(spans_.size());
    spans_.push_back(inner);
    return true;
  };

  while (!text.empty()) {
    if (text[0] == '<') {
      const size_t end = text.find('>');
      if (end != std::string_view::npos && readMark(text.substr(1, end - 1))) {
        text.remove_prefix(end + 1);
        continue;
      }
    }
    signs_.push_back({NextLetter(text), nullptr, span});
  }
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
  naturalWidth_ = longestWord_ = 0;
  float line = 0, word = 0;
  const Sign* before = nullptr;
  for (Sign& sign : signs_) {
    const Span& span = spans_[sign.span];
    Font& font = span.bold ? painter.bold : painter.regular;
    sign.kerning = 0;
    if (sign.picture) {
      const glm::vec2 size = painter.pictures.Get(*sign.picture).size;
      sign.width = size.y > 0 ? span.size * kLineHeight * size.x / size.y : 0;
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
    height = std::max(height, spans_[signs_[i].span].size * kLineHeight);
  }
  return {first, end, used, height};
}

void TextLayout::PlaceSigns(float width) {
  float top = 0;
  for (const Line& line : lines_) {
    float x = Indent(style_.align, width - line.width);
    for (int i = line.first; i < line.end; ++i) {
      Sign& sign = signs_[i];
      if (i > line.first) x += sign.kerning;
      sign.place = {x, top};
      x += sign.width;
    }
    top += line.height;
  }
}

// ---- drawing

void TextLayout::Draw(Painter& painter, const Affine& toPixels, float width, glm::vec4 color, int letters) {
  Wrap(width);
  const float home = painter.renderer.Scale() * shrink_;  // letters are made for this scale, and stretched while moving
  const Affine place = toPixels * Affine::Scale(glm::vec2(shrink_));
  const bool rests = place.IsUpright() && std::abs(place.x.x - home) < 0.001f;
  const glm::vec2 pixelX = place.x / home, pixelY = place.y / home;
  const int outline = static_cast<int>(std::lround(style_.outline * home));

  const auto draw = [&](int edge) {
    int shown = 0;
    for (const Line& line : lines_) {
      // Letters of all sizes stand on one line, which leaves capitals in the middle.
      const float capitals = line.height / kLineHeight * painter.regular.CapitalHeight();
      const float baseLine = (line.height + capitals) / 2;
      for (int i = line.first; i < line.end; ++i) {
        if (letters >= 0 && shown++ >= letters) return;
        const Sign& sign = signs_[i];
        const Span& span = spans_[sign.span];
        glm::vec4 ink = span.color.value_or(color);
        if (span.color) ink.a *= color.a;
        if (sign.picture) {
          const float height = span.size * kLineHeight * shrink_;
          const glm::vec2 corner = (sign.place + glm::vec2(0, (line.height - span.size * kLineHeight) / 2)) * shrink_;
          const Rect square{corner.x, corner.y, sign.width * shrink_, height};
          if (edge == 0) painter.DrawIcon(*sign.picture, toPixels, square, {.tint = {1, 1, 1, ink.a}});
          continue;
        }
        if (IsBreak(sign.letter)) continue;
        Font& font = span.bold ? painter.bold : painter.regular;
        const auto letter = font.Get(sign.letter, std::max(1, static_cast<int>(std::lround(span.size * home))), edge);
        glm::vec2 pen = place * (sign.place + glm::vec2(0, baseLine));
        if (rests) pen = glm::round(pen);
        const glm::vec2 corner = pen + pixelX * letter.corner.x + pixelY * letter.corner.y;
        const glm::vec2 right = pixelX * letter.patch.size.x, down = pixelY * letter.patch.size.y;
        const glm::vec4 edgeInk(glm::vec3(kOutlineColor), ink.a);
        painter.list.Add(letter.patch, {corner, corner + right, corner + right + down, corner + down},
                         Covering(edge > 0 ? edgeInk : ink));
      }
    }
  };
  if (outline > 0) draw(outline);
  draw(0);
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
