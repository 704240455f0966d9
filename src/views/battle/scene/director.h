#pragma once
// Drives the simulation of one battle: its clock and its limit, one wave after the other, and the end. It knows no
// scene.
//
//   director.AddWave(enemies);
//   director.CreateSimulation(seed, heroes, states).isAutoBattle = true;
//   director.Start();
//   director.Update(frameTime);                               // every frame
#include <memory>
#include <optional>
#include <vector>

#include "foundation/base/signal.h"
#include "rules/battle/simulation/battle_simulation.h"

namespace morvane::views {

class BattleDirector {
 public:
  enum class Finished { None, Team0, Team1, TimeOut };  // who is left: the player's team, or the enemies
  // The clock runs while nothing holds it. Only the sandbox takes the end back.
  enum class Hold : uint8_t { PlayerPause = 1, BossIntro = 2, Ended = 4 };
  using Wave = std::vector<EntityRef>;

  explicit BattleDirector(const BattleTables& tables) : tables_(tables) {}

  Signal<const BattleMessage&> Message;  // everything that happens, in its order
  Signal<BattleEntity*> WaveEntered;     // with its boss, or null
  Signal<Finished> BattleFinished;       // once

  // ---- before the fight
  void AddWave(Wave wave);
  void SetTimeLimit(float seconds) { maxSimulationTime_ = seconds; }
  // -1 draws a seed. Heroes who are dead in the stored states do not come.
  BattleSimulation& CreateSimulation(int32_t seed, const Wave& heroes, std::vector<HeroStateData> states);
  void Start();

  // ---- the fight
  void Update(float seconds);
  void Set(Hold hold, bool on);
  bool IsHeldBy(Hold hold) const { return holds_ & static_cast<uint8_t>(hold); }
  double Time() const { return double{simulationTime_}; }  // in seconds, from the first step on
  bool IsTimeRunning() const { return simulation_ && !holds_; }
  void SetSpeedUp(bool enabled);
  bool IsSpeedUp() const { return isSpeedUp_; }
  bool WasSpeedUp() const { return wasSpeedUp_; }  // at any time

  BattleSimulation* Simulation() const { return simulation_.get(); }  // null before the fight
  const std::vector<Wave>& Waves() const { return waveList_; }
  int32_t CurrentWaveIndex() const { return static_cast<int32_t>(currentWave_); }  // of the next one
  const Wave* NextWave() const { return currentWave_ < waveList_.size() ? &waveList_[currentWave_] : nullptr; }
  bool IsBossBattle() const;
  std::optional<float> RemainingTime() const;  // none without a limit
  std::vector<BattleEntity*> GetCurrentEnemies() const;

 private:
  void OnOneTeamLeft(int32_t team);
  void SpawnNextWave();
  void End(Finished how);

  const BattleTables& tables_;
  std::unique_ptr<BattleSimulation> simulation_;
  std::vector<HeroStateData> states_;
  std::vector<Wave> waveList_;
  size_t currentWave_ = 0;
  float simulationTime_ = 0;  // that the simulation was asked to reach
  float maxSimulationTime_ = 0;
  uint8_t holds_ = 0;
  bool isSpeedUp_ = false;
  bool wasSpeedUp_ = false;
};

}  // namespace morvane::views
