#pragma once
// Sends bubbles of some kinds into the dungeon, one at a time: the chest alone, the three boosts, or the slime, whose
// two kinds share one rhythm.
//
//   AdBubbleSource boosts(game, schedules, {FastBattle, MoreWisps, FastConversion});
//   boosts.Update(hasVideo);
//   if (const AdBubbleConfig* bubble = boosts.Live()) ...
#include <vector>

#include "rules/dungeon/game_rules.h"
#include "rules/shop/videos/ad_scheduler.h"

namespace morvane::rules {

class AdBubbleSource {
 public:
  AdBubbleSource(GameRules& game, AdScheduleManager& schedules, const std::vector<AdBubbleType>& kinds);
  ~AdBubbleSource();  // what is shown comes back with the next scene
  AdBubbleSource(const AdBubbleSource&) = delete;
  AdBubbleSource& operator=(const AdBubbleSource&) = delete;

  void Update(bool canWatch);                           // once a frame
  const AdBubbleConfig* Live() const { return live_; }  // null while there is none
  // The player has said yes or no, perhaps when the bubble had already gone.
  void Answered(const AdBubbleConfig& bubble);
  void ExtendSchedule(TimeSpan pause);

 private:
  struct Row {
    AdScheduler& scheduler;
    const AdBubbleConfig& bubble;
    bool Sends(const AdBubbleConfig* other) const;
  };
  void Tick(const Row& row, bool canWatch);
  const AdBubbleConfig* Draw(AdBubbleType kind) const;
  bool IsBoostActive(const AdBubbleConfig& bubble) const;
  bool CanShow(const AdBubbleConfig& bubble) const;
  bool ShouldCancel(const AdBubbleConfig& bubble) const;

  GameRules& game_;
  const AdConfig& config_;
  std::vector<Row> rows_;
  const AdBubbleConfig* live_ = nullptr;
};

}  // namespace morvane::rules
