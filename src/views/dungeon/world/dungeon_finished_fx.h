#pragma once
// The great moment: all of a dungeon is done, and it raises the income of the others.
#include "ui/controls/localizable_text.h"
#include "ui/effects/effect.h"

namespace morvane::views {

class DungeonFinishedFx final : public FullScreenFX {
 public:
  // The old bonus gives way to the new one when the animation says "newMultiplier". Both are shares, and only shown
  // when another dungeon gains from them.
  void Show(const std::string& dungeon, double oldBonus, double newBonus, bool isOfUse);
  void Serialize(Archive& ar) override;

 private:
  void OnPooledInit() override;
  void ShowBonus(double bonus, Color color);

  Part<LocalizableText> dungeonName_, multiplier_;
  Part<SceneObject> bonus_;
  AudioClipWithVolumeConfig audio_;
  Color newMultiplierColor_;
  double newBonus_ = 0;
  Connection event_;
};

}  // namespace morvane::views
