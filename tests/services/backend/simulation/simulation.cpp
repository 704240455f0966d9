#include "simulation.h"

#include <cstdio>

namespace morvane::services {

using Reach = server::SimulatedNetwork::Reach;

static constexpr double kStep = 0.5;
static constexpr double kStormSeconds = 15 * 60;
static constexpr double kVisitSeconds = 12 * 60;  // messages are listed after ten minutes

Faults Faults::Draw(Random& random) {
  const auto upTo = [&random](float most) { return random.Below(2) == 0 ? 0.f : random.Between(0.f, most); };
  return {
      .wire = {.loses = upTo(0.2f),
               .doubles = upTo(0.3f),
               .delays = upTo(0.3f),
               .chunks = upTo(0.5f),
               .breaks = upTo(0.05f)},
      .serverIsKilled = upTo(0.004f),
      .serverGoesAway = upTo(0.002f),
      .serverForgets = upTo(0.01f),
      .serverRefuses = upTo(0.004f),
      .serverHidesLabyrinths = upTo(0.01f),
      .deviceIsKilled = upTo(0.006f),
      .powerGoes = upTo(0.01f),
      .diskIsFull = upTo(0.006f),
      .keyringIsLocked = upTo(0.004f),
      .keyringIsNew = upTo(0.5f),
  };
}

Simulation::Simulation(uint32_t seed, bool printsLog)
    : random_(seed),
      printsLog_(printsLog),
      faults_(Faults::Draw(random_)),
      network_(server_, clock_, seed),
      players_{{{{"desk", network_, clock_}}, {{"laptop", network_, clock_}}}} {
  sinkBefore_ = SetLogSink([this](LogSeverity, std::string_view line) {
    log_.append(line).push_back('\n');
    if (printsLog_) std::printf("%7.1f  %.*s\n", Now(), static_cast<int>(line.size()), line.data());
  });
  connections_.push_back(server_.Received.Connect([this](const SocketDatagram& request) {
    if (!request.authToken.empty()) secrets_.insert(request.authToken);
    if (const auto* login = request.As<LoginPassword>()) secrets_.insert(login->password);
  }));
  server_.intercept = [this](const SocketDatagram& request) { return Refuse(request); };
  for (Player& player : players_) {
    connections_.push_back(player.device.sales.Confirmed.Connect([this](const std::string& sale) {
      std::vector<server::StoredGame> games = forgotten_;
      for (const std::string& user : server_.store.Users()) games.push_back(server_.store.Game(user));
      const auto holdsIt = [&sale](const server::StoredGame& game) {
        return game.database.inventory.premiumPurchases.ContainsTransactionId(sale);
      };
      Require(std::ranges::any_of(games, holdsIt), sale + " was confirmed before the server had it");
    }));
  }
}

Simulation::~Simulation() { SetLogSink(sinkBefore_); }

void Simulation::Run() {
  BeginTwoGames();
  Storm();
  Calm();
}

void Simulation::BeginTwoGames() {
  auto& [first, second] = players_;
  first.device.Start();
  Pass(40);
  user_ = server_.store.Users().at(0);
  second.device.Start();
  Pass(40);
  first.changesAt = Within(300);
  letterComesAt_ = Within(300);
}

void Simulation::Storm() {
  network_.faults = faults_.wire;
  for (const double end = Now() + kStormSeconds; Now() < end; Step()) {
    TroubleServer();
    if (letterComesAt_ > 0 && Now() >= letterComesAt_) {
      letterComesAt_ = 0;
      server_.Tell("exchange " + HandleOf(user_) + " We have found your game.");
    }
    if (Happens(0.004)) SendGift();
    if (Happens(0.004)) server_.Tell("again");
    for (Player& player : players_) {
      TroubleDevice(player);
      ComeAndGo(player);
      if (player.device.IsPlayable()) Act(player.device);
    }
  }
}

// A device hears of the other one only when it starts, or has something to send. So the player visits them in turn.
void Simulation::Calm() {
  network_.faults = {};
  network_.reach = Reach::Answers;
  acceptsAt_ = showsLabyrinthsAt_ = 0;
  for (Player& player : players_) {
    player.device.files.failAt = -1;
    player.device.secrets.isLocked = false;
  }
  Pass(120);
  for (Player& player : players_) {
    if (player.device.IsRunning()) player.device.Close();
  }
  const size_t begins = refills_ == &players_[1].device;
  for (const size_t turn : {begins, 1 - begins}) {
    PlayersDevice& device = players_[turn].device;
    device.Start();
    Pass(kVisitSeconds);
    OpenMessages(device);
    Pass(60);
    if (!device.sales.all.empty() && !device.HasPass(device.Db().Live())) device.BuyPass();
    Pass(60);
    device.Close();
  }
  for (Player& player : players_) player.device.Start();
  Pass(60);
}

void Simulation::Pass(double seconds) {
  for (const double end = Now() + seconds; Now() < end;) Step();
}

void Simulation::Step() {
  clock_.Advance(kStep);
  for (Player& player : players_) {
    PlayersDevice& device = player.device;
    if (!device.IsRunning()) continue;
    device.Step();
    if (!device.IsPlayable()) continue;
    if (const auto result = std::exchange(device.lastRestore, {})) {
      Note(result->outcome == Restore::Outcome::Restored ? "restored" : "restore failed", device.name);
    }
    device.hasGamesAccount = IsOnAccount(device);
    FollowDeeds(device);
    AnswerNotice(device);
  }
}

// ---- what goes wrong

std::optional<SocketDatagram> Simulation::Refuse(const SocketDatagram& request) const {
  const auto* wanted = request.As<GetUserPartition>();
  if (request.As<ApplyTransactions>() && Now() < acceptsAt_) return SocketDatagram::Error("ERR_VALIDATION", 400);
  if (wanted && wanted->partitionId == kPartitionId<Labyrinth> && Now() < showsLabyrinthsAt_) {
    return SocketDatagram::Error("Unknown partition", 404);
  }
  return {};
}

void Simulation::TroubleServer() {
  if (Happens(faults_.serverIsKilled)) {
    Note("server killed");
    server_.Restart();
  }
  if (Now() >= serverIsBackAt_) network_.reach = Reach::Answers;
  if (Happens(faults_.serverGoesAway)) {
    Note("server away");
    network_.reach = Happens(0.5) ? Reach::Away : Reach::Hangs;
    serverIsBackAt_ = Within(300);
  }
  if (Happens(faults_.serverHidesLabyrinths)) {
    Note("labyrinths hidden");
    showsLabyrinthsAt_ = Within(300);
  }
  if (refills_ && server_.store.Game(user_).version >= forgotten_.back().version) refills_ = nullptr;
  if (refills_ || Now() < acceptsAt_) return;
  if (Happens(faults_.serverRefuses)) {
    Note("server refuses");
    acceptsAt_ = Within(600);
    return;
  }
  if (Happens(0.02) || backup_.version == 0) backup_ = server_.store.Game(user_);
  if (Happens(faults_.serverForgets)) ForgetLatestData();
}

// The server forgets what came after its last backup. Playing on elsewhere now would lose that for good, so the player
// stays on the device that has it.
void Simulation::ForgetLatestData() {
  const server::StoredGame latest = server_.store.Game(user_);
  if (backup_.version == 0 || backup_.version == latest.version) return;
  for (const Player& player : players_) {
    if (!player.device.IsPlayable() || !IsOnAccount(player.device)) continue;
    const TransactionDBManager& db = player.device.Db();
    const std::vector<Transaction> last = db.GetTransactions(latest.version - 1, 1);
    const bool hasAll = db.HasTransactionsFrom(backup_.version) && !last.empty() &&
                        last[0].databaseVersion == latest.version - 1 &&
                        last[0].nextToken == latest.database.SequenceToken();
    if (hasAll) refills_ = &player.device;
  }
  if (!refills_) return;
  for (Player& player : players_) {
    if (&player.device != refills_ && player.device.IsRunning()) player.device.Close();
  }
  Note("server forgot");
  forgotten_.push_back(server_.store.Game(user_));
  server_.store.SetGame(user_, backup_);
}

void Simulation::TroubleDevice(Player& player) {
  MemoryFiles& disk = player.device.files;
  if (Now() >= player.keyringOpensAt) player.device.secrets.isLocked = false;
  if (Happens(faults_.keyringIsLocked)) {
    Note("keyring locked", player.device.name);
    player.device.secrets.isLocked = true;
    player.keyringOpensAt = Within(300);
  }
  if (!player.device.IsRunning()) return;
  const bool hasFailed = disk.failAt >= 0 && disk.steps > disk.failAt;
  const bool hasLostPower = hasFailed && player.diskHasRoomAt == 0;
  if (hasLostPower || Happens(faults_.deviceIsKilled)) {
    Note(hasLostPower ? "power cut" : "killed", player.device.name);
    player.device.Kill();
    if (hasLostPower) disk.failAt = -1;
    player.changesAt = Within(10);
  } else if (hasFailed && Now() >= player.diskHasRoomAt) {
    Note("disk was full", player.device.name);
    disk.failAt = -1;
  } else if (disk.failAt < 0 && Happens(faults_.powerGoes + faults_.diskIsFull)) {
    disk.failAt = disk.steps + random_.Below(12);
    const bool isFull = Happens(faults_.diskIsFull / (faults_.powerGoes + faults_.diskIsFull));
    player.diskHasRoomAt = isFull ? Within(60) : 0;
  }
}

// ---- what the player and the studio do

void Simulation::ComeAndGo(Player& player) {
  if (Now() < player.changesAt || (refills_ && refills_ != &player.device)) return;
  Note(player.device.IsRunning() ? "closed" : "opened", player.device.name);
  const bool isLinked = server_.store.LinkedUser(std::string("token ") + GamesAccount::kToken) == user_;
  if (!player.device.IsRunning() && player.device.hasGamesAccount && isLinked && Happens(faults_.keyringIsNew)) {
    Note("keyring new", player.device.name);
    player.device.secrets = {};
  }
  player.device.IsRunning() ? player.device.Close() : player.device.Start();
  player.changesAt = Within(300);
}

void Simulation::Act(PlayersDevice& device) {
  if (Happens(0.1)) {
    const std::string name = "deed " + std::to_string(++counts["deeds"]);
    if (device.Play(name)) deeds_.push_back({name, &device, device.Db().LatestLiveTransaction()});
  }
  if (IsOnAccount(device) && Happens(0.004)) {
    Note("purchases", device.name);
    device.BuyGems();
  }
  if (!device.HasPass(device.Db().Live()) && Happens(0.01)) {
    Note("passes asked for", device.name);
    device.BuyPass();
  }
  if (Happens(0.05)) OpenMessages(device);
}

void Simulation::OpenMessages(PlayersDevice& device) {
  device.OpenMessages();
  if (!device.IsPlayable()) TakeLeaveOf(device, "letters followed");
}

void Simulation::SendGift() {
  Note("gifts");
  const AdminCommand scroll = {GiveRewardCmd{.items = {{InventoryItemType::SummoningScroll, 1}}}};
  gifts_.push_back(server_.Post(user_, std::string(AdminMessage::kType), AdminMessage{"Enjoy!", {scroll}}.ToPayload()));
}

void Simulation::FollowDeeds(PlayersDevice& device) {
  for (Deed& deed : deeds_) {
    if (deed.device != &device || deed.state == Deed::State::Acknowledged) continue;
    // After a restore its number belongs to another transaction.
    if (deed.number <= device.Db().LatestAckTransaction() &&
        (deed.state == Deed::State::Waits || device.Db().Live().statistics.tutorial.ContainsId(deed.name))) {
      deed.state = Deed::State::Acknowledged;
    }
  }
}

// The notice stands for a moment, and the game goes on behind it. A player who may keep his game does.
void Simulation::AnswerNotice(PlayersDevice& device) {
  GameDBService& sync = device.GetBackend().sync;
  if (!sync.HasValidationError() || !Happens(0.2)) return;
  if (sync.ValidationError() == ValidationErrorType::OldServerDB) {
    Note("games kept", device.name);
    return sync.RestUntilNextStart();
  }
  const UserData& user = device.Db().Live().user;
  const bool hasPlayedElsewhere = server_.store.Game(*user.userId).version != device.Db().LatestAckTransaction();
  if (sync.ValidationError() == ValidationErrorType::ServerDenied && !hasPlayedElsewhere) {
    Require(++refusals_[device.name + " " + *user.userId] <= 2, device.name + " was taken back a third time");
  }
  TakeLeaveOf(device, "notices");
  device.BeginRestore(user);
}

// The player agrees to have this game replaced. One on another account goes as a whole.
void Simulation::TakeLeaveOf(PlayersDevice& device, const std::string& why) {
  Note(why, device.name);
  for (Deed& deed : deeds_) {
    const bool isSafe = deed.state == Deed::State::Acknowledged && IsOnAccount(device);
    if (deed.device == &device && !isSafe) deed.state = Deed::State::ToldOfItsLoss;
  }
}

void Simulation::Note(const std::string& what, const std::string& where) {
  ++counts[what];
  LogPlain(LogSeverity::Info, "== " + where + ": " + what);
}

std::string Simulation::Story() const {
  std::string story;
  for (const auto& [what, count] : counts) story += what + " " + std::to_string(count) + ", ";
  return story + "transactions " + std::to_string(server_.store.Game(user_).version);
}

}  // namespace morvane::services
