#pragma once
// Keeps the player's progress: what was accepted is never lost. Every transaction is forced to disk in the log before
// it changes anything.
//
// The database has two copies. LIVE is the game as it stands; its files lag behind, and the log makes up for it. ACK is
// what the server has confirmed, or after a repair a copy of LIVE of which it may not know all. The log holds all that
// came after ACK, and the latest before it, in case a server loses them. A game without a server confirms itself,
// which keeps the log short.
//
//   const GearData* item = db.Live().inventory.gear.GetGear(id);
//   if (!item || !db.ApplyTransaction(GearRefineTransaction{.gearId = id, .gemCost = 25})) return false;
#include "foundation/base/one.h"
#include "foundation/base/signal.h"
#include "foundation/flow/routine.h"
#include "foundation/storage/files.h"
#include "gamestate/database/database_copy.h"
#include "gamestate/database/start_plan.h"
#include "gamestate/database/transaction_log.h"

namespace morvane::gamestate {

class TransactionDBManager : public One<TransactionDBManager>, public RoutineOwner {
 public:
  enum class State : int32_t {
    Unknown,
    Initializing,
    Loading_DB,
    Verifying_Transactions,
    Migrate_Old_DB,
    Recover_Live_DB,
    Ready,
    Server_Recovery,
  };
  using Notice = StartNotice;

  TransactionDBManager(Files& files, SecretStore& secrets, RoutineLoop& loop, bool hasServer = false,
                       const std::string& prefix = "v1");

  // Loads everything, at most 10 ms a frame. The boot waits for it, also after `RestoreFromServer`.
  Routine Initialize();
  Notice GetNotice() const { return notice_; }
  // Whether a link lies among its files. It is left alone, as if the disk refused it.
  bool HasLink() const { return files_.HasLink(prefix_ + "_"); }
  State CurrentState() const { return state_; }
  bool IsReady() const { return state_ == State::Ready; }
  Signal<> StateChanged;

  const GameDatabase& Live() const { return live_.database; }
  uint64_t LatestLiveTransaction() const { return live_.version; }  // how many were applied
  uint64_t LatestAckTransaction() const { return ack_.version; }
  // Another number whenever LIVE may have changed. See `Remembered`.
  uint64_t Revision() const { return revision_; }

  // The only way to change the game. When it answers false, nothing has changed, and nothing may be shown, sent or
  // marked as done.
  [[nodiscard]] bool ApplyTransaction(Transaction transaction);
  Signal<> Refused;  // one could not be stored although the game runs: the player has to hear of it

  // On pause and on quit. Nothing is lost without it, but the next start is quicker.
  void Save();

  // ---- the server

  // This game has no account and confirms itself. It never registers or syncs, also when a server is set later.
  bool IsLocal() const;
  // What the server does not have yet, from the transaction of that number on.
  std::vector<Transaction> GetTransactions(uint64_t from, size_t count) const { return log_.Read(from, count); }
  // Whether the log reaches back that far. It also keeps the latest confirmed transactions, since a server may lose
  // them and need them again. Damage may have left a gap.
  bool HasTransactionsFrom(uint64_t from) const { return from >= live_.version || log_.Reaches(from); }
  // The server has all transactions below that number.
  void ApplyAckTransactions(uint64_t end);
  // Brings ACK to the number that the server reports, when the log can. Else it changes nothing.
  [[nodiscard]] bool CanReapplyAcknowledgedDB(uint64_t end);
  // Asks the secret store for the password again: it may have been locked at the start.
  void FindAccount();
  void PrepareUserCredentials(const std::string& userId, const std::string& password);  // see `SecretStore::Prepare`
  [[nodiscard]] bool StoreUserCredentials(const std::string& userId, const std::string& password);
  // False when another device wrote while the four partitions were fetched.
  static bool IsOneState(const GameDatabase& downloaded);
  static bool IsEmpty(const GameDatabase& downloaded);  // the server has no game of this player
  // Replaces the game by what the server holds, with the account in `downloaded.user`. All or nothing, also when the
  // power goes: when it fails, the old game and its account are still there. Afterwards the game boots anew.
  // An empty or mixed download replaces nothing. What is replaced stays as "v1_REPLACED_1.db", "_2" and so on: named
  // "v1_RESTORE.db", such a file comes back at the next start, as a game without an account.
  [[nodiscard]] bool RestoreFromServer(GameDatabase downloaded);

 private:
  RoutineLoop* GetRoutineLoop() const override { return &loop_; }
  void SetState(State state);
  Routine ScanLog(std::optional<LogScan>* best);
  Routine CarryOut(StartPlan plan, const FoundFiles* found, const LogScan* scan);
  bool Store(const Transaction& transaction);
  bool Replay(DatabaseCopy& copy, uint64_t end);
  void Confirm(uint64_t end);
  void TrimLog();
  std::string SecretOf(const UserData& user) const;
  bool StoreAccount(const UserData& user);
  std::string RestoreFile() const { return prefix_ + "_RESTORE.db"; }
  bool KeepReplacedGame();
  bool FinishRestore();

  Files& files_;
  SecretStore& secrets_;
  RoutineLoop& loop_;
  const bool hasServer_;
  const std::string prefix_;
  DatabaseCopy live_;
  DatabaseCopy ack_;
  TransactionLog log_;
  uint64_t confirmed_ = 0;  // what the server has, or the game itself when there is none
  uint64_t revision_ = 0;
  State state_ = State::Unknown;
  Notice notice_ = Notice::None;
};

}  // namespace morvane::gamestate
