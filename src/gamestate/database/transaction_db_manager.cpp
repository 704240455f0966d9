#include "gamestate/database/transaction_db_manager.h"

#include <algorithm>
#include <chrono>

#include "foundation/base/log.h"
#include "foundation/storage/digest.h"
#include "foundation/storage/json_archive.h"
#include "gamestate/database/keep_aside.h"
#include "gamestate/database/token_quorum.h"

namespace morvane::gamestate {

using Loaded = DatabaseCopy::Loaded;
static const Logger kLog("TransactionDBManagerBase");
static constexpr std::chrono::milliseconds kSlice(10);
static constexpr size_t kReplayedAtOnce = 50;
static constexpr size_t kMostUnconfirmed = 1000;  // in a game without a server
static constexpr size_t kLongWayToGo = 100;

// An empty file that lies there from a repair until the player plays on, so that no power cut keeps the news from him.
static std::string DamageMark(const std::string& prefix) { return prefix + "_DAMAGED"; }

// Another one, while only the keyring can tell whose game it was. It stays until an open keyring has answered.
static std::string PlayerMark(const std::string& prefix) { return prefix + "_WHOSE"; }

// A third one, while the log holds something. The log never empties itself: if it is empty beside this file, it was
// lost.
static std::string LogMark(const std::string& prefix) { return prefix + "_LOGGED"; }

static void MarkLog(Files& files, const std::string& prefix, const TransactionLog& log) {
  if (!log.Empty() && !files.Exists(LogMark(prefix))) (void)files.Write(LogMark(prefix), "");
}

// Takes steps until one answers false. No frame gets more than 10 ms of them.
template <class Step>
static Routine InSlices(Step step) {
  auto frameEnd = std::chrono::steady_clock::now() + kSlice;
  while (step()) {
    if (std::chrono::steady_clock::now() < frameEnd) continue;
    co_await EndOfFrame();
    frameEnd = std::chrono::steady_clock::now() + kSlice;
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
    if (notice_ == Notice::None) notice_ = Notice::DiskFails;
    co_return;
  }

  SetState(State::Loading_DB);
  FoundFiles found;
  found.live = {live_.Load(), live_.version};
  co_await EndOfFrame();
  found.ack = {ack_.Load(), ack_.version};
  co_await EndOfFrame();

  SetState(State::Verifying_Transactions);
  std::optional<LogScan> scan;
  co_await ScanLog(&scan);
  found.log = scan->found;

  const StartPlan plan = PlanStart(found);
  notice_ = plan.notice;
  if (plan.Stops()) co_return;
  if (found.log.End() == 0 && files_.Exists(LogMark(prefix_))) notice_ = Notice::Damaged;
  if (notice_ == Notice::Damaged) (void)files_.Write(DamageMark(prefix_), "");
  if (files_.Exists(DamageMark(prefix_))) notice_ = Notice::Damaged;
  if (plan.forgetsPlayer) (void)files_.Write(PlayerMark(prefix_), "");
  FindAccount();
  co_await CarryOut(plan, &found, &*scan);
  if (notice_ == Notice::DiskFails) co_return;

  SetState(State::Ready);
  if (IsLocal() && live_.version > ack_.version) ApplyAckTransactions(live_.version);
  co_await EndOfFrame();
}

// The log, or its backup when that reaches further.
Routine TransactionDBManager::ScanLog(std::optional<LogScan>* best) {
  LogScan log = log_.ScanLog(), backup = log_.ScanBackup();
  co_await InSlices([&] { return log.Next(); });
  co_await InSlices([&] { return backup.Next(); });
  const bool mustStay = log.found.state == FoundLog::State::Newer || log.found.state == FoundLog::State::Unreadable;
  best->emplace(std::move(!mustStay && backup.found.End() > log.found.End() ? backup : log));
}

// If it is cut short after any step, the next start gets just as far. Damaged files are kept aside, never replaced.
Routine TransactionDBManager::CarryOut(StartPlan plan, const FoundFiles* found, const LogScan* scan) {
  const auto keepAside = [](DatabaseCopy& copy, Loaded state) {
    return state != Loaded::Damaged || copy.KeepFilesAside();
  };
  const bool isOpen = plan.isNewGame ? log_.Clear() && live_.DeleteFiles() : log_.Open(*scan, plan.stretch);
  if (!isOpen || !keepAside(live_, found->live.state) || !keepAside(ack_, found->ack.state)) {
    notice_ = Notice::DiskFails;
    co_return;
  }
  if (!plan.stretch) files_.Remove(LogMark(prefix_));

  if (plan.liveFromAck) {
    SetState(State::Recover_Live_DB);
    live_.CopyFrom(ack_);
  }
  co_await InSlices([this] { return Replay(live_, log_.End()); });
  if (live_.version != plan.version) {  // the disk handed the log out a moment ago, and now it does not
    notice_ = Notice::DiskFails;
    co_return;
  }

  const bool lacksFiles = plan.liveFromAck || found->live.state != Loaded::Yes;
  if (lacksFiles && live_.version > 0 && !live_.Save()) kLog.Error("LIVE could not be saved");
  if (plan.ackFromLive) {
    ack_.CopyFrom(live_);
    ack_.SaveBeside();
  }
  MarkLog(files_, prefix_, log_);
}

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
  transaction.databaseVersion = live_.version;
  transaction.SetPreviousToken(token);
  if (!Store(transaction)) {
    Refused();
    return false;
  }
  if (IsLocal() && live_.version - ack_.version >= kMostUnconfirmed) ApplyAckTransactions(live_.version);
  return true;
}

