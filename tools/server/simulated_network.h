#pragma once
// Joins games to a stand-in in their own process, on their clock, over a wire that can fail. The seed decides every
// fault, so a run repeats itself. A text takes at least until the clock has moved.
//
//   StandIn server(clock);
//   SimulatedNetwork network(server, clock, seed);
//   network.faults = {.loses = 0.1};
//   Backend backend(db, secrets, files, clock, {.url = SimulatedNetwork::kUrl, .network = &network});
#include <random>

#include "server/stand_in.h"
#include "services/backend/socket/transport.h"

namespace morvane::server {

class SimulatedNetwork final : public Network {
 public:
  static constexpr const char* kUrl = "ws://localhost";

  // Chances from 0 to 1, for each text in either direction.
  struct Faults {
    double loses = 0;
    double doubles = 0;
    double delays = 0;         // others overtake it
    double longestDelay = 40;  // seconds
    double chunks = 0;         // only what the server sends
    double breaks = 0;         // the connection, with all that is on its way
  };
  enum class Reach {
    Answers,
    Away,   // connections break, and new ones are refused
    Hangs,  // nothing gets through, and nothing fails
  };

  SimulatedNetwork(StandIn& server, const Clock& clock, uint32_t seed = 1);

  Faults faults;
  Reach reach = Reach::Answers;
  int32_t attempts = 0;  // to connect
  void BreakConnections() { ++epoch_; }
  // As if the server had sent it to everybody. It may be anything.
  Signal<const std::string&> Inject;

  std::unique_ptr<Transport> Connect(const std::string& url) override;
  std::launch HowToReadLongMessages() const override { return std::launch::deferred; }

 private:
  class Wire;
  double Draw() { return random_() / 0x1p32; }  // from 0 up to, but never, 1

  StandIn& server_;
  const Clock& clock_;
  std::mt19937 random_;
  int32_t epoch_ = 0;
  int32_t chunked_ = 0;
};

}  // namespace morvane::server
