#pragma once
// The dungeon in which the player is, from the start of the main scene to its end. Pays for the time away, and sees to
// it that nothing earned is lost.
//
//   if (!delvehold.LoadDungeon(dungeon)) return;              // it could not be stored: the old one stays
//   ...                                                       // its scene loads
//   delvehold.OnSceneLoaded();
//   if (const auto* income = delvehold.HandleOfflineTime(true)) ShowPopup(*income);   // else it is paid already
//   ...
//   delvehold.GrantOfflineIncome(watchedVideo);               // however the popup was closed
#include <optional>

#include "foundation/signal.h"
#include "rules/dungeon/dungeons.h"
#include "rules/dungeon/live_dungeon.h"

namespace morvane::rules {

class ActiveDelvehold : public One<ActiveDelvehold> {
 public:
  ActiveDelvehold(Dungeons& dungeons, NextIdleHero nextHero);
  ~ActiveDelvehold();

  Dungeon* Current() const { return current_; }                     // null before the first one
  LiveDungeon* Live() const { return live_.get(); }                 // null while its scene is loading
  bool IsLoaded() const { return live_ != nullptr; }

  // ---- the way into a dungeon
  // Saves the one before, and opens the new one if it has to. From here on its crystals rest, and nothing is saved,
  // until the time away is handled. False when something could not be stored: then nothing changes.
  [[nodiscard]] bool LoadDungeon(Dungeon& next);
  void OnSceneLoaded();

  struct OfflineIncome {
    TimeSpan idleTime;
    TimeSpan maxIdleTime;
    double reward = 0;
  };
  // Every arrival ends with this, whatever road it took, and so does the end of a pause. Pays at once, or answers what
  // the player is to be asked about: whether he wants to double it.
  const OfflineIncome* HandleOfflineTime(bool mayAsk);
  void GrantOfflineIncome(bool doubled);  // the second call does nothing

  // ---- while the player is there
  void Update(float seconds);  // once a frame; saves every 15 seconds
  // Before every battle, every other scene, a pause and the end. False when it was refused.
  bool ForceSave();
  void OnPause();
  const OfflineIncome* OnResume();

  // ---- the dungeon is finished
  Signal<> Finished;               // once for each dungeon that is loaded
  Signal<> FinishedDuringRuntime;  // after that one, when it happens before the player's eyes
  bool IsFinished() const { return isFinished_; }

 private:
  enum class Away : uint8_t { Unpaid, Asking, Paid };

  void CheckIfFinished(bool afterLoad);
  bool Pay(double reward);

  Dungeons& dungeons_;
  const NextIdleHero nextHero_;
  Dungeon* current_ = nullptr;
  std::unique_ptr<LiveDungeon> live_;
  Away away_ = Away::Unpaid;
  OfflineIncome income_;
  DateTime pausedAt_;
  float sinceSave_ = 0;
  bool isFinished_ = false;
  Connection milestoneReached_;
  Connection questClaimed_;
};

}  // namespace morvane::rules
