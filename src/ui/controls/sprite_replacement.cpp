#include "ui/controls/sprite_replacement.h"

#include "engine/scene/scene_object.h"
#include "engine/widgets/image.h"

namespace morvane::ui {

PictureRef SpriteReplacementConfig::Sprite() const {
  for (const SpriteReplacement& replacement : spriteReplacements) {
    if (replacement.condition.Evaluate()) return replacement.sprite;
  }
  return defaultSprite;
}

void SpriteReplacementConfig::SpriteReplacement::Serialize(Archive& ar) {
  ar("condition", condition);
  ar("sprite", sprite);
}

void SpriteReplacementConfig::Serialize(Archive& ar) {
  ar("spriteReplacements", spriteReplacements);
  ar("defaultSprite", defaultSprite);
}

void SpriteReplacement::Replace() {
  Image* image = Object().Get<Image>();
  if (image && spriteReplacementConfig_) image->sprite = spriteReplacementConfig_->Sprite();
}

}  // namespace morvane::ui
