#pragma once
// How designers place a part of the interface. All lengths are points, of which the stage is 540 wide.
#include <glm/vec2.hpp>

#include "foundation/storage/archive.h"

namespace morvane::engine {

struct Layout {
  // How its parts stand. In a stack they lie on top of each other, and each fills it.
  enum class Kind : uint8_t { Stack, Row, Column, Grid, Scroll };
  Kind kind = Kind::Stack;
  int columns = 1;  // of a grid
  float gap = 0;
  glm::vec2 pad{0};

  // A width or height. Without one a part is as large as what it holds, and in a column as wide as the column.
  struct Length {
    enum class Kind : uint8_t { Own, Points, Fill };
    Kind kind = Kind::Own;
    float points = 0;
    void Serialize(Archive& ar);
  };
  Length width, height;
  float grow = 0;  // its share of the room that is left over

  // Takes a part out of the order, to a place on its parent: -1 is left or top, 0 the middle, 1 right or bottom.
  struct Anchor {
    bool isSet = false;
    glm::ivec2 side{0};
    void Serialize(Archive& ar);
  };
  Anchor at;
  glm::vec2 margin{0};  // how far from there

  enum class Align : uint8_t { Left, Center, Right };
  Align align = Align::Left;  // where parts stand that do not fill their row or column

  float opacity = 1;
  float turn = 0;  // degrees, clockwise
  float scale = 1;

  void Serialize(Archive& ar);
};
// How far to the right something begins that leaves `spare` of its place free.
inline float Indent(Layout::Align align, float spare) {
  return align == Layout::Align::Left ? 0 : align == Layout::Align::Center ? spare / 2 : spare;
}
EnumNames NamesOf(Layout::Kind);
EnumNames NamesOf(Layout::Align);

}  // namespace morvane::engine
