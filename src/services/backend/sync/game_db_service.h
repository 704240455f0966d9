#pragma once
// Sends the log of transactions to the server, a batch at a time, and tells the database how far the server has got.
// When the two cannot agree it stops with a validation error, which leads the player to a restore.
#include "services/backend/account/account.h"
#include "services/backend/sync/partitions.h"

namespace morvane::services {

enum class ValidationErrorType : int32_t {
  None,
  OldLocalDB,    // the server holds more than this device can rebuild
  ServerDenied,  // it refuses what this device has done
  OldServerDB,   // it can no longer take what this device has done: a restore would only take the player back
};

class GameDBService {
 public:
  GameDBService(SocketService& socket, UserService& user, const Account& account, TransactionDBManager& db,
                Files& files, const Clock& clock);

  void Initialize();
  // Forgets what it knew of the saved game, also a validation error. Replies that are still on their way are ignored.
  void Reset();
  // The next batch goes at once, and so tells the server that the player is here now: a game that he left open on
  // another device would always be first otherwise, and take him back again and again.
  void FollowRestore() { now_.followsRestore = true; }
  // Around a restore. No reply reaches the database in between.
  void StopSyncing();
  void ResumeSyncing() { syncAllowed_ = true; }
  bool SyncAllowed() const { return syncAllowed_; }

  // While it is on, each transaction is sent after a second at most. Else they wait for each other, up to 30 seconds.
  void SetFastSyncMode(bool isOn);
  bool FastSyncMode() const { return fastSyncMode_; }
  // At once, for the player leaves, and may go on elsewhere.
  void SendWhatWaits();
  // How many transactions the server has; none until it has said so.
  std::optional<uint64_t> LastServerTransaction() const { return now_.serverId; }

  ValidationErrorType ValidationError() const { return now_.error; }
  bool HasValidationError() const { return now_.error != ValidationErrorType::None; }
  void ClearValidationError();
  Signal<> ValidationErrorOccurred;
  // Sends nothing more, and clears the error. The log keeps everything.
  void RestUntilNextStart();

  // Of any user; none when that fails. The own user and his token stay as they are.
  template <class T>
  RequestHandle GetPartition(const std::string& userId, const std::string& password,
                             std::function<void(std::optional<T>)> callback) {
    return FetchPartition(userId, password, kPartitionId<T>,
                          [callback](const SocketDatagram& reply) { callback(ReadPartition<T>(reply)); });
  }

  void Step();  // once a frame

 private:
  // All that belongs to one saved game and its user.
  struct Progress {
    bool isInitialized = false;
    bool isResting = false;
    bool followsRestore = false;  // until the server has taken a batch
    std::optional<uint64_t> serverId;
    bool isServerIdSure = false;  // else it is asked for before the next batch
    ValidationErrorType error = ValidationErrorType::None;
    int32_t unexpectedRefusals = 0;
    int32_t unparsableRefusals = 0;
    int32_t stepsBack = 0;  // how often it held less than it had just said
    double lastSentAt = 0;
    double nextCheckAt = 0;
    double pausedUntil = 0;
    bool hasReportedUnsendable = false;
    RequestHandle request;  // one at a time
  };

  bool IsInHurry() const { return fastSyncMode_ || now_.followsRestore; }
  void SendBatch();
  void ReportUnsendable(const Transaction& transaction);
  void OnBatchReply(const SocketDatagram& reply, uint64_t sentUpTo);
  void OnBatchError(const SocketDatagram& error);
  void OnRefusal(const std::string& why);
  void AskForServerId();
  void HearServerId(uint64_t serverId, uint64_t ours);
  void CheckThatTheyAreOurs(uint64_t serverId);
  void GoOnFrom(uint64_t serverId);
  void SendFrom(uint64_t serverId);
  void CannotFollow(uint64_t serverId);
  void Refuse(const std::string& why);
  void Fail(ValidationErrorType error);
  void Pause(double seconds);
  RequestHandle FetchPartition(const std::string& userId, const std::string& password, std::string_view partitionId,
                               ReplyCallback callback);

  SocketService& socket_;
  UserService& user_;
  const Account& account_;
  TransactionDBManager& db_;
  Files& files_;
  const Clock& clock_;
  bool syncAllowed_ = true;
  bool fastSyncMode_ = false;
  Progress now_;
};

}  // namespace morvane::services
