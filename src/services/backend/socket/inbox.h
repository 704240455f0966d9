#pragma once
// Makes datagrams of the texts that come in, in their order, and joins chunks. Whatever the server sends, it takes
// little of a frame and a bounded amount of memory.
#include <map>

#include "services/backend/socket/datagrams.h"
#include "services/backend/socket/transport.h"

namespace morvane::services {

class Inbox {
 public:
  explicit Inbox(std::launch longMessages) : longMessages_(longMessages) {}

  // Hands over this frame's share of what has come. True when the server was heard, be it only with a chunk.
  bool Read(Transport& from, const std::function<void(SocketDatagram)>& receive);
  // For a new connection, which will not finish what the old one began.
  void DropChunks() { unfinished_.clear(); }

 private:
  struct Chunks {
    std::string id;
    int32_t length = 0;
    size_t bytes = 0;
    std::map<int32_t, std::string> texts;
  };
  using Parts = std::vector<std::string>;

  size_t BeginReading(Parts parts);
  Parts Collect(const ChunkedData& chunk);

  const std::launch longMessages_;
  std::future<std::optional<SocketDatagram>> reading_;
  size_t readingSize_ = 0;
  std::vector<Chunks> unfinished_;  // the oldest first
};

}  // namespace morvane::services
