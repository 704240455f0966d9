#pragma once
// One connection to the server, which carries whole texts. No call waits. The game uses a WebSocket (web_socket.h),
// tests a network in their own process.
#include <future>
#include <memory>
#include <optional>
#include <string>

#include "foundation/base/namespaces.h"

namespace morvane::services {

inline constexpr size_t kLongestMessage = 16 << 20;  // bytes that come in, whole or in chunks

// Connects when it is made, and closes when it is destroyed.
class Transport {
 public:
  virtual ~Transport() = default;
  virtual bool IsOpen() const = 0;
  virtual void Send(std::string text) = 0;
  virtual std::optional<std::string> Receive() = 0;
  virtual std::optional<std::string> Failure() const = 0;  // why it is of no use any more
};

class Network {
 public:
  virtual ~Network() = default;
  virtual std::unique_ptr<Transport> Connect(const std::string& url) = 0;
  // Long messages are read on another thread. A simulation reads them at once, so that each run is the same.
  virtual std::launch HowToReadLongMessages() const { return std::launch::async; }
};

}  // namespace morvane::services
