#include "engine/classes.h"

#include "engine/animation/animator.h"
#include "engine/scene/group.h"
#include "engine/sound/audio_source.h"
#include "engine/stage/burst.h"
#include "engine/stage/camera.h"
#include "engine/stage/ground.h"
#include "engine/stage/lamplight.h"
#include "engine/stage/solid.h"
#include "engine/stage/sprite.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/label.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/selectable.h"
#include "engine/widgets/slider.h"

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
      ComponentClassOf<ScrollView>("ScrollView"),
      ComponentClassOf<Group>("Group"),
      ComponentClassOf<Animator>("Animator"),
      ComponentClassOf<AudioSource>("AudioSource"),
      ComponentClassOf<Camera>("Camera"),
      ComponentClassOf<PlaceMark>("Place"),
      ComponentClassOf<Solid>("Solid"),
      ComponentClassOf<Sprite, Scenery>("Sprite"),
      ComponentClassOf<Ground, Scenery>("Ground"),
      ComponentClassOf<Lamplight, Scenery>("Lamplight"),
      ComponentClassOf<WorldBurst, Scenery>("WorldBurst"),
  };
  return classes;
}

AssetClasses EngineAssets() {
  static const AssetClass classes[] = {AssetClassOf<Animation>("Animator")};
  return classes;
}

}  // namespace morvane::engine
