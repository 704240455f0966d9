#pragma once
// A picture that depends on conditions: a season, a feature that is switched on.
#include <vector>

#include "engine/scene/component.h"
#include "foundation/flow/condition.h"

namespace morvane::ui {

struct SpriteReplacementConfig final : Asset {
  struct SpriteReplacement {
    ConditionList condition;
    PictureRef sprite;
    void Serialize(Archive& ar);
  };
  std::vector<SpriteReplacement> spriteReplacements;
  PictureRef defaultSprite;

  PictureRef Sprite() const;  // the first whose conditions hold
  void Serialize(Archive& ar) override;
};

// Gives it to the image that it is put on.
class SpriteReplacement final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("spriteReplacementConfig", spriteReplacementConfig_); }

 private:
  void Awake() override { Replace(); }
  void Start() override { Replace(); }
  void Replace();
  AssetRef<SpriteReplacementConfig> spriteReplacementConfig_;
};

}  // namespace morvane::ui
