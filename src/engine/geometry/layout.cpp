#include "engine/geometry/layout.h"

#include <climits>

#include "foundation/content/content_node.h"

namespace morvane::engine {

EnumNames NamesOf(Layout::Kind) {
  static constexpr const char* names[] = {"stack", "row", "column", "grid", "scroll"};
  return MakeNames(names);
}

EnumNames NamesOf(Layout::Align) {
  static constexpr const char* names[] = {"left", "center", "right"};
  return MakeNames(names);
}

// "16", or "[16, 8]" for across and down.
struct Pair {
  glm::vec2 value;
  int inherited = INT_MAX;  // how many templates away it was written
  void Serialize(Archive& ar) {
    const ContentNode* const written = ar.Written();
    if (!written) return;
    inherited = written->inherited;
    const auto set = [&](const ContentNode& node, float& to) {
      const std::optional<float> number = ParseNumber<float>(node.word);
      if (number) to = *number;
      if (!number) ar.Mistake("a number is expected, or two as in [16, 8]");
    };
    if (written->IsList() && written->children.size() == 2) {
      set(written->children[0], value.x);
      set(written->children[1], value.y);
    } else {
      set(*written, value.x);
      value.y = value.x;
    }
  }
};

static Pair ReadPair(Archive& ar, const char* name, glm::vec2& value) {
  Pair pair{value};
  ar(name, pair);
  value = pair.value;
  return pair;
}

// A width or height goes before a size, unless it comes from a more distant base.
static void ReadLength(Archive& ar, const char* name, Layout::Length& length, const Pair& size, float ofSize) {
  struct Written {
    Layout::Length length;
    int inherited = INT_MAX;
    void Serialize(Archive& from) {
      if (const ContentNode* node = from.Written()) inherited = node->inherited;
      length.Serialize(from);
    }
  } written{length};
  ar(name, written);
  length = written.length;
  if (size.inherited < written.inherited) length = {Layout::Length::Kind::Points, ofSize};
}

void Layout::Length::Serialize(Archive& ar) {
  const ContentNode* const written = ar.Written();
  if (!written) return;
  if (written->word == "fill") {
    *this = {Kind::Fill, 0};
  } else if (const std::optional<float> number = ParseNumber<float>(written->word)) {
    *this = {Kind::Points, *number};
  } else {
    ar.Mistake("a number of points is expected, or fill");
  }
}

void Layout::Anchor::Serialize(Archive& ar) {
  const ContentNode* const written = ar.Written();
  if (!written) return;
  *this = {true, {0, 0}};
  std::string_view words = written->word;
  while (!words.empty()) {
    const size_t end = words.find(' ');
    const std::string_view word = words.substr(0, end);
    words.remove_prefix(end == std::string_view::npos ? words.size() : end + 1);
    if (word == "left") {
      side.x = -1;
    } else if (word == "right") {
      side.x = 1;
    } else if (word == "top") {
      side.y = -1;
    } else if (word == "bottom") {
      side.y = 1;
    } else if (word != "center") {
      ar.Mistake("a place on the parent is expected, such as top, bottom right or center");
    }
  }
}

void Layout::Serialize(Archive& ar) {
  ar("layout", kind);
  ar("columns", columns);
  ar("gap", gap);
  ReadPair(ar, "pad", pad);
  glm::vec2 points(0);
  const Pair size = ReadPair(ar, "size", points);
  ReadLength(ar, "width", width, size, points.x);
  ReadLength(ar, "height", height, size, points.y);
  ar("grow", grow);
  ar("at", at);
  ReadPair(ar, "margin", margin);
  ar("align", align);
  ar("opacity", opacity);
  ar("turn", turn);
  ar("scale", scale);
}

}  // namespace morvane::engine
