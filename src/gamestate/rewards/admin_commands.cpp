/*
 * Converts the commands of a studio message to and from their stored form, and folds them into one
 * transaction. `AdminCommand::Serialize` puts an id before the fields; on reading, that id selects
 * the variant alternative whose own `Serialize` takes the rest. Ids, names and empty commands are
 * found by the variant's index, so their tables must keep its order.
 */
#include "gamestate/rewards/admin_commands.h"

#include <algorithm>

#include "foundation/base/log.h"

namespace morvane::gamestate {

// In the order of the variant.
struct CommandType {
  std::string_view id;
  std::string_view name;
};
// A new command needs a row here, an alternative in the variant and an entry in `kEmpty`, all at
// the same position. The ids are stored with the commands, so a changed one no longer finds its
// old entries.
static constexpr CommandType kTypes[] = {
    {"13B70798-7168-452B-8C30-3DF221D48FA7", "Reward Command"},
    {"8550FEFC-8D35-4C79-A7C9-4699BA3C8DBB", "Reward Command V2"},
    {"FD894DE5-BCDA-4174-BB3B-0262AF8EA346", "Set Hero Command"},
    {"FEC13122-8B10-4A5B-B415-099EE2524428", "Exchange User Cmd"},
};
using AnyCommand = decltype(AdminCommand::command);
static_assert(std::size(kTypes) == std::variant_size_v<AnyCommand>);
static_assert(std::ranges::all_of(kTypes, [](const CommandType& type) {
  return std::ranges::count(kTypes, type.id, &CommandType::id) == 1;
}));

std::string_view AdminCommand::Id() const { return kTypes[command.index()].id; }
std::string_view AdminCommand::Name() const { return kTypes[command.index()].name; }
std::string_view AdminCommand::NameOf(std::string_view id) {
  const auto* type = std::ranges::find(kTypes, id, &CommandType::id);
  return type == std::end(kTypes) ? "Unknown Admin Command" : type->name;
}

void AdminCommand::Serialize(Archive& ar) {
  std::string id(Id());
  ar("id", id);
  if (ar.Reading()) {
    static const AnyCommand kEmpty[] = {GiveRewardCmd(), GiveRewardCmd_v2(), SetHeroCommand(), ExchangeUserCmd()};
    const auto* type = std::ranges::find(kTypes, id, &CommandType::id);
    if (type == std::end(kTypes)) {
      // Keeps the log entry short and on one line. Without a line break or escape character
      // `find_first_of` gives `npos`, so the minimum is 36.
      id = id.substr(0, std::min<size_t>(36, id.find_first_of("\n\r\x1b")));  // the server wrote it
      // If the archive had already failed, the id was not properly read and is not worth logging.
      if (ar.Ok()) Logger("AdminCommandUtil").Error("Could not get type of Admin Command Id: " + id);
      return ar.Fail();
    }
    // Has to come before the visit, which reads the fields into whichever alternative is held.
    command = kEmpty[type - kTypes];
  }
  std::visit([&](auto& data) { data.Serialize(ar); }, command);
}

template <bool WithGems>
RewardsContainer GiveReward<WithGems>::CreateRewardsContainer(const GameDatabase& db) const {
  RewardsContainer rewards;
  for (const ItemReward& reward : items) rewards.AddReward(ItemAmount{reward.itemType, reward.amount});
  for (const CurrencyReward& reward : currencies) rewards.AddCurrency(db, reward.currencyType, reward.amount);
  for (const HardCurrencyReward& reward : hardCurrencies) {
    rewards.AddReward(HardCurrencyAmount{reward.currencyType, reward.amount});
  }
  return rewards;
}

template <bool WithGems>
bool GiveReward<WithGems>::IsValid(std::vector<std::string>& errors) const {
  if (items.empty() && currencies.empty() && hardCurrencies.empty()) {
    errors.emplace_back("There should be at least one reward!");
  }
  return errors.empty();
}

// The member bodies are in this file, so other files can link only against the variants
// instantiated here.
template struct GiveReward<false>;
template struct GiveReward<true>;

// Counts only the errors added here: if the list already holds one and all fields pass, the size
// stays 1 and the result is true.
bool ExchangeUserCmd::IsValid(std::vector<std::string>& errors) const {
  const size_t before = errors.size();
  if (userId.size() != 36) errors.emplace_back("User Id has to be exactly 36 char long!");
  if (environment != "Staging" && environment != "Live")
    errors.emplace_back("Environment needs to be Staging or Live!");
  if (password.empty() || password.find(' ') != std::string::npos)
    errors.emplace_back("No whitespace allowed in password!");
  return errors.size() == before;
}

// Heroes of several commands add up, while each reward command replaces the bundle before it. An
// `ExchangeUserCmd` matches no branch and leaves nothing in the transaction.
AdminMessageTransaction_v2 ToTransaction(const std::string& messageId, const std::vector<AdminCommand>& commands,
                                         const GameDatabase& db) {
  AdminMessageTransaction_v2 transaction = {.messageId = messageId};
  for (const AdminCommand& any : commands) {
    if (const auto* hero = std::get_if<SetHeroCommand>(&any.command)) transaction.heroes.push_back(hero->hero);
    if (const auto* reward = std::get_if<GiveRewardCmd>(&any.command)) {
      transaction.rewards = reward->CreateRewardsContainer(db);
    }
    if (const auto* reward = std::get_if<GiveRewardCmd_v2>(&any.command)) {
      transaction.rewards = reward->CreateRewardsContainer(db);
    }
  }
  return transaction;
}

}  // namespace morvane::gamestate
