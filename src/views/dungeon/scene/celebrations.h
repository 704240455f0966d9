#pragma once
// What the main scene makes of good news: the star of a milestone, and a dungeon that is finished.
#include "ui/effects/reward_flight.h"
#include "views/dungeon/world/dungeon_finished_fx.h"

namespace morvane::views {

// Each milestone is a star, which flies to the button of the adventure map.
class AdventureStarEffectTrigger final : public Component {
 public:
  void Serialize(Archive& ar) override;

 private:
  void Awake() override;
  void FlyStar() const;
  TemplateRef<BezierRewardFx> starBezierRewardFx_;
  PictureRef star_;
};

// The bars make room for the news.
class FinishCelebration final : public Component {
 public:
  void Serialize(Archive& ar) override { ar("dungeonFinishedFx", dungeonFinishedFx_); }

 private:
  void Start() override;
  void Celebrate();
  void MakeRoom(bool room);
  TemplateRef<DungeonFinishedFx> dungeonFinishedFx_;
  bool needsRoom_ = false;
};

}  // namespace morvane::views
