#pragma once
// The dungeon in which the player is, from the start of the main scene to its end. Pays for the time away, and sees to
// it that nothing earned is lost.
//
//   ActiveDelvehold delvehold(game, InTurn(game.heroes));
//   if (!delvehold.LoadDungeon(dungeon)) return;              // could not be stored: the old one stays
//   ...                                                       // its scene loads
//   delvehold.OnSceneLoaded();
//   if (const auto* income = delvehold.HandleOfflineTime(true)) ShowPopup(*income);   // else it is paid already
//   ...
//   delvehold.GrantOfflineIncome(watchedVideo);               // however the popup was closed
#include <memory>

#include "foundation/base/signal.h"
#include "rules/dungeon/economy/live_dungeon.h"
#include "rules/dungeon/economy/time_away.h"
#include "rules/dungeon/game_rules.h"

namespace morvane::rules {

class ActiveDelvehold : public One<ActiveDelvehold> {
 public:
  ActiveDelvehold(GameRules& game, NextIdleHero nextHero);
  ~ActiveDelvehold();  // saves

  Dungeon* Current() const { return current_; }      // null before the first one
  LiveDungeon* Live() const { return live_.get(); }  // null while its scene is loading

  // ---- the way into a dungeon
  // Saves the one before, and opens the new one if it has to. False when that could not be stored: nothing changes.
  // Else the crystals rest, and nothing is saved, until the time away is handled.
  [[nodiscard]] bool LoadDungeon(Dungeon& next);
  void OnSceneLoaded();

  using OfflineIncome = rules::OfflineIncome;
  // Every arrival comes here, whatever road it took. Pays at once and answers null, or answers what to ask the player:
  // he may double it. While he is asked, nothing more is asked. If he leaves or is silent for minutes he gets it once,
  // and may still double it. `mayAsk` is false when something else waits for him, such as a tutorial.
  const OfflineIncome* HandleOfflineTime(bool mayAsk);
  // What he is asked about, or null. It grows when he leaves again before he answers.
  const OfflineIncome* AskedIncome() const { return away_.Asked() ? &*away_.Asked() : nullptr; }
  void GrantOfflineIncome(bool isDoubled);  // the second call does nothing
  // For his cash counter: without the income that he is still asked about, even when it is paid already.
  double ShownCash() const;

  // ---- while the player is there
  void Update(float seconds);  // once a frame
  // Before a battle is prepared, on pause and at the end of the game. False when it was refused.
  bool ForceSave();
  // After a pause, which is paid like any time away, unless he watched a video: see `HandleOfflineTime`.
  const OfflineIncome* OnResume(bool mayAsk);

  // ---- all of the dungeon is done
  Signal<> Finished;               // once for each dungeon that is loaded
  Signal<> FinishedDuringRuntime;  // after that, when it happens before the player's eyes
  bool IsFinished() const { return isFinished_; }

 private:
  bool Pay();
  void CheckIfFinished(bool afterLoad);

  GameRules& game_;
  const NextIdleHero nextHero_;
  Dungeon* current_ = nullptr;
  std::unique_ptr<LiveDungeon> live_;
  TimeAway away_;
  float sinceSave_ = 0, sinceQuestion_ = 0;
  bool isFinished_ = false;
  Connection restore_;
  Connection milestoneReached_;
  Connection questClaimed_;
  Connection boostChanged_;
};

// The dungeon in which the player is, or null.
inline Dungeon* CurrentDungeon() {
  return ActiveDelvehold::Instance() ? ActiveDelvehold::Instance()->Current() : nullptr;
}

}  // namespace morvane::rules
