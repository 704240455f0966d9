#include "engine/components.h"

#include "engine/animator.h"
#include "engine/audio_source.h"
#include "engine/burst.h"
#include "engine/camera.h"
#include "engine/canvas.h"
#include "engine/ground.h"
#include "engine/group.h"
#include "engine/label.h"
#include "engine/lamplight.h"
#include "engine/scroll_view.h"
#include "engine/selectable.h"
#include "engine/slider.h"
#include "engine/solid.h"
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
