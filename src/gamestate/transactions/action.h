#pragma once
// What the actions have in common. How to write one stands in gamestate/transaction.h.
#include "gamestate/records/game_database.h"
#include "gamestate/transaction.h"

namespace morvane::gamestate {

// A bundle that the transaction shares with the screen that shows it: what is added to it before it is applied is seen
// by both. Never null.
template <class T>
class Shared {
 public:
  Shared() : Shared(T()) {}
  Shared(T bundle) : bundle_(std::make_shared<T>(std::move(bundle))) {}
  Shared(std::shared_ptr<T> bundle) : bundle_(bundle ? std::move(bundle) : std::make_shared<T>()) {}

  T* operator->() const { return bundle_.get(); }
  T& operator*() const { return *bundle_; }
  void Serialize(Archive& ar) { bundle_->Serialize(ar); }

 private:
  std::shared_ptr<T> bundle_;
};

// Damaged entries may hold any number, and must not stop the game.
inline void CountOneMore(int32_t& count) { count += count < INT32_MAX; }

inline void UseGems(GameDatabase& db, int32_t amount) {
  db.inventory.currencies.UseHardCurrency(HardCurrencyType::Gems, amount);
}

// Draws that make up for bad luck: a lucky one ends its streak, an unlucky one makes the next more likely to hit.
inline void UpdateRandomStates(GameDatabase& db, const std::vector<std::string>& lucky,
                               const std::vector<std::string>& unlucky) {
  for (const std::string& id : lucky) db.statistics.random.GetState(id).Reset();
  for (const std::string& id : unlucky) db.statistics.random.GetState(id).Increase();
}

// A stored formation names a hero for each slot, or "<Empty>".
inline std::vector<std::string> MarkEmptySlots(std::vector<std::string> formation) {
  std::ranges::replace(formation, "", "<Empty>");
  return formation;
}

}  // namespace morvane::gamestate
