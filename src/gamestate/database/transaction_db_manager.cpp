#include "gamestate/database/transaction_db_manager.h"

#include <algorithm>
#include <chrono>

#include "foundation/base/log.h"

namespace morvane::gamestate {

using Loaded = DatabaseCopy::Loaded;
static const Logger kLog("TransactionDBManagerBase");
static constexpr std::chrono::milliseconds kSlice(10);
static constexpr size_t kReplayedAtOnce = 50;
static constexpr size_t kMostUnconfirmed = 1000;  // in a game without a server

// Takes steps until one answers false. No frame gets more than 10 ms of them.
template <class Step>
static Routine InSlices(std::chrono::steady_clock::time_point* frameEnd, Step step) {
  while (step()) {
    if (std::chrono::steady_clock::now() < *frameEnd) continue;
    co_await EndOfFrame();
    *frameEnd = std::chrono::steady_clock::now() + kSlice;
  }
}

TransactionDBManager::TransactionDBManager(Files& files, SecretStore& secrets, RoutineLoop& loop, bool hasServer,
                                           const std::string& prefix)
    : files_(files),
      secrets_(secrets),
      loop_(loop),
      hasServer_(hasServer),
      prefix_(prefix),
      live_(files, prefix, "LIVE"),
      ack_(files, prefix, "ACK"),
      log_(files, prefix) {}

void TransactionDBManager::SetState(State state) {
  static constexpr const char* kNames[] = {"Unknown",        "Initializing",    "Loading_DB", "Verifying_Transactions",
                                           "Migrate_Old_DB", "Recover_Live_DB", "Ready",      "Server_Recovery"};
  std::string line = std::string("Switch DB State: ") + kNames[static_cast<int>(state)];
  if (state == State::Ready) {
    line += "  Transaction State:  live: " + std::to_string(live_.version) + "  ack: " + std::to_string(ack_.version);
  }
  kLog.Info(line);
  state_ = state;
  ++revision_;
  StateChanged();
}

// ---- the start

Routine TransactionDBManager::Initialize() {
  SetState(State::Initializing);
  notice_ = Notice::None;
  confirmed_ = 0;
  if (!FinishRestore()) {
    notice_ = Notice::DiskFails;
    co_return;
  }

  SetState(State::Loading_DB);
  Loaded live = live_.Load();
  co_await EndOfFrame();
  Loaded ack = ack_.Load();
  co_await EndOfFrame();
  if (live == Loaded::Newer || ack == Loaded::Newer) {
    notice_ = Notice::NewerVersion;
    co_return;
  }
  FindAccount();

  SetState(State::Verifying_Transactions);
  auto frameEnd = std::chrono::steady_clock::now() + kSlice;
  log_.Open();
  co_await InSlices(&frameEnd, [this] { return log_.OpenNext(); });
  log_.Repair();
  // A new game begins when LIVE has been saved for the first time. Until then there is only its first transaction.
  if (live != Loaded::Yes && ack != Loaded::Yes && log_.First() == 0 && log_.End() == 1) {
    log_.Clear();
    live = ack = Loaded::NoFiles;
  }
  co_await InSlices(&frameEnd, [this] { return Replay(live_, log_.End()); });

  if (live == Loaded::Damaged) live_.KeepFilesAside();
  if (ack == Loaded::Damaged) {
    ack_.KeepFilesAside();
    // Unless the log reaches back to the beginning, only LIVE knows what ACK was.
    if (live_.version > 0 && (log_.Empty() || log_.First() > 0)) {
      ack_.database = live_.database;
      ack_.version = live_.version;
      ack_.SaveBeside();
    }
  }

  if (live_.version < ack_.version || !LogFits()) {
    SetState(State::Recover_Live_DB);
    // LIVE may know more than a damaged log. But a server has to hear of every transaction.
    const bool liveKnowsMore = live_.version >= ack_.version && live_.version > log_.End();
    if (!liveKnowsMore || !IsLocal()) {
      if (liveKnowsMore) live_.KeepFilesAside();
      live_.database = ack_.database;
      live_.version = ack_.version;
      co_await InSlices(&frameEnd, [this] { return Replay(live_, log_.End()); });
    }
    if (!LogFits()) {
      if (log_.End() > live_.version) notice_ = Notice::Damaged;
      log_.SetAside();
    }
    if (!live_.Save()) kLog.Error("LIVE could not be saved");
  }
  if (live_.version == 0 && (live == Loaded::Damaged || ack == Loaded::Damaged)) notice_ = Notice::Damaged;
  if (notice_ == Notice::Damaged) FindAccount();

  SetState(State::Ready);
  if (IsLocal() && !log_.Empty()) ApplyAckTransactions(live_.version);
  co_await EndOfFrame();
}

// What is applied from now on must be found again by the next start.
bool TransactionDBManager::LogFits() const { return log_.Empty() || log_.End() == live_.version; }

// Takes a copy further along the log. False when it has got as far as it can.
bool TransactionDBManager::Replay(DatabaseCopy& copy, uint64_t end) {
  if (copy.version < log_.First() || copy.version >= end) return false;
  const std::vector<Transaction> next =
      log_.Read(copy.version, std::min<uint64_t>(end - copy.version, kReplayedAtOnce));
  for (const Transaction& transaction : next) copy.Apply(transaction, true);
  return !next.empty();
}

// ---- transactions

bool TransactionDBManager::ApplyTransaction(Transaction transaction) {
  if (!IsReady()) return false;
  if (live_.IsApplying()) {
    Logger("TransactionDBBase").Error("Cannot interrupt current Transaction!");
    return false;
  }
  const std::optional<std::string>& token = live_.database.SequenceToken();
  if (!token && live_.version > 0) {
    LogPlain(LogSeverity::Error, "Sequence Token is null! Did you serialize the partition correctly?");
  }
  TrimLog();
  transaction.databaseVersion = live_.version;
  transaction.SetPreviousToken(token);
  if (!log_.Append(transaction)) return false;
  live_.Apply(transaction, false);
  ++revision_;

  // The log does not hold the starting cash of a new game, so LIVE has to.
  if (live_.version == 1 && !live_.Save()) {
    live_.database = {};
    live_.version = 0;
    log_.Clear();
    return false;
  }
  if (IsLocal() && live_.version - ack_.version >= kMostUnconfirmed) ApplyAckTransactions(live_.version);
  return true;
}

void TransactionDBManager::Save() {
  if (!IsReady() || live_.IsApplying() || live_.version == 0) return;
  if (!live_.Save()) kLog.Error("LIVE could not be saved");
  if (!IsLocal()) return;
  Confirm(live_.version);
  if (ack_.Save()) TrimLog();
}

// ---- the server

bool TransactionDBManager::IsLocal() const {
  const bool hasAccount = !live_.database.user.userId.value_or("").empty();
  return !hasAccount && (!hasServer_ || ack_.version > 0);
}

// Brings ACK there, as far as the log reaches.
void TransactionDBManager::Confirm(uint64_t end) {
  if (live_.IsApplying()) return;
  if (end == live_.version) {
    ack_.database = live_.database;
    ack_.version = live_.version;
  }
  while (Replay(ack_, end)) {}
  confirmed_ = end;
}

void TransactionDBManager::ApplyAckTransactions(uint64_t end) {
  Confirm(end);
  ack_.SaveBeside();
  TrimLog();
}

bool TransactionDBManager::CanReapplyAcknowledgedDB(uint64_t end) {
  Confirm(end);
  ack_.SaveBeside();
  return ack_.version == end;
}

// The log keeps what is not yet in ACK's files. These are written beside the game, so this is tried again and again.
void TransactionDBManager::TrimLog() { log_.Trim(std::min(confirmed_, ack_.SavedVersion())); }

// ---- the account. Both copies name the user. His password is a secret, and so that he can be found when both copies
// are damaged, his name is one too.

static bool HasName(const UserData& user) { return !user.userId.value_or("").empty(); }

std::string TransactionDBManager::SecretOf(const UserData& user) const {
  return prefix_ + "_" + user.userId.value_or("");
}

// It is not in the log, so LIVE may not know it yet. When nobody knows it any more, its name is asked for.
void TransactionDBManager::FindAccount() {
  UserData user = HasName(live_.database.user) ? live_.database.user : ack_.database.user;
  if (notice_ == Notice::Damaged && !HasName(user)) user.userId = secrets_.Read(prefix_);
  if (HasName(user)) user.ExchangePassword(secrets_, SecretOf(user));
  live_.database.user = ack_.database.user = user;
}

void TransactionDBManager::PrepareUserCredentials(const std::string& userId, const std::string& password) {
  secrets_.Prepare(SecretOf({userId}), password);
  secrets_.Prepare(prefix_, userId);
}

bool TransactionDBManager::StoreUserCredentials(const std::string& userId, const std::string& password) {
  const UserData user = {userId, password};
  if (!secrets_.Write(SecretOf(user), password) || !secrets_.Write(prefix_, userId)) return false;
  live_.database.user = ack_.database.user = user;
  return ack_.Save() && live_.Save();
}

// ---- a restore counts from the moment its file is on disk. What is left to do then needs no space, and the next start
// does it again after a power cut.

bool TransactionDBManager::RestoreFromServer(GameDatabase downloaded) {
  const UserData before = live_.database.user;
  const UserData user = downloaded.user;
  const std::array<const Partition*, 4> partitions = {&downloaded.statistics, &downloaded.locations,
                                                      &downloaded.inventory, &downloaded.labyrinth};
  const Partition& newest = **std::ranges::max_element(partitions, {}, &Partition::databaseVersion);
  downloaded.SetSequenceToken(std::optional(newest.sequenceToken));

  DatabaseCopy restored(files_, prefix_, "ACK");
  restored.version = newest.databaseVersion;
  restored.database = std::move(downloaded);
  const std::string bytes = restored.ToBytes();
  if (!restored.Read(bytes) || !secrets_.Write(SecretOf(user), user.password) ||
      !files_.Replace(RestoreFile(), bytes)) {
    kLog.Error("The game from the server could not be stored");
    return false;
  }

  SetState(State::Server_Recovery);
  if (FinishRestore() && ack_.Load() == Loaded::Yes) {
    live_.database = ack_.database;
    live_.version = ack_.version;
    ++revision_;
    if (before.userId != user.userId) secrets_.Erase(SecretOf(before));
    if (!StoreUserCredentials(user.userId.value_or(""), user.password)) kLog.Error("The next start has to save again");
  }
  return true;
}

bool TransactionDBManager::FinishRestore() {
  const std::optional<std::string> bytes = files_.Read(RestoreFile());
  if (!bytes) return !files_.Exists(RestoreFile());
  if (!ack_.Read(*bytes)) return files_.Remove(RestoreFile());
  return log_.Clear() && live_.DeleteFiles() && ack_.DeleteFiles() && files_.Rename(RestoreFile(), ack_.FileName(0));
}

}  // namespace morvane::gamestate
