#include "server/simulated_network.h"

namespace morvane::server {

// Moves whenever the game looks for something to receive, which it does in every frame.
class SimulatedNetwork::Wire final : public Transport {
 public:
  explicit Wire(SimulatedNetwork& network) : net_(network), epoch_(network.epoch_) {
    injected_ = network.Inject.Connect([this](const std::string& text) { down_.emplace(Now(), text); });
  }

  // What the game said last still goes out.
  ~Wire() override {
    while (IsOpen() && net_.reach == Reach::Answers && !up_.empty()) net_.server_.Receive(*peer_, Take(up_));
  }

  bool IsOpen() const override { return peer_ && !failure_; }
  std::optional<std::string> Failure() const override { return failure_; }
  void Send(std::string text) override { Put(up_, std::move(text)); }

  std::optional<std::string> Receive() override {
    if (net_.reach == Reach::Away || epoch_ != net_.epoch_ || (peer_ && peer_->isDropped)) Break();
    if (failure_ || net_.reach == Reach::Hangs) return {};
    if (!peer_) peer_ = net_.server_.Accept([this](std::string text) { SendDown(std::move(text)); });
    while (!up_.empty() && up_.begin()->first < Now()) net_.server_.Receive(*peer_, Take(up_));
    if (down_.empty() || down_.begin()->first > Now()) return {};
    return Take(down_);
  }

 private:
  using Texts = std::multimap<double, std::string>;  // by when they arrive

  double Now() const { return net_.clock_.SteadySeconds(); }
  bool Happens(double chance) { return chance > 0 && net_.Draw() < chance; }
  static std::string Take(Texts& texts) { return std::move(texts.extract(texts.begin()).mapped()); }

  void SendDown(std::string text) {
    if (!Happens(net_.faults.chunks)) return Put(down_, std::move(text));
    const std::string id = "wire " + std::to_string(++net_.chunked_);
    for (std::string& chunk : InChunks(text, text.size() / 3 + 1, id)) Put(down_, std::move(chunk));
  }

  void Put(Texts& way, std::string text) {
    const Faults& faults = net_.faults;
    if (Happens(faults.breaks)) Break();
    if (failure_ || net_.reach == Reach::Hangs || Happens(faults.loses)) return;
    for (int copies = Happens(faults.doubles) ? 2 : 1; copies > 0; --copies) {
      way.emplace(Now() + (Happens(faults.delays) ? net_.Draw() * faults.longestDelay : 0), text);
    }
  }

  void Break() {
    if (!failure_) failure_ = peer_ ? "the connection broke" : "the connection was refused";
    up_.clear();
    down_.clear();
  }

  SimulatedNetwork& net_;
  const int32_t epoch_;
  std::shared_ptr<StandIn::Peer> peer_;
  std::optional<std::string> failure_;
  Texts up_, down_;
  Connection injected_;
};

SimulatedNetwork::SimulatedNetwork(StandIn& server, const Clock& clock, uint32_t seed)
    : server_(server), clock_(clock), random_(seed) {}

std::unique_ptr<Transport> SimulatedNetwork::Connect(const std::string&) {
  ++attempts;
  return std::make_unique<Wire>(*this);
}

}  // namespace morvane::server
