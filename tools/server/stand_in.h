#pragma once
// Stands in for the game's server, so that every step of the game can run on one machine. It answers every datagram
// that the game sends, and knows no network: listener.h serves it over a socket, simulated_network.h in a test's own
// process. It believes whatever account of a games service it is told.
#include <map>

#include "foundation/base/signal.h"
#include "foundation/time/clock.h"
#include "server/user_store.h"
#include "services/backend/remote/server_config.h"

namespace morvane::server {

class StandIn {
 public:
  explicit StandIn(const Clock& clock, const std::string& file = ":memory:");

  // ---- for a network
  struct Peer {
    std::function<void(std::string)> send;
    std::string user;  // whose pushes it gets
    bool isDropped = false;
  };
  std::shared_ptr<Peer> Accept(std::function<void(std::string)> send);  // connected for as long as it is held
  void Receive(Peer& from, std::string_view text);
  // As if it was killed and started again: connections and tokens are gone, what it has acknowledged is not.
  void Restart();

  // ---- for the studio, and for tests
  // Carries out a line such as "gift 50 Gems Sorry!" (see `kHelp`). Throws what is wrong with it.
  void Tell(std::string_view line);
  static const char* const kHelp;
  // Keeps a message for the user and pushes it. Answers its id.
  std::string Post(const std::string& user, std::string type, std::string data);
  void Push(const std::string& user, const SocketDatagram& datagram);
  // Whether its partitions of that user are those of this game.
  bool Holds(const std::string& user, const GameDatabase& game) const;

  UserStore store;
  ServerConfigData config;
  size_t chunkSize = 30'000;    // longer replies go in chunks
  int32_t tokenSeconds = 3600;  // how long a token is valid
  Signal<const SocketDatagram&> Received;
  // Asked first. What it answers is the reply, and the request is not carried out.
  std::function<std::optional<SocketDatagram>(const SocketDatagram& request)> intercept;

 private:
  std::optional<SocketDatagram> Answer(Peer& from, const SocketDatagram& request);
  SocketDatagram AnswerUser(Peer& from, const std::string& user, const SocketDatagram& request);
  SocketDatagram LogIn(const LoginPassword& login);
  std::string Sign(const std::string& text) const;
  std::optional<std::string> UserOf(const std::string& token) const;
  SocketDatagram Apply(const std::string& user, const ApplyTransactions& batch);
  SocketDatagram Partition(const std::string& user, const std::string& partitionId) const;
  SocketDatagram List(const std::string& user, const std::string& from);
  SocketDatagram LookUp(const std::string& identity);
  UserMessageData ToHandOut(UserMessageData stored);
  void Send(Peer& to, const SocketDatagram& datagram);

  const Clock& clock_;
  std::string key_;  // signs tokens
  std::vector<std::weak_ptr<Peer>> peers_;
  std::string refusal_;       // for the next batch
  std::string savedVersion_;  // of the game, as partitions claim it; empty: the true one
  int32_t chunked_ = 0;
};

// The datagrams that carry a text in pieces of about this size.
std::vector<std::string> InChunks(std::string_view text, size_t size, const std::string& id);

}  // namespace morvane::server
