#include "services/backend/sync/game_db_service.h"

#include "foundation/base/log.h"
#include "foundation/storage/base64.h"
#include "foundation/storage/record_file.h"
#include "services/backend/socket/utf8.h"

namespace morvane::services {

using std::to_string;

static const Logger kLog("GameDBService");
static constexpr size_t kFullBatch = 50;
static constexpr size_t kEmptyBatchSize = 300, kLargestBatchSize = 29'999;  // as estimated
static constexpr int32_t kMostRefusals = 3;
static constexpr int32_t kMostRestores = 2;  // that a server's refusals may force on one user
static constexpr TimeSpan kQuietTime = TimeSpan::FromDays(7);

// In seconds.
static constexpr double kCheckInterval = 5, kBatchInterval = 30, kFastBatchInterval = 1;
static constexpr double kShortPause = 10, kLongPause = 120, kHopelessPause = 3600;

// How often the server's refusals have forced a restore on this user. It is stored, for the next start would be refused
// again. Once the server has accepted something, and has refused nothing for a week, the count begins anew: the next
// refusal may mean another device.
static const std::string kForcedRestoresFile = "serverRefusals.dat";
struct ForcedRestores {
  std::string userId;
  int32_t count = 0;
  DateTime lastRefusal;
  uint64_t serverId = 0;  // where the server stood then

