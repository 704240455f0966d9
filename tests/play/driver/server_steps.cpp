// The step `server`: a text is played against the stand-in, in this process and on the game's clock.
#include "player.h"
#include "rules/dungeon/active_delvehold.h"
#include "server/simulated_network.h"

namespace morvane::app {

using server::SimulatedNetwork;

// What the game says when it has trouble with a server, which is no fault once the text has caused some.
static constexpr const char* kLinesOfTrouble[] = {"[WSS]", "[GameDBService]", "[RemoteConfig]",
                                                  "[UserMessagesService]"};

struct PlayedServer {
  explicit PlayedServer(const Clock& clock) : standIn(clock), network(standIn, clock) {}
  server::StandIn standIn;
  SimulatedNetwork network;
};

void Player::UseServer(Game::Settings& settings) const {
  settings.server = server_ ? SimulatedNetwork::kUrl : realServer_;
  if (server_) settings.network = &server_->network;
}

void Player::TellServer(std::string_view what) {
  if (what == "start") return StartServer();
  if (what == "synced") return AwaitSync();
  if (!server_) throw Stuck("'server start' has to come first");

  using Reach = SimulatedNetwork::Reach;
  if (what == "away" || what == "hangs" || what == "restart" || what.starts_with("refuse")) {
    for (const char* line : kLinesOfTrouble) Tolerate(line);
  }
  if (what == "away" || what == "hangs" || what == "back") {
    server_->network.reach = what == "away" ? Reach::Away : what == "hangs" ? Reach::Hangs : Reach::Answers;
  } else if (what == "restart") {
    server_->standIn.Restart();
  } else {
    try {
      server_->standIn.Tell(what);
    } catch (const std::invalid_argument& mistake) { throw Stuck(mistake.what()); }
  }
  Frame();
}

// With a new game: one that began without a server stays without.
void Player::StartServer() {
  const ServerConfigData authored = *game_->content.Find<ServerConfigData>("remote_values");
  Close();
  std::erase_if(files_.files, [](const auto& file) { return file.first.starts_with("v1_"); });
  server_ = std::make_shared<PlayedServer>(clock_);
  server_->standIn.config = authored;
  Start();
  AwaitSync();
}

// Until the server has everything, and knows where to push.
void Player::AwaitSync() {
  Backend& backend = game_->backend;
  const TransactionDBManager& db = game_->database;
  // A new game is sent without its starting cash, which the server hears of with the first save.
  if (ActiveDelvehold* here = ActiveDelvehold::Instance()) here->ForceSave();
  const bool wasFast = backend.sync.FastSyncMode();
  backend.sync.SetFastSyncMode(true);
  const double end = clock_.SteadySeconds() + 300;
  while (backend.sync.LastServerTransaction() != db.LatestLiveTransaction() || !backend.user.GetsPushes()) {
    if (!backend.HasServer()) throw Stuck("the game has no server");
    if (backend.sync.HasValidationError()) throw Stuck("the server and the game do not agree");
    if (clock_.SteadySeconds() > end) throw Stuck("the server does not get the progress");
    Frame(0.1f);
  }
  backend.sync.SetFastSyncMode(wasFast);
  if (server_ && !server_->standIn.Holds(backend.user.UserId(), db.Live()))
    throw Stuck("the server holds another game");
}

void Player::ChangeDevice(std::string_view name) {
  Close();
  otherDevices_[device_] = {files_, secrets_};
  device_ = name;
  std::tie(files_, secrets_) = otherDevices_[device_];
  Start();
}

void Player::Tolerate(std::string_view words) { tolerated_.emplace_back(words); }

}  // namespace morvane::app
