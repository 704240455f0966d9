#pragma once
// Two devices, in a world where everything fails now and then. The second one begins a game of its own, until a letter
// from the studio leads it to the first one's account. One seed decides what the player does and what goes wrong. Then
// the faults stop, the player looks into both games once more, and checks.cpp says what has to hold.
#include "device.h"
#include "foundation/base/log.h"
#include "foundation/time/manual_clock.h"

namespace morvane::services {

// Chances for each step of half a second. Those of the wire are for each text.
struct Faults {
  server::SimulatedNetwork::Faults wire;
  double serverIsKilled = 0;
  double serverGoesAway = 0;         // or hangs
  double serverForgets = 0;          // what it got after its last backup
  double serverRefuses = 0;          // all progress, for a while
  double serverHidesLabyrinths = 0;  // by which it could tell whose play it holds
  double deviceIsKilled = 0;
  double powerGoes = 0;  // in the middle of one of the next writes
  double diskIsFull = 0;
  double keyringIsLocked = 0;
  double keyringIsNew = 0;  // at a start

  static Faults Draw(Random& random);  // each seed has about half of them
};

// Something that the player did, and the game accepted.
struct Deed {
  std::string name;
  PlayersDevice* device;
  uint64_t number;  // of its transaction
  enum class State { Waits, Acknowledged, ToldOfItsLoss } state = State::Waits;
};

class Simulation {
 public:
  Simulation(uint32_t seed, bool printsLog);
  ~Simulation();

  void Run();
  std::vector<std::string> Violations();
  std::string Story() const;  // in a line: what there was of everything

  std::map<std::string, int32_t> counts;

 private:
  struct Player {
    PlayersDevice device;
    double changesAt = 0;  // when he closes the game or opens it
    double diskHasRoomAt = 0;
    double keyringOpensAt = 0;
  };

  void BeginTwoGames();
  void Storm();
  void Calm();
  void Pass(double seconds);
  void Step();

  std::optional<SocketDatagram> Refuse(const SocketDatagram& request) const;
  void TroubleServer();
  void ForgetLatestData();
  void TroubleDevice(Player& player);
  void ComeAndGo(Player& player);
  void Act(PlayersDevice& device);
  void OpenMessages(PlayersDevice& device);
  bool IsOnAccount(const PlayersDevice& device) const { return device.Db().Live().user.userId == user_; }
  void SendGift();
  void FollowDeeds(PlayersDevice& device);
  void AnswerNotice(PlayersDevice& device);
  void TakeLeaveOf(PlayersDevice& device, const std::string& why);

  bool Happens(double chance) { return random_.Unit() < chance; }
  double Now() const { return clock_.SteadySeconds(); }
  double Within(float seconds) { return Now() + random_.Between(0.f, seconds); }
  void Note(const std::string& what, const std::string& where = "server");
  void Require(bool holds, const std::string& otherwise);

  void CheckDevices();
  void CheckDeeds(const GameDatabase& end);
  void CheckPurchases(const GameDatabase& end);
  void CheckMessages(const GameDatabase& end);
  void CheckLog();

  Random random_;
  const bool printsLog_;
  const Faults faults_;
  ManualClock clock_;
  std::string log_;
  LogSink sinkBefore_;
  server::StandIn server_{clock_};
  server::SimulatedNetwork network_;
  double serverIsBackAt_ = 0, acceptsAt_ = 0, showsLabyrinthsAt_ = 0;
  server::StoredGame backup_;
  std::vector<server::StoredGame> forgotten_;
  const PlayersDevice* refills_ = nullptr;  // gives the server what it has forgotten
  std::array<Player, 2> players_;

  std::string user_;  // the account of the first device, and in the end of both
  double letterComesAt_ = 0;
  std::vector<Deed> deeds_;
  std::map<std::string, int32_t> refusals_;  // that took a device's user back, though nobody else had played
  std::vector<std::string> gifts_;           // the ids of the messages
  std::set<std::string> secrets_;
  std::vector<std::string> violations_;
  std::vector<Connection> connections_;
};

}  // namespace morvane::services