  void Serialize(Archive& ar) {
    if (!ar.Version(1)) return;
    ar("userId", userId);
    ar("count", count);
    ar("lastRefusal", lastRefusal);
    ar("serverId", serverId);
  }
};

// The labyrinth and the locations are small by nature, and are read within the frame.
static bool IsTooLongToRead(const SocketDatagram& reply) {
  const UserPartition* sent = reply.As<UserPartition>();
  return sent && (sent->partition.size() > 1 << 20 || std::ranges::count(sent->partition, '{') > 20'000);
}

// The server has understood the request. After any other error it may answer another time.
static bool IsVerdict(const SocketDatagram& error) {
  return error.IsError() && (error.errorCode == 400 || error.errorCode == 500);
}

GameDBService::GameDBService(SocketService& socket, UserService& user, const Account& account, TransactionDBManager& db,
                             Files& files, const Clock& clock)
    : socket_(socket), user_(user), account_(account), db_(db), files_(files), clock_(clock) {}

void GameDBService::Initialize() {
  if (std::exchange(now_.isInitialized, true)) return;
  now_.lastSentAt = clock_.SteadySeconds();
  Step();
}

void GameDBService::Reset() { now_ = {}; }

void GameDBService::StopSyncing() {
  syncAllowed_ = false;
  now_.request.CancelRequest();
  now_.isServerIdSure = false;
}

void GameDBService::SetFastSyncMode(bool isOn) {
  fastSyncMode_ = isOn;
  if (isOn) Step();
}

void GameDBService::SendWhatWaits() {
  now_.nextCheckAt = 0;
  now_.lastSentAt = -kBatchInterval;
  Step();
}

void GameDBService::ClearValidationError() {
  now_.error = ValidationErrorType::None;
  now_.unexpectedRefusals = now_.unparsableRefusals = 0;
}

void GameDBService::RestUntilNextStart() {
  now_.isResting = true;
  ClearValidationError();
}

void GameDBService::Step() {
  const double time = clock_.SteadySeconds();
  if (!now_.isInitialized || !syncAllowed_ || now_.isResting || HasValidationError() || time < now_.pausedUntil) return;
  if (!db_.IsReady() || !account_.IsStored() || !user_.HasAuthToken() || now_.request.IsRunning()) return;
  if (!now_.isServerIdSure) return AskForServerId();

  const bool sendsNow =
      IsInHurry() && time - now_.lastSentAt > kFastBatchInterval && db_.LatestLiveTransaction() > *now_.serverId;
  if (time < now_.nextCheckAt && !sendsNow) return;
  now_.nextCheckAt = time + kCheckInterval;
  SendBatch();
}

void GameDBService::Pause(double seconds) {
  now_.pausedUntil = std::max(now_.pausedUntil, clock_.SteadySeconds() + seconds);
}

// ---- batches

void GameDBService::SendBatch() {
  if (db_.LatestLiveTransaction() <= *now_.serverId) return;
  const std::vector<Transaction> waiting = db_.GetTransactions(*now_.serverId, kFullBatch);
  if (waiting.empty()) return Pause(kShortPause);  // the disk fails

  std::string entries;
  size_t count = 0, estimate = kEmptyBatchSize;
  for (; count < waiting.size(); ++count) {
    const std::optional<std::string> json = ToJson(waiting[count]);
    if (!json) break;
    const size_t cost = (json->size() + 2) / 3 * 4 + 20;
    if (count > 0 && estimate + cost > kLargestBatchSize) break;
    entries += (count > 0 ? "," : "") + *json;
    estimate += cost;
  }
  if (count == 0) return ReportUnsendable(waiting.front());

  const std::string what = to_string(count) + " Transactions... Length: " + to_string(estimate);
  const bool isFull = count < waiting.size() || count == kFullBatch;
  if (!isFull && !IsInHurry() && clock_.SteadySeconds() - now_.lastSentAt < kBatchInterval) {
    return kLog.Info("Delaying " + what);
  }
  kLog.Info("Sending " + what);
  kLog.Info("Sending " + to_string(count) + " Transactions.");
  now_.lastSentAt = clock_.SteadySeconds();
  const uint64_t end = waiting[count - 1].databaseVersion + 1;
  now_.request =
      socket_.QueueDatagram(ApplyTransactions{ToBase64(ValidUtf8("[" + entries + "]"))},
                            [this, end, first = waiting.front()](const SocketDatagram& reply) {
                              reply.errorText == kTooLong ? ReportUnsendable(first) : OnBatchReply(reply, end);
                            });
}

// The game plays on, and its log keeps everything for a later version that can send it.
void GameDBService::ReportUnsendable(const Transaction& transaction) {
  Pause(kHopelessPause);
  if (std::exchange(now_.hasReportedUnsendable, true)) return;
  kLog.Error("Transaction " + to_string(transaction.databaseVersion) + " cannot be sent: " + transaction.Name());
  TrackEvent("clientStats/gameDbUnsendable", static_cast<float>(transaction.Id()));
}

void GameDBService::OnBatchReply(const SocketDatagram& reply, uint64_t sentUpTo) {
  if (reply.IsError()) return OnBatchError(reply);
  const LastTransactionId* last = reply.As<LastTransactionId>();
  if (!last) return;
  if (last->transactionId <= *now_.serverId) Pause(kShortPause);  // or the same batch would go out in every frame
  now_.unexpectedRefusals = now_.unparsableRefusals = now_.stepsBack = 0;
  now_.followsRestore = false;
  HearServerId(last->transactionId, sentUpTo);
}

void GameDBService::OnBatchError(const SocketDatagram& error) {
  kLog.Error("Received Error while applying Transactions: Code:" + to_string(error.errorCode) +
             " Message:" + error.errorText);
  const auto says = [&](std::string_view word) { return error.errorText.find(word) != std::string::npos; };
  const auto count = [&](int32_t& refusals) {
    Pause(kShortPause);
    if (++refusals >= kMostRefusals) OnRefusal(error.errorText);
  };
  // Perhaps the server has applied the batch, and only its reply was lost. Then it has to say where it stands.
  if (!IsVerdict(error)) {
    now_.isServerIdSure = false;
    Pause(error.errorCode == 504 ? kShortPause : kLongPause);
  } else if (says("ERR_UNKNOWN_CMD")) {
    Pause(kLongPause);
  } else if (says("ERR_VALIDATION_TIMEOUT")) {
    Pause(kShortPause);
  } else if (says("ERR_UNEXPECTED_TRANSACTION_ID") || says("ERR_UNEXPECTED_SEQUENCE_TOKEN")) {
    now_.isServerIdSure = false;
    count(now_.unexpectedRefusals);
  } else if (says("Cannot parse transactions")) {
    count(now_.unparsableRefusals);
  } else if (says("ERR_VALIDATION")) {
    OnRefusal(error.errorText);
  }
}

// A restore helps against another device's play, but not against a server that refuses whatever it is sent: each would
// take the player back once more.
void GameDBService::OnRefusal(const std::string& why) {
  ForcedRestores restores;
  const bool isKnown = LoadRecord(files_, kForcedRestoresFile, restores);
  const DateTime now = clock_.UtcNow();
  const bool hasRecovered = *now_.serverId > restores.serverId && now - restores.lastRefusal > kQuietTime;
  if (!isKnown || restores.userId != account_.UserId() || hasRecovered) restores = {.userId = account_.UserId()};

  const bool isHopeless = restores.count >= kMostRestores;
  if (!isHopeless) ++restores.count;
  restores.lastRefusal = now;
  restores.serverId = *now_.serverId;
  const bool isStored = files_.Replace(kForcedRestoresFile, ToBytes(restores));
  if (isHopeless) {
    kLog.Error("The server refuses this game again and again: " + why);
    return Fail(ValidationErrorType::OldServerDB);
  }
  // On a full disk it is asked again later: the restore could not be stored either.
  isStored ? Refuse(why) : Pause(kShortPause);
}

// ---- where the server stands

void GameDBService::AskForServerId() {
  now_.request = socket_.QueueDatagram(GetLastTransactionId{}, [this](const SocketDatagram& reply) {
    const LastTransactionId* last = reply.As<LastTransactionId>();
    if (!last) return Pause(reply.IsError() ? 0 : kShortPause);  // the socket spaces the attempts after an error
    HearServerId(last->transactionId, db_.LatestAckTransaction());
  });
}

// Decides whether to believe the number that the server has named. Up to `ours` it can only count transactions of this
// game. A higher one in the reply to a batch may be wrong, so the server is asked again, and that answer is checked.
void GameDBService::HearServerId(uint64_t serverId, uint64_t ours) {
  if (serverId <= ours) return GoOnFrom(serverId);
  if (std::exchange(now_.isServerIdSure, false)) return Pause(kShortPause);
  serverId > db_.LatestLiveTransaction() ? CannotFollow(serverId) : CheckThatTheyAreOurs(serverId);
}

// The server has transactions that it never acknowledged. Either a reply was lost, or another device has played on, and
// then ours of the same numbers must not count as safe. The token of the last one tells which.
void GameDBService::CheckThatTheyAreOurs(uint64_t serverId) {
  kLog.Warn("Server has higher transaction count: local:" + to_string(db_.LatestAckTransaction()) +
            " server:" + to_string(serverId));
  const GetUserPartition smallest = {std::string(kPartitionId<Labyrinth>)};
  now_.request = socket_.QueueDatagram(smallest, [this, serverId](const SocketDatagram& reply) {
    const bool isAnswered = reply.As<UserPartition>() || IsVerdict(reply) || reply.errorCode == 404;
    const std::optional<Labyrinth> theirs = IsTooLongToRead(reply) ? std::nullopt : ReadPartition<Labyrinth>(reply);
    const std::vector<Transaction> ours = db_.GetTransactions(serverId - 1, 1);
    if (!isAnswered || ours.empty() || (theirs && theirs->databaseVersion > serverId)) return Pause(kShortPause);
    // There is no token to compare. If another device has played on, the server will refuse the next batch: until it
    // has taken one, nothing counts as safe.
    if (!theirs || theirs->databaseVersion == 0) return SendFrom(serverId);
    if (theirs->sequenceToken != ours.front().nextToken) {
      const bool hasGoneBack = theirs->databaseVersion < serverId;  // since it named the number
      if (hasGoneBack && ++now_.stepsBack < kMostRefusals) return Pause(kShortPause);
      return Refuse("it holds the transactions of another device");
    }
    now_.unexpectedRefusals = now_.stepsBack = 0;
    GoOnFrom(serverId);
  });
}

void GameDBService::GoOnFrom(uint64_t serverId) {
  if (serverId > db_.LatestAckTransaction()) db_.ApplyAckTransactions(serverId);
  now_.isServerIdSure = serverId <= db_.LatestAckTransaction() || db_.CanReapplyAcknowledgedDB(serverId);
  now_.isServerIdSure ? SendFrom(serverId) : Pause(kShortPause);  // the disk fails
}

// The next batch goes out in this very frame, so that a long log drains.
void GameDBService::SendFrom(uint64_t serverId) {
  if (!db_.HasTransactionsFrom(serverId)) {  // whatever is sent, the server would refuse it
    kLog.Error("Validation Error: The log does not reach back to the server's id " + to_string(serverId));
    return Fail(ValidationErrorType::OldServerDB);
  }
  if (serverId != now_.serverId) now_.unexpectedRefusals = 0;  // it stood elsewhere: no wonder that it refused
  now_.serverId = serverId;
  now_.isServerIdSure = true;
  now_.nextCheckAt = 0;
}

void GameDBService::CannotFollow(uint64_t serverId) {
  kLog.Warn("Server has higher transaction count: local:" + to_string(db_.LatestAckTransaction()) +
            " server:" + to_string(serverId));
  kLog.Error("Validation Error: Could not update transactions to server id!");
  now_.serverId = serverId;
  Fail(ValidationErrorType::OldLocalDB);
}

void GameDBService::Refuse(const std::string& why) {
  kLog.Error("Received Validateion error from Server: " + why);
  Fail(ValidationErrorType::ServerDenied);
}

void GameDBService::Fail(ValidationErrorType error) {
  now_.error = error;
  now_.isServerIdSure = false;
  ValidationErrorOccurred();
}

// ---- another user's game

RequestHandle GameDBService::FetchPartition(const std::string& userId, const std::string& password,
                                            std::string_view partitionId, ReplyCallback callback) {
  auto download = std::make_unique<RequestHandle>();
  RequestHandle login = user_.LoginAs(userId, password, [=, this, &download = *download](const SocketDatagram& reply) {
    // Without a token of its own the request would be given ours.
    if (!reply.As<TokenUpdate>() || reply.authToken.empty()) return callback(SocketDatagram::Error("No login."));
    const auto take = [callback](const SocketDatagram& sent) {
      IsTooLongToRead(sent) ? callback(SocketDatagram::Error("Too long to be read.")) : callback(sent);
    };
    download = socket_.QueueDatagram(GetUserPartition{std::string(partitionId)}, take, reply.authToken);
  });
  login.Include(std::move(download));
  return login;
}

}  // namespace morvane::services
