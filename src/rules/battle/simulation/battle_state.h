#pragma once
// Who fights, and since when.
#include <vector>

#include "rules/battle/simulation/battle_entity.h"

namespace morvane::rules {

class BattleState {
 public:
  // for (BattleEntity& entity : state.Entities()): everybody, the dead too, in the order in which they came. Those who
  // come while the loop runs are not in it.
  class Range {
   public:
    explicit Range(const std::vector<EntityRef>& slots) : slots_(slots), end_(slots.size()) { SkipGaps(); }
    const Range& begin() const { return *this; }
    std::nullptr_t end() const { return nullptr; }
    BattleEntity& operator*() const { return *slots_[at_]; }
    bool operator!=(std::nullptr_t) const { return at_ < end_; }
    Range& operator++() {
      ++at_;
      SkipGaps();
      return *this;
    }

   private:
    void SkipGaps() {
      while (at_ < end_ && !slots_[at_]) ++at_;
    }
    const std::vector<EntityRef>& slots_;
    size_t at_ = 0;
    size_t end_;
  };

  double Time() const { return time_; }
  Range Entities() const { return Range(slots_); }
  BattleEntity* GetEntity(EntityId id) const;  // null when there is none
  // What both sides carry into their next battle. Helpers, and enemies whom nobody meets again, have no stored id.
  std::vector<HeroStateData> HeroStates() const;

 private:
  friend class BattleSimulation;
  double time_ = 0;
  std::vector<EntityRef> slots_;  // empty where somebody was removed; the next one takes the place emptied last
  std::vector<size_t> gaps_;
};

}  // namespace morvane::rules
