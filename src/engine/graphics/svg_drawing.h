#pragma once
// An SVG drawing, cut into the pieces that move by themselves.
#include <glm/vec2.hpp>
#include <string>
#include <string_view>
#include <vector>

#include "engine/geometry/rect.h"

namespace morvane::engine {

struct Drawing {
  // A group with `data-joint` turns about that point. What is within it moves along.
  struct Joint {
    std::string name;
    glm::vec2 place{0};
    int outer = -1;
  };
  // What is drawn between two turns of the joints, in the file's order.
  struct Piece {
    int joint = -1;
    std::string shapes;
  };

  glm::vec2 size{0};     // in units; none when the file is no drawing
  bool isPanel = false;  // marked with data-stretch="thirds": its corners keep their size while the rest stretches
  std::string definitions;
  std::vector<Joint> joints;  // outer ones before those within them
  std::vector<Piece> pieces;

  // An SVG text that shows a part of the drawing in so many pixels.
  static constexpr int kAllPieces = -1;
  std::string Show(int piece, const Rect& part, glm::ivec2 pixels) const;
};

Drawing ReadDrawing(std::string_view svg);

// What would be missing or wrong on the screen, a sentence for each.
std::vector<std::string> MistakesInDrawing(std::string_view svg);

}  // namespace morvane::engine
