#pragma once
// Where the server is.
#include <optional>
#include <string>

#include "foundation/storage/archive.h"

namespace morvane::services {

// content/game/connection.yaml
struct ConnectionConfig final : Asset {
  std::string gameId;
  std::string webSocketURL;  // empty: there is no server

  void Serialize(Archive& ar) override;
  void Check(Problems& problems) const override;
};

// A server has a world for the players and one for tests. Empty without a server.
std::string GetSocketURL(std::string_view webSocketURL, bool live = true);

struct Address {
  bool isSecure = false;
  std::string host;
  std::string port;
  std::string path;

  // None unless a password may be sent there: "wss://host[:port][/path]", or "ws://" to this machine.
  static std::optional<Address> Parse(std::string_view url);
  bool IsOnThisMachine() const;
};

}  // namespace morvane::services
