#pragma once
// Keeps what was computed from the player's game until the game changes.
//
//   Remembered<std::vector<HeroRef>> order_;
//   const std::vector<HeroRef>& order = order_.Get(db, [&] { return SortHeroes(db.Live()); });
#include <optional>

#include "gamestate/transaction_db_manager.h"

namespace morvane::gamestate {

template <class T>
class Remembered {
 public:
  // The answer holds until the next call after a change.
  template <class Compute>
  const T& Get(const TransactionDBManager& db, Compute compute) const {
    if (!value_ || revision_ != db.Revision()) {
      value_.emplace(compute());
      revision_ = db.Revision();
    }
    return *value_;
  }

 private:
  mutable std::optional<T> value_;
  mutable uint64_t revision_ = 0;
};

}  // namespace morvane::gamestate
