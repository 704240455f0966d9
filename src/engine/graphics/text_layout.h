#pragma once
// Where the letters of a text stand. Designers and code mark words in it:
//
//   <sprite=cash>  a small picture; <sprite> alone is the one that the code gives
//   <size=-4>Max</size>  <size=80%>  <color=#ffd36aff>  <b>  <link=https://...>terms</link>
#include <glm/vec2.hpp>
#include <glm/vec4.hpp>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/layout.h"
#include "engine/graphics/line_starts.h"
#include "foundation/content/asset.h"

namespace morvane::engine {

class Painter;
struct Affine;

struct TextStyle {
  float size = 18;  // points
  bool bold = false;
  Layout::Align align = Layout::Align::Left;
  float outline = 0;  // points, for texts over the world
  bool operator==(const TextStyle&) const = default;
};

class TextLayout {
 public:
  // Does nothing when all of it is as before.
  void Set(Painter& painter, std::string_view marked, const TextStyle& style, const Picture* icon = nullptr);

  // In points. A text is as wide as its longest line, and wraps where its box ends.
  float Width() const { return naturalWidth_; }
  float LongestWord() const { return longestWord_; }
  float HeightFor(float width);

  // `toPixels` leads from the text's corner and points to the screen. A word that is too long makes the text smaller.
  // `letters` is how many are shown; below 0 all are.
  void Draw(Painter& painter, const Affine& toPixels, float width, glm::vec4 color, int letters = -1);

  int Letters() const { return static_cast<int>(signs_.size()); }
  // The link under a point of the text, "" when there is none.
  std::string_view LinkAt(glm::vec2 point) const;

 private:
  struct Span {
    float size = 0;
    bool bold = false;
    std::optional<glm::vec4> color;
    int link = -1;
  };
  struct Sign {
    char32_t letter;
    const Picture* picture;  // instead of a letter
    int span;
    float width;
    float kerning;  // to the one before
    LineStart start = LineStart::Never;
    glm::vec2 place{0};  // in points: where the pen begins a letter, or the corner of a picture
    bool BeginsWord() const { return start != LineStart::Never; }
  };
  struct Line {
    int first, end;
    float width, height;
  };
  struct Mark;
  struct OpenMark {
    std::string_view name;
    int spanAround;  // goes on after it
  };
  void Read(Painter& painter, std::string_view marked, const Picture* icon);
  // False when it is no such mark.
  bool Begin(const Mark& mark, std::vector<OpenMark>& open, int& span);
  bool End(const Mark& mark, std::vector<OpenMark>& open, int& span);
  void FindWords();
  void Measure(Painter& painter);
  void Wrap(float width);
  int After(const Line& line) const;  // where the next one begins
  int CountLines(int first, float room) const;
  Line TakeLine(int first, float room, bool endsPhrase) const;
  float HeightOf(const Sign& sign) const;  // of a line that holds only this
  void PlaceSigns(float width);
  glm::vec4 InkOf(const Sign& sign, glm::vec4 color) const;
  void DrawPicture(Painter& painter, const Affine& toPixels, const Sign& sign, glm::vec4 color) const;
  void DrawLetter(Painter& painter, const Affine& toPixels, const Sign& sign, glm::vec4 color, int outline) const;

  std::string marked_;
  const Picture* icon_ = nullptr;
  TextStyle style_;
  std::vector<Span> spans_;
  std::vector<std::string> links_;
  std::vector<Sign> signs_;
  std::vector<Line> lines_;
  float capitalHeight_ = 0;  // for letters of size 1
  float naturalWidth_ = 0;
  float longestWord_ = 0;
  bool hasPhrases_ = false;  // whether lines could also begin within a phrase
  float wrappedFor_ = -1;
  float shrink_ = 1;  // to fit a word that is longer than its box
  float height_ = 0;
};

}  // namespace morvane::engine
