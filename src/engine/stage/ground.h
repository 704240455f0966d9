#pragma once
// A picture that is drawn from above and lies flat on the ground: paths, floors, the ground itself.
#include "engine/stage/scenery.h"

namespace morvane::engine {

class Ground : public Scenery {
 public:
  PictureRef sprite;
  bool cardboard = false;   // a floor of its own: it has an edge and a shadow
  bool onFloor = false;     // a mark that lies on such a floor
  glm::ivec2 repeat{1, 1};  // side by side, without a seam

  bool IsIn(Pass pass) const override {
    return pass == (cardboard ? Pass::Floor : onFloor ? Pass::Shadow : Pass::Ground);
  }
  void Draw(const Sight& sight, const Seen& seen, Pass pass) const override;
  void Serialize(Archive& ar) override;

 private:
  void DrawField(const Sight& sight, const Seen& seen, glm::vec2 size) const;
  void DrawEdge(const Sight& sight, const Seen& seen, glm::vec2 size) const;
  void DrawPiece(const Sight& sight, const Seen& seen, glm::vec2 size) const;
};

}  // namespace morvane::engine
