#pragma once
// What cash makes better, level by level: an area, the wisps, the fountain.
//
// A tap is paid at once. The taps of about a second are stored together, and until then their price is not taken from
// what is stored either: whenever the game ends, the player has the cash or the level.
#include <string>

#include "foundation/content/curve.h"
#include "gamestate/database/remembered.h"
#include "rules/dungeon/config/milestones.h"

namespace morvane::rules {

class Dungeon;

// An upgrade has reached a milestone, which is also one more star on the adventure map.
struct MilestoneReachedMessage {};

class Upgradable {
 public:
  Upgradable(const Upgradable&) = delete;
  Upgradable& operator=(const Upgradable&) = delete;

  Dungeon& dungeon;

  int32_t Level() const;  // from 1 on, with the taps that are not stored yet
  virtual int32_t MaxLevel() const = 0;
  virtual const MilestoneAsset& Milestones() const = 0;
  double GetCost(int32_t level) const;             // from that level to the next
  double GetAccumulatedCost(int32_t level) const;  // from the first level to that one

  bool IsMaxed() const { return Level() == MaxLevel(); }
  bool CanUpgrade(int32_t level) const;
  bool CanUpgrade() const { return CanUpgrade(Level()); }
  // One tap. Says whether it happened.
  bool TriggerUpgrade();
  // Stores the taps, at the latest when their screen closes. False when they were refused: then they go on waiting.
  bool ForceApply();

  // What comes next: a milestone, or the highest level when none is left.
  struct Goal {
    int32_t level = 0;
    float progress = 1;       // from the last milestone up to it, 0 to 1
    float tapsPerSecond = 6;  // while the button is held
  };
  Goal GetGoal() const;

 protected:
  struct Taps {
    double cost = 0;
    int32_t level = 0;
    int32_t count = 0;
  };
  explicit Upgradable(Dungeon& owner) : dungeon(owner) {}
  ~Upgradable() = default;

  virtual int32_t StoredLevel() const = 0;
  virtual Transaction Store(const Taps& taps, double balance) const = 0;
  virtual std::string MilestoneEvent() const = 0;  // for telemetry, followed by the level
  // The server may change both.
  virtual const BalancingBaseFn& CostFn() const = 0;
  virtual double CostFactor() const = 0;

 private:
  struct Price {
    const BalancingBaseFn* curve = nullptr;
    double factor = 1;
    double completedFactor = 1;
  };
  friend class Dungeon;
  bool HasTaps() const { return taps_.count > 0; }

  Taps taps_;               // that are not stored yet
  double storedAt_ = -1e9;  // by the steady clock
  Remembered<Price> price_;
};

}  // namespace morvane::rules