bool TransactionDBManager::Store(const Transaction& transaction) {
  // JSON has no NaN and no infinity. They would spoil a balance, and the server could never get past them.
  if (transaction.Id() != 0 && !ToJson(transaction)) {
    kLog.Error(transaction.Name() + " holds a number without a value");
    return false;
  }
  TrimLog();
  if (!log_.Append(transaction)) return false;
  ++revision_;  // listeners hear of it while it is applied
  live_.Apply(transaction, false);
  ++revision_;
  if (notice_ == Notice::Damaged) files_.Remove(DamageMark(prefix_));

  // The log does not hold the starting cash of a new game, so LIVE has to.
  if (live_.version == 1 && !live_.Save()) {
    live_.database = {.user = live_.database.user};
    live_.version = 0;
    live_.DeleteFiles();  // before the log, which tells that only a first transaction is missing
    log_.Clear();
    return false;
  }
  MarkLog(files_, prefix_, log_);
  return true;
}

void TransactionDBManager::Save() {
  if (!IsReady() || live_.IsApplying() || live_.version == 0) return;
  if (!live_.Save()) kLog.Error("LIVE could not be saved");
  MarkLog(files_, prefix_, log_);
  if (!IsLocal()) return;
  Confirm(live_.version);
  if (ack_.Save()) TrimLog();
}

// ---- the server

bool TransactionDBManager::IsLocal() const {
  const bool hasAccount = !live_.database.user.userId.value_or("").empty();
  return !hasAccount && (!hasServer_ || ack_.version > 0);
}

// Brings ACK up to that transaction, as far as the log reaches.
void TransactionDBManager::Confirm(uint64_t end) {
  if (live_.IsApplying()) return;
  if (end == live_.version) ack_.CopyFrom(live_);
  while (Replay(ack_, end)) {}
  confirmed_ = std::min(end, ack_.version);
}

void TransactionDBManager::ApplyAckTransactions(uint64_t end) {
  if (!IsReady()) return;
  Confirm(end);
  // While a long log drains, the whole copy is not worth writing for each batch.
  const bool drains = live_.version - ack_.version >= kLongWayToGo;
  if (!drains || ack_.version - ack_.SavedVersion() >= kMostUnconfirmed) ack_.SaveBeside();
  TrimLog();
}

bool TransactionDBManager::CanReapplyAcknowledgedDB(uint64_t end) {
  if (!IsReady() || end < ack_.version || end > live_.version) return false;
  Confirm(end);
  ack_.SaveBeside();
  return ack_.version == end;
}

// The log keeps what is not yet in ACK's files. These are written in the background, so this is tried again and again.
void TransactionDBManager::TrimLog() { log_.Trim(std::min(confirmed_, ack_.SavedVersion())); }

// ---- the account. Both copies name the user. His password is a secret, and so that he can be found when both copies
// are damaged, his name is one too.

static bool HasName(const UserData& user) { return !user.userId.value_or("").empty(); }

std::string TransactionDBManager::SecretOf(const UserData& user) const {
  return prefix_ + "_" + user.userId.value_or("");
}

// The account is not in the log, so LIVE may not know it yet. When neither copy could be read, the secret store gives
// its name, unless a game without a server has gone on since.
void TransactionDBManager::FindAccount() {
  UserData user = HasName(live_.database.user) ? live_.database.user : ack_.database.user;
  if (!HasName(user) && ack_.version == 0 && files_.Exists(PlayerMark(prefix_))) {
    user.userId = secrets_.Read(prefix_);
    if (!HasName(user) && secrets_.IsOpen()) files_.Remove(PlayerMark(prefix_));
  }
  if (HasName(user)) user.ExchangePassword(secrets_, SecretOf(user));
  live_.database.user = ack_.database.user = user;
}

