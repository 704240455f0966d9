#pragma once
// A letter from the studio: a text for the player, and what closing it does to the game. It travels as the payload of
// a user message.
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "gamestate/rewards/admin_commands.h"

namespace morvane::services {

struct AdminMessage {
  static constexpr std::string_view kType = "adminMessage";

  std::string message;
  std::vector<AdminCommand> commands;

  // None unless all of it can be read: a newer game may still know what it means.
  static std::optional<AdminMessage> FromPayload(std::string_view payload);
  std::string ToPayload() const;

  // The account that this device is to take; null when it keeps its own.
  const ExchangeUserCmd* ExchangedUser() const;

  void Serialize(Archive& ar);
};

}  // namespace morvane::services
