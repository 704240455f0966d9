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
      .deviceIsKilled = upTo(0.006f),
      .powerGoes = upTo(0.01f),
      .diskIsFull = upTo(0.006f),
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
  for (Player& player : players_) {
    connections_.push_back(player.device.sales.Confirmed.Connect([this](const std::string& sale) {
      Require(server_.store.Game(user_).database.inventory.premiumPurchases.ContainsTransactionId(sale),
              sale + " was confirmed before the server had it");
    }));
  }
}

Simulation::~Simulation() { SetLogSink(sinkBefore_); }

void Simulation::Run() {
  ShareOneAccount();
  Storm();
  Calm();
}

void Simulation::ShareOneAccount() {
  auto& [first, second] = players_;
  first.device.Start();
  Pass(40);
  user_ = server_.store.Users().at(0);
  second.device.Start();
  second.device.BeginRestore({user_, server_.store.NewPassword(user_)});
  Pass(10);
  first.changesAt = Within(300);
}

void Simulation::Storm() {
  network_.faults = faults_.wire;
  for (const double end = Now() + kStormSeconds; Now() < end; Step()) {
    TroubleServer();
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
  for (Player& player : players_) player.device.files.failAt = -1;
  Pass(120);
  for (Player& player : players_) {
    if (player.device.IsRunning()) player.device.Close();
  }
  for (const size_t turn : {0, 1}) {
    PlayersDevice& device = players_[turn].device;
    device.Start();
    Pass(kVisitSeconds);
    device.OpenMessages();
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
    FollowDeeds(device);
    AnswerNotice(device);
  }
}

// ---- what goes wrong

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
}

void Simulation::TroubleDevice(Player& player) {
  MemoryFiles& disk = player.device.files;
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
  if (Now() < player.changesAt) return;
  Note(player.device.IsRunning() ? "closed" : "opened", player.device.name);
  player.device.IsRunning() ? player.device.Close() : player.device.Start();
  player.changesAt = Within(300);
}

void Simulation::Act(PlayersDevice& device) {
  if (Happens(0.1)) {
    const std::string name = "deed " + std::to_string(++counts["deeds"]);
    if (device.Play(name)) deeds_.push_back({name, &device, device.Db().LatestLiveTransaction()});
  }
  if (Happens(0.004)) {
    Note("purchases", device.name);
    device.Buy();
  }
  if (Happens(0.05)) device.OpenMessages();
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

// The notice stands for a moment, and the game goes on behind it.
void Simulation::AnswerNotice(PlayersDevice& device) {
  if (!device.GetBackend().sync.HasValidationError() || !Happens(0.2)) return;
  Note("notices", device.name);
  for (Deed& deed : deeds_) {
    if (deed.device == &device && deed.state == Deed::State::Waits) deed.state = Deed::State::ToldOfItsLoss;
  }
  device.BeginRestore(device.Db().Live().user);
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
