#pragma once
// What holds for an object and all below it, in the world as in the interface.
#include <glm/vec4.hpp>

#include "engine/graphics/painter.h"
#include "engine/scene/component.h"
#include "foundation/base/color.h"

namespace morvane::engine {

class Group : public Component {
 public:
  Color color;  // tints everything
  float opacity = 1;
  float grey = 0;               // 1 takes all colour away
  glm::vec4 flash{1, 1, 1, 0};  // a colour, and how far it covers everything

  // For the interface. A group that is not interactable shows its buttons as disabled; one that does not block lets
  // taps through to what lies below.
  bool interactable = true;
  bool blocksTaps = true;

  Look Over(const Look& above) const;  // the look of what is below this group

  void Serialize(Archive& ar) override;
};

}  // namespace morvane::engine
