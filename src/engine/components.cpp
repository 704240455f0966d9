#include "engine/components.h"

#include "engine/burst.h"
#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/ground.h"
#include "engine/group.h"
#include "engine/label.h"
#include "engine/lamplight.h"
#include "engine/selectable.h"
#include "engine/slider.h"
#include "engine/sprite.h"

namespace morvane::engine {

// A spot in the world, for what stands there or goes there.
class PlaceMark final : public Component {};

ComponentClasses EngineComponents() {
  static const ComponentClass classes[] = {
      ComponentClassOf<Canvas, Widget>("Canvas"),
      ComponentClassOf<Box, Widget>("Box"),
      ComponentClassOf<Image, Widget>("Image"),
      ComponentClassOf<Label, Widget>("Label"),
      ComponentClassOf<Selectable, Image, Widget>("Selectable"),
      ComponentClassOf<Slider, Widget>("Slider"),
      ComponentClassOf<Burst, Widget>("Burst"),
      ComponentClassOf<Group>("Group"),
      ComponentClassOf<Camera>("Camera"),
      ComponentClassOf<PlaceMark>("Place"),
      ComponentClassOf<Sprite, Scenery>("Sprite"),
      ComponentClassOf<Ground, Scenery>("Ground"),
      ComponentClassOf<Lamplight, Scenery>("Lamplight"),
      ComponentClassOf<WorldBurst, Scenery>("WorldBurst"),
  };
  return classes;
}

}  // namespace morvane::engine
