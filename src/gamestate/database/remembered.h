#pragma once
// Keeps what was computed from the player's game until the game changes.
//
//   Remembered<std::vector<HeroRef>> order_;
//   const std::vector<HeroRef>& order = order_.Get(db, [&] { return SortHeroes(db.Live()); });
//
// `Get` takes whatever has a `Revision()`: the database, or rules whose answers depend on more than the database.
#include <optional>

#include "gamestate/database/transaction_db_manager.h"

namespace morvane::gamestate {

template <class T>
class Remembered {
 public:
  // The answer holds until the next call after a change.
  template <class Game, class Compute>
  const T& Get(const Game& game, Compute compute) const {
    const uint64_t revision = game.Revision();
    if (!value_ || revision_ != revision) {
      value_.emplace(compute());
      revision_ = revision;
    }
    return *value_;
  }

 private:
  mutable std::optional<T> value_;
  mutable uint64_t revision_ = 0;
};

}  // namespace morvane::gamestate
