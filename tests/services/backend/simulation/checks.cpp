// What has to hold when the faults have stopped.
#include "simulation.h"

namespace morvane::services {

std::vector<std::string> Simulation::Violations() {
  const GameDatabase end = server_.store.Game(user_).database;
  CheckDevices();
  CheckDeeds(end);
  CheckPurchases(end);
  CheckMessages(end);
  CheckLog();
  return violations_;
}

void Simulation::Require(bool holds, const std::string& otherwise) {
  if (!holds) violations_.push_back(otherwise);
}

// Each ends with the server's state.
void Simulation::CheckDevices() {
  for (const Player& player : players_) {
    const GameDatabase& game = player.device.Db().Live();
    Require(game.user.userId == user_, player.device.name + " has another account");
    Require(server_.Holds(user_, game), player.device.name + " does not have the server's game");
  }
}

// Nothing is lost that was acknowledged. Nothing else is lost unless the player was told, and then it was kept.
void Simulation::CheckDeeds(const GameDatabase& end) {
  for (Player& player : players_) {
    const std::vector<GameDatabase> kept = player.device.KeptGenerations();
    for (const Deed& deed : deeds_) {
      const auto holdsIt = [&deed](const GameDatabase& game) { return game.statistics.tutorial.ContainsId(deed.name); };
      if (deed.device != &player.device || holdsIt(end)) continue;
      ++counts["deeds replaced"];
      Require(deed.state != Deed::State::Acknowledged, deed.name + " was acknowledged, and is lost");
      Require(deed.state != Deed::State::Waits, deed.name + " is lost, and the player was not told");
      Require(std::ranges::any_of(kept, holdsIt), deed.name + " lies in no kept generation");
    }
  }
}

// Each is granted once and confirmed once. What was bought for good is there, and was paid for once.
void Simulation::CheckPurchases(const GameDatabase& end) {
  int32_t sold = 0;
  for (const Player& player : players_) {
    int32_t passes = 0;
    for (const auto& [id, sale] : player.device.sales.all) {
      const bool isPass = sale.productId == "pass";
      (isPass ? passes : sold) += 1;
      Require(sale.confirmations == 1 || (isPass && sale.confirmations > 1),
              id + " was confirmed " + std::to_string(sale.confirmations) + " times");
    }
    Require(passes <= 1, player.device.name + " has paid for " + std::to_string(passes) + " passes");
    Require(passes == 0 || player.device.HasPass(end), "the pass of " + player.device.name + " is lost");
  }
  const int32_t gems = end.inventory.currencies.GetHardCurrency(HardCurrencyType::Gems);
  Require(gems == sold * kGemsOfAPurchase, std::to_string(sold) + " purchases gave " + std::to_string(gems) + " gems");
}

// Each is paid once. A new game has one scroll of its own.
void Simulation::CheckMessages(const GameDatabase& end) {
  for (const std::string& id : gifts_)
    Require(end.statistics.messageIds.ContainsId(id), "gift " + id + " was not paid");
  const int32_t paid = end.inventory.currencies.GetItem(InventoryItemType::SummoningScroll) - 1;
  Require(paid == std::ssize(gifts_),
          std::to_string(gifts_.size()) + " gifts gave " + std::to_string(paid) + " scrolls");
  Require(server_.store.Messages(user_, "", 1).empty(), "the server still lists a gift");
}

void Simulation::CheckLog() {
  Require(!secrets_.empty(), "no secret was seen, so none was looked for");
  for (const std::string& secret : secrets_) Require(log_.find(secret) == log_.npos, "a secret stands in the log");
}

}  // namespace morvane::services
