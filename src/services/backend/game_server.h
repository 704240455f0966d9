#pragma once
// What the player is told about the game's server. There is none yet, and the game is whole without it: whoever
// connects to one takes this place.
#include <cstdint>
#include <optional>
#include <string>

#include "foundation/base/one.h"

namespace morvane::services {

class GameServer : public One<GameServer> {
 public:
  virtual ~GameServer() = default;
  // The name by which the support knows this player: "QRST-UVWX".
  virtual std::string UserHandle() const { return {}; }
  // The last transaction that it has stored; none until it has answered for the first time.
  virtual std::optional<uint64_t> LastServerTransaction() const { return std::nullopt; }
  // While it is on, each transaction is sent after a second at most. Else they wait for each other.
  virtual void SetFastSyncMode(bool /*on*/) {}
};

}  // namespace morvane::services
