#include "ui/sprite_replacement.h"

#include "engine/image.h"
#include "engine/scene_object.h"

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