void TransactionDBManager::PrepareUserCredentials(const std::string& userId, const std::string& password) {
  secrets_.Prepare(SecretOf({userId}), password);
  secrets_.Prepare(prefix_, userId);
}

bool TransactionDBManager::StoreUserCredentials(const std::string& userId, const std::string& password) {
  return IsReady() && StoreAccount({userId, password});
}

bool TransactionDBManager::StoreAccount(const UserData& user) {
  if (!secrets_.Write(SecretOf(user), user.password) || !secrets_.Write(prefix_, user.userId.value_or("")))
    return false;
  live_.database.user = ack_.database.user = user;
  return ack_.Save() && live_.Save();
}

// ---- a restore counts from the moment its file is on disk. What is left to do then needs no space, and the next start
// does it again after a power cut.

static std::array<const Partition*, 4> PartitionsOf(const GameDatabase& game) {
  return {&game.statistics, &game.locations, &game.inventory, &game.labyrinth};
}

// The server may have no labyrinth yet. It is fetched last: one that another device began meanwhile would be there.
bool TransactionDBManager::IsOneState(const GameDatabase& downloaded) {
  TokenQuorum quorum;
  for (const Partition* partition : PartitionsOf(downloaded)) {
    const std::string token = partition->sequenceToken.value_or("");
    const bool isKept = partition->databaseVersion > 0 || !token.empty();
    if (isKept || partition != &downloaded.labyrinth) quorum.AddToken(token);
  }
  return quorum.Token().has_value();
}

static uint64_t VersionOf(const GameDatabase& downloaded) {
  return std::ranges::max(PartitionsOf(downloaded), {}, &Partition::databaseVersion)->databaseVersion;
}
bool TransactionDBManager::IsEmpty(const GameDatabase& downloaded) {
  return VersionOf(downloaded) == 0 || downloaded.SequenceToken().value_or("").empty();
}

bool TransactionDBManager::RestoreFromServer(GameDatabase downloaded) {
  if (!IsReady() || live_.IsApplying()) return false;
  const UserData before = live_.database.user;
  const UserData user = downloaded.user;
  DatabaseCopy restored(files_, prefix_, "ACK");
  restored.version = VersionOf(downloaded);
  if (!IsOneState(downloaded) || (IsEmpty(downloaded) && live_.version > 0)) {
    kLog.Error("The game from the server is empty or mixed");
    return false;
  }

  restored.database = std::move(downloaded);
  const std::string bytes = restored.ToBytes();
  if (!restored.Read(bytes) || !KeepReplacedGame() || !secrets_.Write(SecretOf(user), user.password) ||
      !files_.Replace(RestoreFile(), bytes)) {
    kLog.Error("The game from the server could not be stored");
    files_.Remove(RestoreFile());  // if it got there after all, it would replace what is played from now on
    return false;
  }

  SetState(State::Server_Recovery);
  if (FinishRestore() && ack_.Load() == Loaded::Yes) {
    live_.CopyFrom(ack_);
    ++revision_;
    if (!StoreAccount(user)) kLog.Error("The next start has to save again");
    if (before.userId != user.userId) secrets_.Erase(SecretOf(before));  // last, or the writes would wait for it
  }
  return true;
}

// The kept game has no account, so that the server never replaces it a second time.
bool TransactionDBManager::KeepReplacedGame() {
  if (live_.version == 0) return true;
  DatabaseCopy replaced(files_, prefix_, "REPLACED");
  replaced.CopyFrom(live_);
  replaced.database.user = {};
  const std::string bytes = replaced.ToBytes();
  const auto nameOf = [this](int number) { return prefix_ + "_REPLACED_" + std::to_string(number) + ".db"; };
  int last = 0;
  while (last < kMostKeptFiles && files_.Exists(nameOf(last + 1))) ++last;
  return files_.Read(nameOf(last)) == bytes || files_.Replace(nameOf(last + 1), bytes);
}

bool TransactionDBManager::FinishRestore() {
  const std::optional<std::string> bytes = files_.Read(RestoreFile());
  if (!bytes) return !files_.Exists(RestoreFile());
  if (ack_.Read(*bytes)) {
    return files_.Remove(DamageMark(prefix_)) && files_.Remove(PlayerMark(prefix_)) &&
           files_.Remove(LogMark(prefix_)) && log_.Clear() && live_.DeleteFiles() && ack_.DeleteFiles() &&
           files_.Rename(RestoreFile(), ack_.FileName(0));
  }
  if (std::string_view sealed = *bytes; Unseal(sealed)) {
    notice_ = Notice::NewerVersion;
    return false;
  }
  return files_.Write(DamageMark(prefix_), "") && KeepAside(files_, RestoreFile());
}

}  // namespace morvane::gamestate
