#pragma once
// What the studio can do for a player by message: give rewards, set heroes, or hand the device another account.
//
// A message stores a list of `AdminCommand`s. One that this game does not know makes the whole list unreadable: what
// follows it cannot be found. A newer game can still read it.
#include <string>
#include <variant>
#include <vector>

#include "gamestate/rewards/reward_config.h"
#include "gamestate/transactions/progress.h"

namespace morvane::gamestate {

// Each command can say what is wrong with it, for whoever writes a message. `IsValid` is false when there is any error,
// also an earlier one.
template <bool WithGems>
struct GiveReward {
  std::vector<ItemReward> items;
  std::vector<CurrencyReward> currencies;
  std::vector<HardCurrencyReward> hardCurrencies;

  RewardsContainer CreateRewardsContainer(const GameDatabase& db) const;
  bool IsValid(std::vector<std::string>& errors) const;
  void Serialize(Archive& ar) {
    ar("items", items);
    ar("currencies", currencies);
    if (WithGems) ar("hardCurrencies", hardCurrencies);
  }
};
using GiveRewardCmd = GiveReward<false>;
using GiveRewardCmd_v2 = GiveReward<true>;

struct SetHeroCommand {
  HeroData hero;

  bool IsValid(std::vector<std::string>& errors) const { return errors.empty(); }
  void Serialize(Archive& ar) { hero.Serialize(ar); }
};

struct ExchangeUserCmd {
  std::string environment;
  std::string userId;
  std::string password;

  bool IsValid(std::vector<std::string>& errors) const;
  void Serialize(Archive& ar) {
    ar("environment", environment);
    ar("userId", userId);
    ar("password", password);
  }
};

struct AdminCommand {
  std::variant<GiveRewardCmd, GiveRewardCmd_v2, SetHeroCommand, ExchangeUserCmd> command;

  std::string_view Id() const;
  std::string_view Name() const;
  static std::string_view NameOf(std::string_view id);
  void Serialize(Archive& ar);
};

// What the message does to the game when it is closed. Of several rewards only the last one counts.
AdminMessageTransaction_v2 ToTransaction(const std::string& messageId, const std::vector<AdminCommand>& commands,
                                         const GameDatabase& db);

}  // namespace morvane::gamestate
